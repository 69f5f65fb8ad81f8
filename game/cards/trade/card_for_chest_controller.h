/*
 * Declares the popup in which spare cards are picked and traded for a box, and the cell for one of
 * those cards. A cell keeps no counts: it is shown from the popup's helper and passes its taps to
 * updateSelectCard, which is public for that reason. Reaching the price turns off the plus button
 * of all cards at once, because canAddCard is one answer for the whole trade.
 */
#pragma once

#include "engine/motion/flow.h"
#include "game/cards/trade/card_data_helper.h"
#include "game/cards/views/card_item.h"
#include "game/ui/simple_loop_scroll_view.h"
#include "game/ui/ui_popup_base.h"

// One spare card of the trade, which lights up while copies of it are picked.
class CardForChestCardItem : public Component {
public:
    void show(const ItemCardData& spare, bool canAddCard);
    void created() override;

private:
    void pick(int count);

    Field<CardItem> cardItem{this, "cardItem"};
    Field<Object> glow{this, "glow"};
    Field<Text> numberLabel{this, "numberLabel"};
    Field<Object> addButton{this, "addButton"};
    Field<Object> buttonAddDisable{this, "buttonAddDisable"};
    Field<Object> minusButton{this, "minusButton"};
    Action onAdd{this, "onAdd", [this] { pick(1); }};
    Action onMinus{this, "onMinus", [this] { pick(-1); }};
};

// The player picks spare cards, by hand or by the automatic selection, and trades them for a box.
class CardForChestController : public UIPopupBase {
public:
    // Takes the position in the box table, while Open takes the box id.
    static void createAndPopup(int chestIndex);
    void Open(int boxId, int costStars);

    void updateSelectCard(int cardId, int count);

private:
    void showRow(SimpleLoopScrollItem& row);
    void calculateAutoSelect();
    void refreshProgress();
    void onAudoSelect();
    Flow<> onTrade();
    void onReOpen();

    Field<SimpleLoopScrollView> tableView{this, "tableView"};
    Field<Image> progressImage{this, "progressImage"};
    Field<Text> progressLabel{this, "progressLabel"};
    Field<Object> boxNode{this, "boxNode"};
    Field<Object> selectImage{this, "selectImage"};
    Field<Image> buttonTrade{this, "buttonTrade"};
    Field<Object> emptyNode{this, "emptyNode"};
    Setting<Ref<Template>> rowView{this, "rowView"};
    Action toggle{this, "onAudoSelect", [this] { onAudoSelect(); }};
    Action trade{this, "onTrade", [this] { run(*this, onTrade()); }};

    int boxId_ = 0;
    int price = 0;
    CardDataHelper cardDataHelper;
    // True from the start, so the popup opens with a selection already made.
    bool autoSelect = true;
};
