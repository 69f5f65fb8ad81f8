/*
 * Offers the cards of a golden trade, each with a button to send or to ask for it. Open picks the
 * cards to show, then refreshUI fills the places and joins the names into the title. It runs again
 * on each CardRefresh, so buttons follow the counts as cards come and go. A click leads to the
 * friend picker or to askForCard.
 */
#include "game/cards/sending/golden_trade_introduce_controller.h"

#include "game/activities/countdown.h"
#include "game/analytics/log_manager.h"
#include "game/cards/card_screens.h"
#include "game/cards/sending/card_ask.h"
#include "game/cards/sending/card_send_controller.h"
#include "game/cards/sending/golden_card_trade_activity.h"
#include "game/core/event_manager.h"
#include "game/data/table_manager.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(GoldenTradeIntroduceHelper);

void GoldenTradeIntroduceController::Open(const GoldenCardTradeActivity& trade) {
    UIPopupBase::Open();
    // Ids without a card row are skipped and don't use up a place; those beyond the template's
    // places are dropped.
    for (int id : trade.getTradeCards())
        if (TableManager::GetCardById(id) && cardIds.size() < view().cardNodes.size()) cardIds.push_back(id);
    view().clickEvent1.listen(*this, [this] { onClick(0); });
    view().clickEvent2.listen(*this, [this] { onClick(1); });
    view().closeEvent.listen(*this, [this] { Close(); });
    EventManager::Instance().AddListener(EventKeys::CardRefresh,
                                         {this, &GoldenTradeIntroduceController::refreshUI});
    showEndsIn(*view().timeLabel, trade);
    refreshUI();
    LogManager::Instance().logActivityShow(trade.getActivityName());
}

void GoldenTradeIntroduceController::refreshUI() {
    std::string names;
    for (std::size_t place = 0; place < view().cardNodes.size(); ++place) {
        view().cardNodes[place].setActive(place < cardIds.size());
        if (place >= cardIds.size()) continue;
        showOffer(place);
        // Two cards give a title such as "A & B", a single one just its name.
        names += (names.empty() ? "" : " & ") + view().cardItems[place].getCardName();
    }
    view().cardTitleLabel->setText(names);
}

void GoldenTradeIntroduceController::showOffer(std::size_t place) {
    CardItem& card = view().cardItems[place];
    card.setShowFlag(true);
    card.Init(cardIds[place]);
    // Of an unlocked card, three copies can be sent, one can't as it is the last, and none turns
    // the button to asking. A locked card disables the button under the asking label.
    const bool sends = !card.isLocked() && card.Owned(), isOnlyCopy = sends && card.getOwnCount() == 1;
    const bool enabled = !card.isLocked() && !isOnlyCopy;

    Image& button = view().buttons[place].object().getOrAdd<Image>();
    CardScreens::showReady(button, enabled);
    if (enabled && !sends) {
        button.setSprite("common_button_blue_middle");
        view().buttonLabels[place].outlineColor = Color{0.07f, 0.29f, 0.56f, 1};
    }
    view().buttons[place].interactable = enabled;
    view().buttonLabels[place].setText(
        LocaleManager::L(sends ? EnumTextKey::gift_button_send : EnumTextKey::card_ask));
    view().tipNodes[place].setActive(isOnlyCopy);
}

void GoldenTradeIntroduceController::onClick(std::size_t place) {
    // A count of 1 isn't meant to get here, as showOffer disables its button; what remains below
    // is 0, to be asked for.
    if (view().cardItems[place].getOwnCount() > 1) CardSendController::createAndPopup(cardIds[place]);
    else run(*this, askForCard(*this, cardIds[place]));
}
