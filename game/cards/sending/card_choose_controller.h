#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/motion/flow.h"
#include "game/cards/views/card_item.h"
#include "game/ui/simple_loop_scroll_view.h"
#include "game/ui/ui_popup_base.h"

// A column of the picker: two spare cards.
class CardSelectCellController : public Component {
public:
    void show(std::size_t place, int cardId, bool isSelect);  // 0 leaves the place empty
    void created() override;

private:
    Fields<CardItem> cardItem{this, "card"};
    Fields<Object> iconSelect{this, "iconSelect"};
};

// The second step of sending cards: which spare ones go to the friend.
class CardChooseController : public UIPopupBase {
public:
    static constexpr int maxSendCard = 5;  // a day

    static void createAndPopup(std::string friendId, int cardId, int friendIsland);
    void Open(std::string receiver, int cardId, int receiverIsland);

    void onSelectCard(const CardItem& card);
    static bool canSendSeasonCard(int friendIsland);

private:
    void showColumn(SimpleLoopScrollItem& column);
    void refreshUI();
    std::vector<int32_t> getSendCard() const;
    int leftToday() const;
    Flow<> onSend();

    Field<SimpleLoopScrollView> tableView{this, "tableView"};
    Fields<CardItem> showCardItems{this, "slotCard"};
    Field<Image> selectBtn{this, "selectBtn"};
    Field<Text> sendLabel{this, "sendLabel"};
    Field<Object> emptyNode{this, "emptyNode"};
    Setting<Ref<Template>> rowView{this, "rowView"};
    Action send{this, "onSend", [this] { run(*this, onSend()); }};

    std::string friendId;
    int friendIsland = 0;
    std::vector<int> spareCards;
    std::array<int, maxSendCard> selectCardList{};  // by slot; 0 is an empty one
    bool isSending = false;
};

// The cards are on their way.
class CardSendSuccessController : public UIPopupBase {
public:
    static void createAndPopup();
};
