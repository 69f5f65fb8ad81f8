#pragma once

#include <string_view>

#include "game/cards/views/card_item_base.h"
#include "game/ui/ui_popup_base.h"

// One card, large, to be sent to a friend or asked for.
class CardItemPopupController : public UIPopupBase {
public:
    static void createAndPopup(Shared<TableCard> card, bool expired, Shared<SeasonCardActivity> season);
    void Open(Shared<TableCard> card, bool expired, Shared<SeasonCardActivity> season);

    // The key of the text that says why it can't be sent, or asked for when none is held. Empty when it can.
    static std::string_view refusal(const TableCard& card, int copiesHeld);

private:
    void refreshGoldenTrade();
    void onClick();

    Field<CardItemBig> cartItemBig{this, "cartItemBig"};
    Field<Object> sendNode{this, "sendNode"};
    Field<Object> askNode{this, "askNode"};
    Field<Object> goldenNode{this, "goldenNode"};
    Field<Image> goldenBack{this, "goldenBack"};
    Field<Text> timeLabel{this, "timeLabel"};
    Field<Text> desLabel{this, "desLabel"};
    Action click{this, "onClick", [this] { onClick(); }};

    Shared<TableCard> cardData;
};
