#pragma once

#include "engine/motion/flow.h"
#include "game/data/records/item.h"
#include "game/ui/ui_popup_base.h"

class EquipChestController;

// An equipment chest: one tap opens it, the next sends its pieces to the entrance of the merge board.
class EquipGetPopupController : public UIPopupBase {
public:
    void Open(Shared<Item> chest, Vec3 chestFromWorldPos);

private:
    Flow<> play(Vec3 chestFromWorldPos);
    Flow<> tapped(Object& prompt);
    Flow<> FlyItems();
    Flow<> FlyItemsToEntrance();

    Field<Group> bg{this, "bg"};
    Field<Object> chestHolder{this, "chestHolder"};
    Field<Object> dropTo{this, "dropTo"};
    Field<Object> itemHolders{this, "itemHolders"};  // the middle of their grid
    Field<Object> tapToOpenText{this, "tapToOpenText"};
    Field<Object> tapToCollectText{this, "tapToCollectText"};
    Field<Object> equipIcon{this, "equipIcon"};  // slides in to catch them
    Action tap{this, "OnClick", [this] { nextTap.set(true); }};

    Shared<Item> _chestData;
    Ref<EquipChestController> _chestCtrl;
    std::vector<Ref<Object>> _items;
    Later<bool> nextTap;
};
