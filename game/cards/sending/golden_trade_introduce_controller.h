/*
 * Declares the golden trade popup and the holder of its template. The holder's lists run in
 * parallel: the same place in nodes, cards, buttons, labels and tips belongs to one offer.
 */
#pragma once

#include "game/cards/views/card_item.h"
#include "game/ui/ui_popup_base.h"
#include "game/ui/view_holder.h"

struct GoldenTradeIntroduceHelper : ViewHolder {
    Field<Text> timeLabel{this, "timeLabel"};
    Field<Text> cardTitleLabel{this, "cardTitleLabel"};
    Fields<Object> cardNodes{this, "cardNode"};
    Fields<CardItem> cardItems{this, "card"};
    Fields<Button> buttons{this, "cardButton"};
    Fields<Text> buttonLabels{this, "buttonLabel"};
    Fields<Object> tipNodes{this, "tipNode"};
    // Clicks come as two separate events, which the controller maps to places 0 and 1.
    Event<> clickEvent1{this, "onClick1"};
    Event<> clickEvent2{this, "onClick2"};
    Event<> closeEvent{this, "onClose"};
};

// The two cards of a golden trade, each to be sent or asked for.
class GoldenTradeIntroduceController : public UIPopupBase {
public:
    void Open(const GoldenCardTradeActivity& trade);

private:
    GoldenTradeIntroduceHelper& view() const { return object().getOrAdd<GoldenTradeIntroduceHelper>(); }
    void refreshUI();
    void showOffer(std::size_t place);
    void onClick(std::size_t place);

    // By place, and no longer than cardNodes; places past its end are hidden.
    std::vector<int> cardIds;
};
