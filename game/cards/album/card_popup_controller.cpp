/*
 * Shows the cards of one set and lets the player leaf through a list of sets. Open picks the sets
 * unlocked so far and hands them to OpenAmong, which subclasses can call with a list of their own.
 * Arrows and swipes both end in step, which changes data and has showSet redraw the board; a
 * CardRefresh event redraws it too. The sets shown are gathered on the way, and their new marks
 * are cleared only on closing.
 */
#include "game/cards/album/card_popup_controller.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/platform/input.h"
#include "game/cards/card_manager.h"
#include "game/cards/card_screens.h"
#include "game/cards/sending/golden_card_trade_activity.h"
#include "game/content/atlas_loader.h"
#include "game/core/event_manager.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"
#include "game/ui/notice_controller.h"

REGISTER_COMPONENT(CardSetScreenHelper);
REGISTER_COMPONENT(CardPopupController);

void CardPopupController::createAndPopup(Shared<TableCardPack> set) {
    if (set) UIManager::Instance().Open<CardPopupController>(std::move(set));
}

void CardPopupController::Open(Shared<TableCardPack> set) {
    std::vector<Shared<TableCardPack>> open = TableManager::GetCardPacks();
    std::erase_if(
        open, [](const auto& one) { return one->unlockIslandId > KProfileManager::Instance().IslandId(); });
    OpenAmong(std::move(open), std::move(set));
}

void CardPopupController::OpenAmong(std::vector<Shared<TableCardPack>> sets, Shared<TableCardPack> set) {
    UIPopupBase::Open();
    cardPacks = std::move(sets);
    // data must be set before showSet runs, and so must a subclass's pastSeason, which showSet
    // hands to each card.
    data = std::move(set);
    view().closeEvent.listen(*this, [this] { Close(); });
    view().leftEvent.listen(*this, [this] { OnLeft(); });
    view().rightEvent.listen(*this, [this] { OnRight(); });
    EventManager::Instance().AddListener(EventKeys::CardRefresh, {this, &CardPopupController::showSet});
    CardScreens::showSetBoost(*view().cardSetBoostNode, *view().cardSetPercent);
    showSet();
}

void CardPopupController::showSet() {
    CardSetScreenHelper& board = view();
    shownCardPackDic.insert(data->id);
    board.titleText->setText(data->name);
    // If the atlas or the ribbon of this colour is missing, the board keeps the ribbon it has.
    if (const auto atlas = AtlasLoader::Instance().RequestAtlas(AtlasLoader::AtlasName::Card))
        if (const auto ribbon = atlas->sprite("title_bg_" + data->color)) board.titleBg->setSprite(ribbon);

    // The board has a fixed number of places. If the set has another number of cards, none is
    // shown and the set can't count as complete.
    const bool fits = board.items.size() == data->cards.size();
    if (!fits) logError("[CardPopupController] items.Length does not match _data.cars.Length.");
    bool complete = fits;
    for (std::size_t i = 0; i < board.items.size(); ++i) {
        CardItem& card = board.items[i];
        card.setExpired(pastSeason != nullptr, pastSeason);
        if (fits) card.Init(data->cards[i]);
        // Init may not have taken the id, so it is read back. A card that doesn't carry it is
        // hidden and counts as missing.
        const bool isKnown = fits && card.getCardId() == data->cards[i];
        card.object().setActive(isKnown);
        card.setGoldenTradeActivity(GoldenCardTradeActivity::current());
        card.newObj->setActive(CardManager::Instance().isCardNew(card.getCardId()));
        complete = complete && isKnown && card.Owned();
    }
    board.completeText->setActive(complete);
    board.tipText->setActive(!complete);
    board.rewardText->object().setActive(!complete);
    board.rewardText->setText(CardScreens::setRewardText(data->rewardItems));
}

void CardPopupController::step(int by) {
    const auto shown = std::ranges::find(cardPacks, data->id, &TableCardPack::id);
    // Also stops a closing popup from adding sets to those that Close has already gone through.
    if (shown == cardPacks.end() || IsClosing()) return;
    // Adding the size keeps the sum from going below zero, so the list runs in a circle. With 9
    // sets, a step left from index 0 gives 0 - 1 + 9 = 8, the last; a step right from 8 gives 18 %
    // 9 = 0.
    data = cardPacks[(shown - cardPacks.begin() + by + cardPacks.size()) % cardPacks.size()];
    showSet();

    Object& cards = *view().itemNode;
    // Quick steps would otherwise leave two slides pulling at the same cards. The new set comes in
    // from the side it lies on: from +36 for the right, from -36 for the left.
    killTweens(cards);
    cards.setPosition({36.0f * by, cards.position().y, 0});
    moveXTo(cards, 0, 0.25).ease(Ease::OutBack);
}

void CardPopupController::update(float) {
    // While something lies over the popup, the swipe is dropped, so a drag made there doesn't turn
    // the page here.
    if (!canResponseEscape() || UIManager::Instance().ExistsUI<NoticeController>())
        return swipes.end();  // covered
    if (Input::pointerWentDown()) swipes.begin();
    const auto swipe = swipes.read();
    if (!swipe) return;
    // Ended before the step, so one drag moves by one set; the next needs a new press.
    swipes.end();
    // The cards follow the finger, so a swipe to the right brings in the set on the left.
    if (swipe->direction == ScreenSwipeDirection::Right) OnLeft();
    if (swipe->direction == ScreenSwipeDirection::Left) OnRight();
}

void CardPopupController::Close() {
    if (IsClosing()) return;
    UIPopupBase::Close();
    for (int setId : shownCardPackDic) {
        // Both marks are cleared before the event, because CardPackItem reads its count again when
        // the event arrives.
        CardManager::Instance().removeCardPackNew(setId);
        CardManager::Instance().clearCardNew(setId);
        EventManager::Instance().TriggerEvent(EventKeys::OnCloseCardPop);
    }
}
