/*
 * Declares the popup with the list of boxes and the cell for one of them. The popup hands a cell
 * its position and its table row through init; from then on the cell looks after its own view and
 * taps. The skip is static and holds the cell by Ref, as the cell may be gone before the answer
 * comes.
 */
#pragma once

#include "engine/motion/flow.h"
#include "engine/widgets/widgets.h"
#include "game/data/records/record.h"
#include "game/ui/ui_popup_base.h"

class RewardItemController;
struct TableCardsForChest;

// One box that spare cards buy: locked, ready, or waiting with or without a skip for coins.
class CardForChestBuyCellController : public Component {
public:
    void init(int boxIndex, Shared<TableCardsForChest> box);

private:
    void refreshButton();
    void onClick();
    void skipOrTopUp();
    static Flow<> buyChestCD(Ref<CardForChestBuyCellController> cell, int boxId, int costCoins);

    Field<Image> buyButton{this, "buyButton"};
    Field<Object> buyNode{this, "buyNode"};
    Field<Text> coinLabel{this, "coinLabel"};
    Field<Object> exchangeNode{this, "exchangeNode"};
    Field<Text> starLabel{this, "priceLabel"};
    Field<Text> lockLabel{this, "lockLabel"};
    Field<Object> boxNode{this, "boxNode"};
    Field<Object> lockImage{this, "lockImage"};
    Field<Object> timeNode{this, "timeNode"};
    Field<Text> timeLabel{this, "timeLabel"};
    Action click{this, "onClick", [this] { onClick(); }};

    // The position in the box table, which the trade popup takes, and not the box id.
    int index = 0;
    Shared<TableCardsForChest> itemChest;
    Ref<RewardItemController> rewardItem;
};

// The three boxes that spare cards buy.
class CardForChestBuyController : public UIPopupBase {
public:
    static void createAndPopup();
    void Open();

    static RewardItemController& placeBox(Object& parent, int boxId);

private:
    Field<Text> starLabel{this, "starLabel"};
    Fields<CardForChestBuyCellController> cellList{this, "boxCell"};
};
