#pragma once

#include <functional>

#include "engine/widgets/widgets.h"
#include "game/ui/ui_base.h"

struct Item;

// An equipment chest or a random box that drops and opens, which a popup takes into its own view.
class EquipChestController : public UIBase {
public:
    void Open(const Item& chest);

    void DropAndOpen(Vec3 dropToWorldPos, std::function<void()> onFinished);
    void OpenChest(std::function<void()> onFinished);
    void showCount(int count);  // on the badge, which is hidden at first

    Field<Object> countNode{this, "countNode"};
    Field<Object> equipBornHolder{this, "equipBornHolder"};  // where things come out

private:
    void showPicturesOfBox(int boxId);
    void play(std::string_view clip);

    Field<Object> woodenChest{this, "woodenChest"};
    Field<Object> goldenChest{this, "goldenChest"};
    Field<Object> magicalChest{this, "magicalChest"};
    Field<Object> randomBox{this, "randomBox"};
    Field<Image> randomBoxClose{this, "randomBoxClose"};
    Field<Image> randomBoxOpen{this, "randomBoxOpen"};
    Field<Text> countLabel{this, "countLabel"};
    Ref<Object> _currChest;
};
