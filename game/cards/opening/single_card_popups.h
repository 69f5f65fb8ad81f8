#pragma once

#include <functional>

#include "game/cards/views/card_item_gain.h"
#include "game/data/records/item.h"
#include "game/ui/ui_popup_base.h"

// A popup around one card, which can't be closed until the player has had time to see that.
// Those that take a callback call it once, when they are gone or can't open.
class SingleCardPopup : public UIPopupBase {
public:
    using Callback = std::function<void()>;

protected:
    void OpenFor(double seconds, bool thenBackKeyCloses = true);
    void reveal(CardItemGain& card, int cardId);  // face down at first
    virtual void onSeen() {}
    virtual void onClose() { Close(); }

    bool animOver = false;

private:
    Action closeWhenSeen{this, "onClose", [this] {
                             if (animOver && !IsClosing()) onClose();
                         }};
};

// A card from a friend.
class CardGetGiftController : public SingleCardPopup {
public:
    static void createAndPopup(const Shared<Item>& cardItem, Callback callback);
    void Open(int cardId);

private:
    void onClick();

    Field<CardItemGain> cartItemGain{this, "cartItemGain"};
    Field<Text> contentLabel{this, "contentLabel"};
    Action click{this, "onClick", [this] { onClick(); }};
};

// A card that was won.
class CardRewardController : public SingleCardPopup {
public:
    static void createAndPopup(const Shared<Item>& cardItem, Callback callback);
    void Open(int cardId);

private:
    void onClose() override;

    Field<CardItemGain> cartItemGain{this, "cartItemGain"};
};

// The golden card that a prize would be: that one, or without an id one that the player lacks.
class DynamicCardShowController : public SingleCardPopup {
public:
    static void createAndPopup(Callback callback, int fixedDynamicCardId);
    void Open(int fixedDynamicCardId);

private:
    Field<CardItemShow> cartItemShow{this, "cartItemShow"};
};
