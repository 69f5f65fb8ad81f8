#pragma once

#include <vector>

#include "game/cards/views/card_item.h"
#include "game/data/records/item.h"
#include "game/ui/simple_loop_scroll_view.h"
#include "game/ui/ui_popup_base.h"

struct TableCardPack;

// A row of the chooser: the title of a set, or up to three of its cards.
struct WildCardCell {
    Shared<TableCardPack> set;
    int held = 0;  // of the set's cards
    std::vector<int> cardList;

    bool isTitle() const { return cardList.empty(); }
    int missing() const;
};

// The view of such a row.
class WildCardCellController : public Component {
public:
    void show(const WildCardCell& cell);
    void markSelected(int cardId);
    Signal<int> onCardTapped;

    void created() override;

private:
    void showTitle(const WildCardCell& cell);

    Field<Object> cardNode{this, "cardNode"};
    Fields<CardItem> cardItems{this, "card"};
    Fields<Object> selectImages{this, "selectImage"};
    Field<Object> setCompleteImage{this, "setCompleteImage"};
    Field<Image> titleBack{this, "titleBack"};
    Field<Text> cardPackLabel{this, "cardPackLabel"};
    Field<Object> completeLabel{this, "completeLabel"};
    Fields<Object> prizeNodes{this, "prize"};
    Fields<Image> prizeIcons{this, "prizeIcon"};
    Fields<Text> prizeLabels{this, "prizeLabel"};
};

// Lists the cards that a wild card can become, for the player to choose one.
class WildCardController : public UIPopupBase {
public:
    static Ref<WildCardController> createAndPopup(Shared<Item> wildCardItem);
    void Open(Shared<Item> wildCard);

    // Season sets first, and complete ones last among their kind.
    static std::vector<WildCardCell> initCardData(bool lackOnly);

private:
    void showList();
    void showRow(SimpleLoopScrollItem& row);
    void setSelectCard(int cardId);
    void onClickLackOnly();
    void onChoose();
    void onClose();

    Field<SimpleLoopScrollView> tableView{this, "tableView"};
    Field<Text> timeLabel{this, "timeLabel"};
    Field<Object> iconSelect{this, "iconSelect"};
    Field<Image> selectButton{this, "selectButton"};
    Setting<Ref<Template>> rowView{this, "rowView"};
    Action lackOnly{this, "onClickLackOnly", [this] { onClickLackOnly(); }};
    Action choose{this, "onChoose", [this] { onChoose(); }};
    Action leave{this, "onClose", [this] { onClose(); }};

    Shared<Item> wildCardItem;
    std::vector<WildCardCell> cellDataItemList;
    int selectCardId = 0;
    bool showLackOnly = true;
};
