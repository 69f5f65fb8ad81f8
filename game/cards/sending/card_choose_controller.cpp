/*
 * Lets the player fill up to five slots with spare cards and send them to the chosen friend. Open
 * gathers the spare ids and picks the given card if it is among them; taps in the list come back
 * through onSelectCard, which changes the slots and redraws everything from them. selectCardList
 * is thus the one record of the choice, and getSendCard is that list without its empty slots.
 * onSend passes it to GiftsManager and closes the popup once the cards are accepted.
 */
#include "game/cards/sending/card_choose_controller.h"

#include <algorithm>

#include "game/analytics/log_manager.h"
#include "game/cards/card_manager.h"
#include "game/cards/card_screens.h"
#include "game/cards/season/season_card_activity.h"
#include "game/cards/views/card_tips.h"
#include "game/core/event_manager.h"
#include "game/social/gifts_manager.h"
#include "game/ui/list_rows.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(CardSelectCellController);
REGISTER_COMPONENT(CardChooseController);
REGISTER_COMPONENT(CardSendSuccessController);

void CardSelectCellController::created() {
    for (const auto& card : cardItem)
        card->onTap.listen(*this, [this, card] {
            // The cell keeps no choice of its own; the picker above it decides and then redraws
            // the list.
            if (auto* picker = object().inParents<CardChooseController>()) picker->onSelectCard(*card);
        });
}

void CardSelectCellController::show(std::size_t place, int cardId, bool isSelect) {
    // Cells are filled again as the list scrolls, so both marks are set before the early return;
    // an empty place would otherwise keep its former look.
    cardItem[place].object().setActive(cardId != 0);
    iconSelect[place].setActive(cardId != 0 && isSelect);
    if (cardId == 0) return;
    cardItem[place].setShowOnly(true);
    cardItem[place].Init(cardId);
    cardItem[place].showAlphaBack(isSelect);
}

void CardChooseController::createAndPopup(std::string friendId, int cardId, int friendIsland) {
    UIManager::Instance().Open<CardChooseController>(std::move(friendId), cardId, friendIsland);
}

void CardChooseController::Open(std::string receiver, int cardId, int receiverIsland) {
    UIPopupBase::Open();
    friendId = std::move(receiver);
    friendIsland = receiverIsland;
    for (const auto& card : CardManager::Instance().getSpareCards()) spareCards.push_back(card->id);
    // Skips the checks of onSelectCard; CardSendController makes them before it opens this popup.
    if (std::ranges::count(spareCards, cardId) > 0) selectCardList[0] = cardId;
    emptyNode->setActive(spareCards.empty());
    tableView->Init(rowView, 0, [this](SimpleLoopScrollItem& column) { showColumn(column); });
    refreshUI();
}

void CardChooseController::showColumn(SimpleLoopScrollItem& column) {
    for (std::size_t place : {0, 1}) {
        // Column 3 holds indices 6 and 7. With seven spare cards index 7 is past the end, so that
        // place gets 0.
        const std::size_t index = 2 * column.Index + place;
        const int cardId = index < spareCards.size() ? spareCards[index] : 0;
        // An id of 0 also matches the empty slots and counts as selected, which show() disregards
        // for an empty place.
        column.object().getOrAdd<CardSelectCellController>().show(
            place, cardId, std::ranges::count(selectCardList, cardId) > 0);
    }
}

void CardChooseController::refreshUI() {
    tableView->SetItemCount(rowsFor(spareCards.size(), 2));
    for (std::size_t slot = 0; slot < selectCardList.size(); ++slot) {
        CardItem& card = showCardItems[slot];
        card.object().setActive(selectCardList[slot] != 0);
        card.setShowOnly(true);
        if (selectCardList[slot] != 0) card.Init(selectCardList[slot]);
        else card.releaseTexture();
    }
    CardScreens::showReady(*selectBtn, !getSendCard().empty());
    sendLabel->setText(LocaleManager::LFormat(EnumTextKey::card_have_sent, leftToday()));
}

void CardChooseController::onSelectCard(const CardItem& card) {
    const auto refuse = [](EnumTextKey why, Vec3 at) {
        CardMoveTipsController::createAndPopup(LocaleManager::L(why), at, CardMoveTipsController::Below);
    };
    // Looking for the card first lets a picked one be taken back even when the limit is reached.
    // In the last branch a free slot must exist, since fewer cards are picked than leftToday(),
    // which is at most the number of slots.
    if (const auto slot = std::ranges::find(selectCardList, card.getCardId()); slot != selectCardList.end())
        *slot = 0;
    else if (std::ssize(getSendCard()) >= leftToday())
        return refuse(EnumTextKey::card_send_limit1, sendLabel->object().worldPosition() - Vec3(0, 0.25f, 0));
    else if (card.isSeasonCard() && !canSendSeasonCard(friendIsland))
        return refuse(EnumTextKey::cardsend_tips6, card.object().worldPosition());
    else *std::ranges::find(selectCardList, 0) = card.getCardId();
    refreshUI();
}

bool CardChooseController::canSendSeasonCard(int friendIsland) {
    const ActivityBase* season = SeasonCardActivity::getCurSeasonCardActivity();
    // With no current season activity, season cards can't be sent to anyone.
    return season && friendIsland >= season->getStartIsland();
}

std::vector<int32_t> CardChooseController::getSendCard() const {
    std::vector<int32_t> cardIds(selectCardList.begin(), selectCardList.end());
    std::erase(cardIds, 0);
    return cardIds;
}

int CardChooseController::leftToday() const {
    // Two cards sent leave 3. The clamp keeps a count above five from giving a negative rest.
    return maxSendCard - std::clamp<int>(GiftsManager::Instance().CardSentCount, 0, maxSendCard);
}

Flow<> CardChooseController::onSend() {
    const List<int32_t> cardIds = getSendCard();
    // The empty check comes first, so a tap without cards doesn't set isSending and block later
    // ones.
    if (cardIds.empty() || std::exchange(isSending, true)) co_return;
    const Hold untouchable = UIManager::Instance().LockTouches();
    // A failure clears the flag and keeps the choice for another try; after a success it stays set
    // while the popup closes.
    isSending = co_await GiftsManager::Instance().sendCards(cardIds, friendId);
    if (!isSending) co_return;
    // The friend picker listens for this and closes as well.
    EventManager::Instance().TriggerEvent(EventKeys::CardRefresh);
    CardSendSuccessController::createAndPopup();
    LogManager::Instance().logCardSend(writeJson(writeValue(cardIds)));
    Close();
}

void CardSendSuccessController::createAndPopup() { UIManager::Instance().Open<CardSendSuccessController>(); }
