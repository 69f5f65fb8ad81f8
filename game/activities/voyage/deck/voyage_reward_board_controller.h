#pragma once

#include <vector>

#include "engine/world/component.h"
#include "game/data/records/item.h"

class Particles;
class VoyageRewardItemController;
class VoyageTreasureActivity;
struct VoyageUIHelper;

// The loot of a voyage so far: a heap for each kind, five in a row, the rows growing upwards.
class VoyageRewardBoardController : public Component {
public:
    void init(Shared<VoyageTreasureActivity> voyage, VoyageUIHelper& screenView);
    void addOneItem(const Shared<Item>& item, bool first);  // `first`: it was there when the screen opened

    Vec3 getNextItemGolbalPos(const Item& item);  // where it would land
    const Items& getOwnedItems() const { return rewardItems; }
    static Vec3 getItemPos(int index, int count);

private:
    void own(const Shared<Item>& item);
    VoyageRewardItemController* heapOf(ItemType type) const;
    void addHeap(const Shared<Item>& item, bool first);
    void setEffectPos(Vec3 localPos);

    Shared<VoyageTreasureActivity> activity;
    Ref<VoyageUIHelper> view;
    Items rewardItems;
    std::vector<Ref<VoyageRewardItemController>> itemControllers;
    Ref<Particles> rewardChangeEffect;
};
