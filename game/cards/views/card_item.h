#pragma once

#include "game/cards/views/card_item_base.h"

class GoldenCardTradeActivity;

// The sign on a card or a set that a golden trade lists.
class GoldenTradeMark : public Component {
public:
    void show(const GoldenCardTradeActivity* trade);  // hidden without one

private:
    Field<Image> goldenTradeBack{this, "goldenTradeBack"};
    Field<Image> goldenTradeIcon{this, "goldenTradeIcon"};
};

// A card in a set or in a picker. A tap shows it large. Its view is common/CardItem.
class CardItem : public CardItemBig {
public:
    void Init(int cardId) override;
    void setShowOnly(bool flag);  // without its spare count, and a tap opens nothing
    void showAlphaBack(bool show) { _alphaBack->setActive(show); }
    void setScale(float scale) { holderNode->setScale({scale, scale, 1}); }
    void setGoldenTradeActivity(const GoldenCardTradeActivity* trade);
    bool isLocked() const { return !unlocked; }

    Signal<> onTap;  // of one that opens nothing by itself

private:
    void OnClick();

    Field<Object> holderNode{this, "holderNode"};
    Field<Object> _alphaBack{this, "alphaBack"};
    Field<Object> lockObj{this, "lockObj"};
    Field<Text> lockText{this, "lockText"};
    Field<GoldenTradeMark> tradeMark{this, "goldenTradeBack"};
    Action click{this, "onClickCard", [this] { OnClick(); }};
    bool showOnly = false;
};
