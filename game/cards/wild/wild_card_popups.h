#pragma once

#include "game/cards/opening/single_card_popups.h"
#include "game/cards/views/card_item.h"

void showTimeOfWildCard(Text& label, const Item& wildCard);  // counts down while the label lives

// Shows a wild card that the player has won.
class WildCardGetController : public SingleCardPopup {
public:
    static void createAndPopup(Callback onClosed);
    void Open() { OpenFor(1, false); }

private:
    void onClose() override;
};

// Reminds whoever leaves the chooser that the wild card won't last.
class WildCardTipController : public UIPopupBase {
public:
    static void createAndPopup(Shared<Item> wildCardItem);
    void Open(const Item& wildCard);

private:
    void onClose();

    Field<Text> timeLabel{this, "timeLabel"};
    Action leave{this, "onClose", [this] { onClose(); }};
};

// Asks whether the chosen card is the right one, and exchanges the wild card for it.
class WildCardConfirmController : public UIPopupBase {
public:
    static void createAndPopup(Shared<Item> wildCardItem, int cardId);
    void Open(const Item& wildCard, int chosenCardId);

private:
    void onConfirm();
    static Flow<> exchange(Ref<WildCardConfirmController> popup, int64_t guid, int cardId);

    Field<CardItem> cardItem{this, "cardItem"};
    Field<Text> contentLabel{this, "contentLabel"};
    Action confirm{this, "onConfirm", [this] { onConfirm(); }};

    int64_t guid = 0;
    int cardId = 0;
    bool netFlag = false;
};

// The card that a wild card has become. Its set opens after it.
class WildCardChooseOverController : public SingleCardPopup {
public:
    static void createAndPopup(int cardId, Callback callback);
    void Open(int cardId);

private:
    void onSeen() override { cardItemGain->FlyStars(); }

    Field<CardItemGain> cardItemGain{this, "cardItemGain"};
};
