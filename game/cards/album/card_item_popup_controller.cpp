/*
 * Shows one card and, by whether the player holds it, offers to send it or to ask for it. Open
 * fills the widgets once, while a timer keeps the golden trade's banner and remaining time up to
 * date. A tap goes through refusal first, which gives either the reason to show or an empty key
 * that lets the sending or asking begin.
 */
#include "game/cards/album/card_item_popup_controller.h"

#include "game/activities/countdown.h"
#include "game/cards/card_manager.h"
#include "game/cards/sending/card_ask.h"
#include "game/cards/sending/card_send_controller.h"
#include "game/cards/sending/golden_card_trade_activity.h"
#include "game/cards/views/card_tips.h"
#include "game/core/event_manager.h"
#include "game/data/tables/card_tables.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(CardItemPopupController);

void CardItemPopupController::createAndPopup(Shared<TableCard> card, bool expired,
                                             Shared<SeasonCardActivity> season) {
    // Open reads the card without a test, so nothing is opened for a null one.
    if (card)
        UIManager::Instance().Open<CardItemPopupController>(std::move(card), expired, std::move(season));
}

void CardItemPopupController::Open(Shared<TableCard> card, bool expired, Shared<SeasonCardActivity> season) {
    UIPopupBase::Open();
    // What is owned is read only once below, so a refresh of the cards closes the popup instead of
    // leaving it with old buttons and text.
    EventManager::Instance().AddListener(EventKeys::CardRefresh, {this, &UIPopupBase::Close});
    cardData = std::move(card);
    cartItemBig->setExpired(expired, std::move(season));
    // The id is taken from cardData, as card has been moved from by now.
    cartItemBig->Init(cardData->id);
    cartItemBig->newObj->setActive(CardManager::Instance().isCardNew(cardData->id));
    sendNode->setActive(!expired && cartItemBig->Owned());
    askNode->setActive(!expired && !cartItemBig->Owned());
    desLabel->setText(LocaleManager::L(cartItemBig->Owned() ? EnumTextKey::goldentrade_desc_send
                                                            : EnumTextKey::goldentrade_desc_ask));
    everySecond(*this, [this] { refreshGoldenTrade(); });
}

void CardItemPopupController::refreshGoldenTrade() {
    // Asked anew each second, since a trade can begin or end while the popup is open. The
    // dereference of current() below relies on canTradeGoldenCard being true only while there is a
    // trade.
    const bool isTraded = cardData->isGolden() && GoldenCardTradeActivity::canTradeGoldenCard(cardData->id);
    goldenNode->setActive(isTraded);
    if (!isTraded) return;
    const GoldenCardTradeActivity& trade = *GoldenCardTradeActivity::current();
    goldenBack->setSprite(trade.getSpriteByName("golden_trade_golden_title"));
    timeLabel->setText(LocaleManager::LFormat(EnumTextKey::goldentrade_ends_in, trade.getLeftTimeInStr()));
}

// Gems are refused whatever the count, golden cards unless their trade is on; the count then only
// picks the wording for sending or asking. For other cards, 0 copies gives an empty key and leads
// to asking, 1 gives "cardsend_tips1" because the last copy stays, and 2 or more gives an empty
// key and leads to sending.
std::string_view CardItemPopupController::refusal(const TableCard& card, int copiesHeld) {
    if (card.isGem()) return copiesHeld > 0 ? "cardsend_tips4" : "cardsend_tips5";
    if (card.isGolden() && !GoldenCardTradeActivity::canTradeGoldenCard(card.id))
        return copiesHeld > 0 ? "cardsend_tips2" : "cardsend_tips3";
    return copiesHeld == 1 ? "cardsend_tips1" : "";
}

void CardItemPopupController::onClick() {
    if (const std::string_view why = refusal(*cardData, cartItemBig->getOwnCount()); !why.empty())
        CardMoveTipsController::createAndPopup(LocaleManager::L(why),
                                               sendNode->worldPosition() + Vec3(0, 0.5f, 0),
                                               CardMoveTipsController::Above);
    else if (cartItemBig->Owned()) CardSendController::createAndPopup(cardData->id);
    else run(*this, askForCard(*this, cardData->id));
}
