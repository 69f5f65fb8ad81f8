/*
 * Runs the trade of spare cards for a box, from the picks to the reward. A pick, by hand or by the
 * toggle, goes into cardDataHelper and ends in refreshProgress, which updates rows, button and bar
 * from it. onTrade sends the picks, books the answer in the profile, plays the reward and reopens
 * the list of boxes; after a failure it closes the popup and the list instead. Cells do not change
 * counts themselves but pass taps up to the popup.
 */
#include "game/cards/trade/card_for_chest_controller.h"

#include <fmt/format.h>

#include "game/activities/activity_manager.h"
#include "game/analytics/log_manager.h"
#include "game/cards/card_pack_popup_controller.h"
#include "game/cards/card_screens.h"
#include "game/cards/trade/card_for_chest_buy_controller.h"
#include "game/cards/views/card_tips.h"
#include "game/core/event_manager.h"
#include "game/data/on_the_way.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"
#include "game/hud/effects/effect_manager.h"
#include "game/net/messages/cards.h"
#include "game/ui/list_rows.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_util.h"
#include "game/ui/until_answered.h"

REGISTER_COMPONENT(CardForChestCardItem);
REGISTER_COMPONENT(CardForChestController);

// A tap on the picture does what the plus button does, and nothing while that button is hidden.
void CardForChestCardItem::created() {
    cardItem->onTap.listen(*this, [this] {
        if (addButton->isActive()) pick(1);
    });
}

void CardForChestCardItem::show(const ItemCardData& spare, bool canAddCard) {
    const int picked = spare.selectCount();
    // Has to come before Init, which shows the spare count again and hides it only for a card
    // already marked so.
    cardItem->setShowOnly(true);
    cardItem->Init(spare.cardId);
    // Has to come after Init, which lights the stars by whether the card shows its face.
    cardItem->setCardStarLight(picked > 0);
    if (picked > 0) UIUtil::RecoverGrayImage(*cardItem->iconImage);
    else UIUtil::setImageCardGray(*cardItem->iconImage);
    glow->setActive(picked > 0);

    numberLabel->setText(fmt::format("{}/{}", picked, spare.totalCount));
    minusButton->setActive(picked > 0);
    addButton->setActive(canAddCard && picked < spare.totalCount);
    buttonAddDisable->setActive(!addButton->isActive());
}

void CardForChestCardItem::pick(int count) {
    if (auto* trade = object().inParents<CardForChestController>())
        trade->updateSelectCard(cardItem->getCardId(), count);
}

void CardForChestController::createAndPopup(int chestIndex) {
    const auto& boxes = TableManager::getCardForChestCfg();
    if (chestIndex >= 0 && chestIndex < std::ssize(boxes))
        UIManager::Instance().Open<CardForChestController>(boxes[chestIndex]->boxId,
                                                           boxes[chestIndex]->costStars);
}

void CardForChestController::Open(int boxId, int costStars) {
    UIPopupBase::Open();
    boxId_ = boxId;
    price = costStars;
    cardDataHelper = {CardDataHelper::spareCopies(), price};
    CardForChestBuyController::placeBox(*boxNode, boxId);
    emptyNode->setActive(cardDataHelper.cards().empty());
    // Starts with no rows; refreshProgress sets the count once the picks are made.
    tableView->Init(rowView, 0, [this](SimpleLoopScrollItem& row) { showRow(row); });
    calculateAutoSelect();
}

void CardForChestController::showRow(SimpleLoopScrollItem& row) {
    showCells<CardForChestCardItem>(row.object(), row.Index, cardDataHelper.cards(),
                                    [this](CardForChestCardItem& cell, const ItemCardData& spare) {
                                        cell.show(spare, cardDataHelper.canAddCard());
                                    });
}

void CardForChestController::updateSelectCard(int cardId, int count) {
    // The picks now count as made by hand, so switching the toggle on later adds to them and does
    // not replace them.
    autoSelect = false;
    cardDataHelper.updateManual(cardId, count);
    refreshProgress();
}

void CardForChestController::onAudoSelect() {
    autoSelect = !autoSelect;
    calculateAutoSelect();
    tableView->ScrollTo(0);
}

void CardForChestController::calculateAutoSelect() {
    if (autoSelect) cardDataHelper.autoSelect();
    else cardDataHelper.clearAutoSelect();
    refreshProgress();
}

void CardForChestController::refreshProgress() {
    const int64_t total = cardDataHelper.getTotalStar();
    selectImage->setActive(autoSelect);
    tableView->SetItemCount(rowsFor(cardDataHelper.cards().size(), 3));
    CardScreens::showReady(*buttonTrade, total >= price);

    // Taken in the middle of a running tween too, so quick picks move the bar on from where it is
    // seen.
    const float before = progressImage->fill;
    CardScreens::showProgress(*progressImage, *progressLabel, total, price);
    killTweens(progressImage->object());
    // showProgress has just put the bar at its new value, say 0.8, which becomes the target. Set
    // back to the old 0.5 below, it is seen to grow from there.
    fillTo(*progressImage, progressImage->fill, 0.25);
    progressImage->setFill(before);

    if (total <= price) return;
    // A popup that is still growing has its bar elsewhere.
    after(*this, animPlaying ? 0.4 : 0, [this, excess = total - price] {
        CardMoveTipsController::createAndPopup(
            LocaleManager::LFormat(EnumTextKey::exchange_cardstart_overflow, excess),
            progressImage->object().worldPosition() + Vec3(0, 0.3f, 0), CardMoveTipsController::Above);
    });
}

// Nothing can close the popup or change the picks until the answer is there, so what the server books reaches the profile.
Flow<> CardForChestController::onTrade() {
    if (cardDataHelper.canAddCard() || IsClosing()) co_return;
    C2SRecycleCards offer;
    offer.boxId = boxId_;
    // The same map is charged to the profile later, so exactly what was sent is taken.
    offer.cardMap = cardDataHelper.picked();
    // Neither this nor the touch is given back, as both outcomes close the popup.
    logicCanCloseFlag = false;
    object().getOrAdd<Group>().touchable = false;
    const auto answer = co_await requestUntilAnswered<S2CRecycleCards>(offer);
    if (!answer.succeeded()) {
        co_await noticeRead(answer.errorText());
        Close();
        EventManager::Instance().TriggerEvent(EventKeys::CardTradeOver);
        co_return;
    }

    KProfileManager& profile = KProfileManager::Instance();
    profile.updateCardsForChestInfo(answer->boxId, answer->cardsForChestInfo);
    for (const auto& [cardId, copies] : offer.cardMap) profile.CostCard(cardId, copies);
    ActivityManager::Instance().updateActivitys(answer->activityList);
    LogManager::Instance().logCardRecycleTrade(answer->boxId, autoSelect,
                                               cardDataHelper.getTotalStar() > price);
    // Only hidden, because this routine, run on the popup, still waits for the animation; onReOpen
    // closes it.
    FakeHide();
    // Must come before onReOpen, as the new list would hear it and close as well.
    EventManager::Instance().TriggerEvent(EventKeys::CardTradeOver);

    auto booked = std::make_unique<OnTheWay>(answer->items);
    co_await seconds(0.1);
    const Finish landed = EffectManager::Instance().showRewardAnim(
        answer->items, "card_for_chest", {.cardPackRewards = answer->cardPackRewards});
    // Ended here and not with the routine: it is held only until the animation has been started.
    booked.reset();
    co_await landed;
    onReOpen();
}

void CardForChestController::onReOpen() {
    Close();
    CardPackPopupController::createAndPopup();
    CardForChestBuyController::createAndPopup();
}
