#pragma once

#include "engine/widgets/widgets.h"
#include "game/data/records/item.h"
#include "game/rewards/tips/icon_tip.h"

class ActivityBase;

// A prize of the voyage, or the clown: under a cup, in flight, on the board and in the clown's list.
class VoyageRewardItemController : public Component {
public:
    enum class Mode {
        Prize,   // as it is
        Listed,  // the same, always with a count
        Heap,    // for all items of its kind
    };

    // None when the view is missing.
    static VoyageRewardItemController* createRewardItem(Object& parent, const Shared<Item>& item,
                                                        Shared<ActivityBase> activity, Mode mode);
    void setItem(const Shared<Item>& item, Mode mode);
    void addItem(const Shared<Item>& item);  // to a heap
    ItemType getItemType() const { return itemList.front()->itemType; }

    void disableClick() { button->setActive(false); }
    void itemChangeAnim();
    void showRewardDetail(float closeTime);  // what a heap of boxes, tickets or packs holds

private:
    bool isCountedByPiece() const;
    Ref<Sprite> iconOf(const Item& item, Mode mode) const;
    std::string countText(Mode mode) const;

    Field<Object> rootNode{this, "rootNode"};
    Field<Image> rewardImage{this, "rewardImage"};
    Field<Text> rewardLabel{this, "rewardLabel"};
    Field<Object> button{this, "button"};
    Action onClickInfo{this, "onClickInfo", [this] { showRewardDetail(0); }};

    Shared<ActivityBase> activity;
    Items itemList;
    std::int64_t itemCount = 0;
};

// The items of a heap, four in a row. One is open at a time; a `closeTime` of 0 leaves it open until a tap.
class VoyageRewardDetailController : public IconTip {
public:
    static void createAndPopup(const Items& items, Vec3 worldPos, float heightOffset, float closeTime);
    void Open(const Items& items, Vec3 worldPos, float heightOffset, float closeTime);

protected:
    void showItems(const Items& items, float closeTime);

private:
    Field<Object> rewardTransform{this, "rewardTransform"};
};

// What waits at the end of the gem voyage.
class VoyageFinalRewardDetailController : public VoyageRewardDetailController {
public:
    static void createAndPopup(const Items& items, Vec3 worldPos, float closeTime);
    void Open(const Items& items, Vec3 worldPos, float closeTime);
};
