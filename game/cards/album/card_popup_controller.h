#pragma once

#include <set>
#include <vector>

#include "game/app/camera/screen_swiper.h"
#include "game/cards/views/card_item.h"
#include "game/ui/ui_popup_base.h"
#include "game/ui/view_holder.h"

struct TableCardPack;

// The widgets of a set's screen, normal or of a season: common/CardSetBoard.
struct CardSetScreenHelper : ViewHolder {
    Field<Image> titleBg{this, "titleBg"};
    Field<Text> titleText{this, "titleText"};
    Field<Object> completeText{this, "completeText"};
    Field<Object> tipText{this, "tipText"};
    Field<Text> rewardText{this, "rewardText"};
    Fields<CardItem> items{this, "card"};
    Field<Object> itemNode{this, "itemNode"};
    Field<Object> cardSetBoostNode{this, "cardSetBoostNode"};
    Field<Text> cardSetPercent{this, "cardSetPercent"};
    Event<> closeEvent{this, "onClose"};
    Event<> leftEvent{this, "OnLeft"};
    Event<> rightEvent{this, "OnRight"};
};

// The nine cards of a set and what it pays. A swipe or an arrow leads to the sets beside it.
class CardPopupController : public UIPopupBase {
public:
    static void createAndPopup(Shared<TableCardPack> set);
    void Open(Shared<TableCardPack> set);

    void OnLeft() { step(-1); }
    void OnRight() { step(1); }
    void Close() override;
    void update(float) override;

protected:
    void OpenAmong(std::vector<Shared<TableCardPack>> sets, Shared<TableCardPack> set);

    Shared<SeasonCardActivity> pastSeason;  // whose cards these are, if it is over

private:
    CardSetScreenHelper& view() const { return object().getOrAdd<CardSetScreenHelper>(); }
    void showSet();
    void step(int by);

    Shared<TableCardPack> data;
    std::vector<Shared<TableCardPack>> cardPacks;
    std::set<int> shownCardPackDic;
    SwipeReader swipes;
};
