/*
 * Plays the opening of a chest or pack, with one class for the chest's own animation and one for
 * the popup around it. The popup moves through its stages in order, and a tap means something
 * different in each: it opens the chest, goes to the dealt cards, or closes the popup. The
 * caller's callback is kept until closing begins, which is how the rewards that follow get their
 * turn.
 */
#include "game/cards/opening/card_get_popup_controller.h"

#include "engine/widgets/animator.h"
#include "game/activities/boosts/cards_boom_activity.h"
#include "game/content/audio_manager.h"
#include "game/data/table_manager.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(CardChestController);
REGISTER_COMPONENT(CardGetPopupController);

void CardChestController::Open(const Item& chest) {
    UIBase::Open();
    switch (chest.itemType) {
        case ItemType::GoldenChest: _currChest = *goldenChest; break;
        case ItemType::MagicalChest: _currChest = *magicalChest; break;
        case ItemType::SeasonalCardPack: _currChest = *seasonChest; break;
        default: _currChest = *woodenChest; break;
    }
    _currChest->setActive(true);
    fadeTo(*lightObj, 1, 0.3).delay(0.66);
    // The landing plays at 0.3 s and the rattle at 0.7 s.
    waiting =
        Sequence(*this).wait(0.3).call([this] { play("land"); }).wait(0.4).call([this] { play("rattle"); });
}

Flow<> CardChestController::OpenAndDrop(Vec3 dropToWorldPos) {
    // Taps count from 0.7 s on, about when the rattle is due, so a pending step could otherwise
    // play over the opening clip.
    waiting.kill();
    lightObj->object().setActive(false);
    AudioManager::Instance().playEffectSound(AudioNames::CardPackOpen);
    play("open");
    co_await seconds(0.5);
    burst->setActive(true);
    co_await seconds(0.35);
    // Not awaited: the fall of 0.17 s and its clip run together, and the 0.2 s below cover both
    // the fall and a short rest.
    worldMoveTo(object(), dropToWorldPos, 0.17).ease(Ease::InCubic);
    play("drop");
    co_await seconds(0.2);
}

Flow<> CardChestController::showCardsCount(int count) {
    countLabel->setText(std::to_string(count));
    co_await popBadge(*countNode);
}

void CardChestController::play(std::string_view clip) {
    if (Animator* animator = _currChest->get<Animator>()) animator->play(clip);
}

static int regularCardsOf(const Item& chest) {
    switch (chest.itemType) {
        case ItemType::GoldenChest: return 4;
        case ItemType::MagicalChest: return 8;
        case ItemType::SeasonalCardPack:
            // A pack that the table doesn't know falls through to the default of 2.
            if (const auto pack = TableManager::getSeasonCardPackItem(chest.itemId)) return pack->cardCount;
            [[fallthrough]];
        default: return 2;
    }
}

// If the popup can't open, the callback runs here, so that a sequence waiting for it goes on.
void CardGetPopupController::createAndPopup(const Item& chest, std::string_view fromWhere, Vec3 startWorldPos,
                                            std::function<void()> callback) {
    if (!UIManager::Instance().Open<CardGetPopupController>(chest, fromWhere, startWorldPos, callback) &&
        callback)
        callback();
}

void CardGetPopupController::Open(const Item& chest, std::string_view fromWhere, Vec3 startWorldPos,
                                  std::function<void()> callback) {
    logicCanCloseFlag = false;
    UIPopupBase::Open();
    _closeCallback = std::move(callback);
    for (const auto& item : chest.items)
        if (item && item->itemType == ItemType::Card) _cardDatas.push_back(item);
    // The count is brought into 1 to 1000 before the cast, so 0 still means one chest: three
    // golden chests hold 3 * 4 = 12 regular cards.
    regularCount = regularCardsOf(chest) * static_cast<int>(std::clamp<int64_t>(chest.itemCount, 1, 1000));
    titleReward->setActive(fromWhere == "reward");
    titleRaid->setActive(fromWhere == "raid");

    _chestCtrl = UIManager::Instance().Open<CardChestController>(chest);
    // With no chest to tap the stages could never advance, so the popup closes itself, and Close
    // still calls back.
    if (!_chestCtrl) return delayClose();
    Object& view = _chestCtrl->object();
    view.setParent(&*chestHolder);
    // Set after the parent, so that the flight starts at the given place in the world and ends at
    // the holder's origin.
    view.setWorldPosition(startWorldPos);
    moveTo(view, Vec3(0), 0.3);
    AudioManager::Instance().playEffectSound(AudioNames::CardChestAppear);
    // Until then the stage is Appearing and taps do nothing.
    after(*this, 0.7, [this] { _stage = Stage::WaitsForTap; });
}

void CardGetPopupController::OnClick() {
    if (IsClosing()) return;
    if (_stage == Stage::WaitsForTap)
        run(*_chestCtrl, openChest());  // ends with the chest, when the closing begins
    else if (_stage == Stage::CardsFly) contentNode->tap();
    else if (_stage == Stage::Done) Close();
}

Flow<> CardGetPopupController::openChest() {
    // Changed before the first wait, so a second tap can't start the flow again.
    _stage = Stage::Opening;
    for (Object* word : {&*titleReward, &*titleRaid, &*tapText}) word->setActive(false);
    co_await _chestCtrl->OpenAndDrop(dropTo->worldPosition());

    const int count = static_cast<int>(_cardDatas.size());
    // A golden chest with 6 cards during a boom first shows 4, then the boom adds 2 and the badge
    // changes to 6. Without a boom the badge shows 6 at once.
    const bool hasMore = count > 1 && count > regularCount && CardsBoomActivity::isCardBoomAvaliable();
    co_await _chestCtrl->showCardsCount(hasMore ? regularCount : count);
    bg->object().setActive(true);
    fadeTo(*bg, 1, 0.3);
    if (hasMore) {
        co_await cardsBoom->play(count - regularCount, _chestCtrl->countNode->worldPosition());
        co_await _chestCtrl->showCardsCount(count);
    }

    _stage = Stage::CardsFly;
    // Holds its own Ref to the chest and tests it, as the chest may be gone while cards are still
    // being dealt.
    const std::function<void(int)> showLeft = [chest = _chestCtrl](int left) {
        if (!chest) return;
        chest->countLabel->setText(std::to_string(left));
        chest->countNode->setActive(left > 0);
    };
    co_await contentNode->deal(_cardDatas, gridFor(count), _chestCtrl->cardHolder->worldPosition(), showLeft);
    _stage = Stage::Done;
    closeText->setActive(true);
}

// The tests go upwards, so the first that fits decides: 5 cards fail the first two and take the
// third. More cards mean smaller cells.
FlyingCards::Grid CardGetPopupController::gridFor(int cards) {
    if (cards == 1) return {1, {320, 400}, 0.8f, 160};
    if (cards <= 4) return {2, {220, 290}, 0.5f, cards <= 2 ? 160.0f : 0};
    if (cards <= 7) return {3, {200, 290}, 0.45f};
    return {4, {150, 190}, 0.35f, cards <= 8 ? 250.0f : 0};
}

void CardGetPopupController::Close() {
    if (IsClosing()) return;
    UIPopupBase::Close();
    // Closing the chest also ends openChest, which runs on it.
    if (_chestCtrl) _chestCtrl->Close();
    // Emptied before the call, so the callback can't run twice, even if it leads back here.
    if (const auto callback = std::exchange(_closeCallback, {})) callback();
}
