/*
 * Plays the opening of a won box from its arrival to its closing. Open sorts the items and places
 * the chest, and ShowOver then lets the first tap through. That tap starts openChest, a flow that
 * shows the other items, counts the cards and deals them out, moving _stage on as it goes. OnClick
 * reads _stage to tell what a tap means, and Close ends the chest too and calls back.
 */
#include "game/rewards/boxes/box_get_reward_controller.h"

#include <algorithm>
#include <utility>

#include "game/activities/boosts/cards_boom_activity.h"
#include "game/content/audio_manager.h"
#include "game/pets/merge/equip_chest_controller.h"
#include "game/rewards/cells/reward_grid.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(BoxGetRewardController);

void BoxGetRewardController::createAndpopup(Shared<Item> box, Vec3 startWorldPos,
                                            std::function<void()> callback) {
    // The callback is passed as a copy, so it can still be run here when there is no box or the
    // popup doesn't open.
    const bool opened =
        box && UIManager::Instance().Open<BoxGetRewardController>(*box, startWorldPos, callback);
    if (!opened && callback) callback();
}

void BoxGetRewardController::Open(const Item& box, Vec3 startWorldPos, std::function<void()> callback) {
    logicCanCloseFlag = false;
    UIPopupBase::Open();
    _closeCallback = std::move(callback);
    for (const auto& item : box.items) {
        if (!item) continue;
        const ItemType type = item->itemType;
        const bool flies = type == ItemType::Card || type == ItemType::Equip || type == ItemType::WildCard;
        (flies ? _cardOrEquipItems : _otherItems).push_back(item);
        // One card is enough: the count and the card grid then serve the whole list, equipment
        // included.
        isCardChest |= type == ItemType::Card;
    }

    _chestCtrl = UIManager::Instance().Open<EquipChestController>(box);
    // _closeCallback is stored by now, so closing early still tells the caller.
    if (!_chestCtrl) return Close();
    Object& chest = _chestCtrl->object();
    chest.setParent(&*chestHolder);
    // Set after the parent, so that the change of parent can't shift the chest from where it
    // starts.
    chest.setWorldPosition(startWorldPos);
    moveTo(chest, Vec3(0), 0.3);
    AudioManager::Instance().playEffectSound(AudioNames::CardChestAppear);
}

void BoxGetRewardController::ShowOver() {
    UIPopupBase::ShowOver();
    // Moves on just from Opening, so a late call can't throw a later stage back to waiting.
    if (_stage == Stage::Opening) _stage = Stage::WaitsForTap;
}

void BoxGetRewardController::OnClick() {
    if (IsClosing()) return;
    if (_stage == Stage::WaitsForTap)
        run(*_chestCtrl, openChest());  // ends with the chest, when the closing begins
    else if (_stage == Stage::ItemsFly) contentNode->tap();
    else if (_stage == Stage::Done) Close();
}

Flow<> BoxGetRewardController::openChest() {
    // Set before the first wait: OnClick does nothing in this stage, so a second tap can't start a
    // second flow.
    _stage = Stage::OpensChest;
    bg->object().setActive(true);
    fadeTo(*bg, 1, 0.3);
    tapText->setActive(false);
    const Later<bool> opened;
    _chestCtrl->DropAndOpen(dropTo->worldPosition(), [opened] { opened.set(true); });
    co_await opened;

    co_await showOtherItems();
    if (isCardChest) co_await countCards();

    // Set before the dealing, so that taps reach contentNode and can hurry the cards.
    _stage = Stage::ItemsFly;
    const int count = static_cast<int>(_cardOrEquipItems.size());
    const auto grid = isCardChest ? FlyingCards::Grid::ofCards(count) : FlyingCards::Grid::ofEquipment(count);
    // Holds its own reference and checks it, as the chest may be gone by the time a card takes
    // off.
    const std::function<void(int)> showLeft = [chest = _chestCtrl](int left) {
        if (chest) chest->showCount(left);
    };
    co_await contentNode->deal(_cardOrEquipItems, grid, _chestCtrl->equipBornHolder->worldPosition(),
                               showLeft);

    _stage = Stage::Done;
    closeText->setActive(true);
}

Flow<> BoxGetRewardController::showOtherItems() {
    // Items beyond one row aren't shown.
    const int count = std::min(static_cast<int>(_otherItems.size()), RewardGrid::mostInRow);
    const float scale = RewardGrid::rowScale(count);
    Tween last;
    for (int i = 0; i < count; ++i) {
        Object& view = RewardItemBigController::createRewardItem(*otherContentNode, _otherItems[i]).object();
        view.setWorldPosition(_chestCtrl->equipBornHolder->worldPosition());
        view.setScale(0.0f);
        // Each view takes 1.9 seconds after a wait of 0.15 times its index. The last one made is
        // thus the last to end, after 2.2 seconds with three items, and waiting for it covers the
        // others.
        last = Sequence(view)
                   .wait(0.15 * i)
                   .call([] { AudioManager::Instance().playEffectSound(AudioNames::CardFly); })
                   .append(scaleTo(view, scale, 0.5))
                   .join(moveTo(view, Vec3(RewardGrid::rowX(i, count), 0, 0), 0.5))
                   .wait(1)
                   .append(scaleTo(view, 1.1f * scale, 0.15))
                   .append(scaleTo(view, 0, 0.25))
                   .asTween()
                   .ease(Ease::InOutSine);
    }
    co_await last;
}

// In a cards boom the chest first counts what it would have held without it.
Flow<> BoxGetRewardController::countCards() {
    const int count = static_cast<int>(_cardOrEquipItems.size());
    if (CardsBoomActivity::isCardBoomAvaliable()) {
        // With 9 cards the chest first says 6, the badge adds 3, and the chest then says 9. That
        // final number comes from the list, not from the sum.
        const int usual = 2 * count / 3;
        _chestCtrl->showCount(usual);
        co_await popBadge(*_chestCtrl->countNode);
        co_await cardsBoom->play(usual / 2, _chestCtrl->countNode->worldPosition());
    }
    _chestCtrl->showCount(count);
    co_await popBadge(*_chestCtrl->countNode);
}

void BoxGetRewardController::Close() {
    // A second call stops here. The callback runs last, when the popup and the chest are both
    // closing.
    if (IsClosing()) return;
    UIPopupBase::Close();
    if (_chestCtrl) _chestCtrl->Close();
    if (const auto callback = std::exchange(_closeCallback, {})) callback();
}

void BoxGetRewardController::FakeHide() {
    // Scaled to nothing but not closed, so _closeCallback still waits for Close.
    object().setScale(0.0f);
    if (_chestCtrl) _chestCtrl->Hide();
}
