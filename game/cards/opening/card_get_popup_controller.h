#pragma once

#include <functional>

#include "game/rewards/boxes/cards_boom_show.h"
#include "game/rewards/boxes/flying_cards.h"
#include "game/ui/ui_popup_base.h"

// A card chest or a season pack that bursts open and drops, which the opening popup takes into its own view.
class CardChestController : public UIBase {
public:
    void Open(const Item& chest);
    Flow<> OpenAndDrop(Vec3 dropToWorldPos);
    Flow<> showCardsCount(int count);

    Field<Object> cardHolder{this, "cardHolder"};  // where the cards come out
    Field<Object> countNode{this, "countNode"};
    Field<Text> countLabel{this, "countLabel"};

private:
    void play(std::string_view clip);

    Field<Object> woodenChest{this, "woodenChest"};
    Field<Object> goldenChest{this, "goldenChest"};
    Field<Object> magicalChest{this, "magicalChest"};
    Field<Object> seasonChest{this, "seasonChest"};
    Field<Group> lightObj{this, "lightObj"};
    Field<Object> burst{this, "burst"};
    Ref<Object> _currChest;
    Tween waiting;
};

// A chest flies in, opens on a tap and deals its cards.
class CardGetPopupController : public UIPopupBase {
public:
    // Calls back once, when it begins to close or can't open.
    static void createAndPopup(const Item& chest, std::string_view fromWhere, Vec3 startWorldPos,
                               std::function<void()> callback);
    void Open(const Item& chest, std::string_view fromWhere, Vec3 startWorldPos,
              std::function<void()> callback);
    void Close() override;

    static FlyingCards::Grid gridFor(int cards);

    Field<Object> starFlyToHolder{this, "starFlyToHolder"};

private:
    enum class Stage { Appearing, WaitsForTap, Opening, CardsFly, Done };

    void OnClick();
    Flow<> openChest();

    Field<Group> bg{this, "bg"};
    Field<Object> titleReward{this, "titleReward"};
    Field<Object> titleRaid{this, "titleRaid"};
    Field<Object> tapText{this, "tapText"};
    Field<Object> closeText{this, "closeText"};
    Field<Object> chestHolder{this, "chestHolder"};
    Field<Object> dropTo{this, "dropTo"};
    Field<FlyingCards> contentNode{this, "dealtCards"};
    Field<CardsBoomShow> cardsBoom{this, "cardsBoom"};
    Action click{this, "OnClick", [this] { OnClick(); }};

    Ref<CardChestController> _chestCtrl;
    Items _cardDatas;
    int regularCount = 0;  // that it holds outside a cards boom
    Stage _stage = Stage::Appearing;
    std::function<void()> _closeCallback;
};
