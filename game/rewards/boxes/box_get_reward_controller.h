#pragma once

#include <functional>

#include "engine/motion/flow.h"
#include "game/data/records/item.h"
#include "game/rewards/boxes/cards_boom_show.h"
#include "game/rewards/boxes/flying_cards.h"
#include "game/ui/ui_popup_base.h"

class EquipChestController;

// A random box that was won: a tap opens it, its coins and the like show for a moment, and its cards and
// equipment fly into a grid. It credits nothing.
class BoxGetRewardController : public UIPopupBase {
public:
    // Calls back once, when the popup begins to close.
    static void createAndpopup(Shared<Item> box, Vec3 startWorldPos, std::function<void()> callback);
    void Open(const Item& box, Vec3 startWorldPos, std::function<void()> callback);

    void OnClick();

    void ShowOver() override;
    void Close() override;
    void FakeHide();

private:
    enum class Stage { Opening, WaitsForTap, OpensChest, ItemsFly, Done };

    Flow<> openChest();
    Flow<> showOtherItems();
    Flow<> countCards();

    Field<Group> bg{this, "bg"};
    Field<FlyingCards> contentNode{this, "contentNode"};
    Field<Object> otherContentNode{this, "otherContentNode"};
    Field<Object> tapText{this, "tapText"};
    Field<Object> closeText{this, "closeText"};
    Field<Object> chestHolder{this, "chestHolder"};
    Field<Object> dropTo{this, "dropTo"};
    Field<CardsBoomShow> cardsBoom{this, "cardsBoom"};
    Action onClick{this, "OnClick", [this] { OnClick(); }};

    Items _cardOrEquipItems, _otherItems;
    bool isCardChest = false;
    Ref<EquipChestController> _chestCtrl;
    std::function<void()> _closeCallback;
    Stage _stage = Stage::Opening;
};
