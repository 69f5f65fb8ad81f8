/*
 * Keeps the loot in two forms. rewardItems holds the board's own copies, merged by type and id,
 * for getOwnedItems(); itemControllers holds the visible heaps, one for each type. addOneItem()
 * feeds both, then either grows a heap or adds one and lays the board out again. Items from init()
 * are placed without animation.
 */
#include "game/activities/voyage/deck/voyage_reward_board_controller.h"

#include <algorithm>

#include "game/activities/voyage/deck/voyage_reward_item_controller.h"
#include "game/activities/voyage/voyage_holders.h"
#include "game/activities/voyage/voyage_treasure_activity.h"
#include "game/core/game_util.h"
#include "game/core/saturate.h"

static constexpr int heapsInARow = 5;
static constexpr Vec2 heapPitch{105, 90};

void VoyageRewardBoardController::init(Shared<VoyageTreasureActivity> voyage, VoyageUIHelper& screenView) {
    activity = std::move(voyage);
    view = screenView;
    for (const Shared<Item>& item : activity->getRewardItems()) addOneItem(item, true);
}

void VoyageRewardBoardController::addOneItem(const Shared<Item>& item, bool first) {
    if (!item) return;
    // Recorded before any view is touched, so the item counts as owned even if no heap can be made
    // for it.
    own(item);
    VoyageRewardItemController* heap = heapOf(item->itemType);
    if (!heap) return addHeap(item, first);
    heap->addItem(item);
    if (first) return;
    heap->itemChangeAnim();
    setEffectPos(heap->object().position());
}

// A copy: the item itself is the record's.
void VoyageRewardBoardController::own(const Shared<Item>& item) {
    const ItemType type = item->itemType;
    // Merging needs the same id as well: 3 and 2 of one box become 5, while a box with another id
    // gets its own entry. Types outside this test get a new entry for each item.
    if (GameUtil::canMerge(type) || type == ItemType::SeasonalCardPack || type == ItemType::Box)
        for (const Shared<Item>& owned : rewardItems)
            if (owned->itemType == type && owned->itemId == item->itemId) {
                owned->itemCount = saturatedSum(owned->itemCount, item->itemCount);
                return;
            }
    rewardItems.push_back(Item::copyItem(item));
}

// Ignores the id, so boxes of different ids share a heap although they have separate entries in
// rewardItems.
VoyageRewardItemController* VoyageRewardBoardController::heapOf(ItemType type) const {
    for (const auto& heap : itemControllers)
        if (heap->getItemType() == type) return heap.get();
    return nullptr;
}

void VoyageRewardBoardController::addHeap(const Shared<Item>& item, bool first) {
    auto* heap = VoyageRewardItemController::createRewardItem(*view->rewardNode, item, activity,
                                                              VoyageRewardItemController::Mode::Heap);
    if (!heap) return;
    heap->object().setScale(0.9f);
    itemControllers.push_back(heap);

    const auto count = static_cast<int>(itemControllers.size());
    // A new heap can shift the others, because the row is centred. The new one is placed at once
    // and the older ones slide over, unless the board is being filled for the first time.
    for (int i = 0; i < count; ++i) {
        Object& cell = itemControllers[i]->object();
        if (first || i == count - 1) cell.setPosition(getItemPos(i, count));
        else moveTo(cell, getItemPos(i, count), 0.2);
    }
    // Rounds up: six heaps need two rows, which makes the board 190 high.
    const int rows = (count + heapsInARow - 1) / heapsInARow;
    view->rewardBoardNode->setSize({540, static_cast<float>(rows) * heapPitch.y + 10});
    if (first) return;
    setEffectPos(heap->object().position());
    heap->showRewardDetail(2);
}

Vec3 VoyageRewardBoardController::getItemPos(int index, int count) {
    // Centres on the widest row, so a shorter upper row lines up with the left of the full one.
    // Three heaps stand at x -105, 0 and 105; of seven, the last is at column 1 of row 1, at x
    // -105 and y 90.
    const auto columns = static_cast<float>(std::min(count, heapsInARow));
    const Vec2 cell(index % heapsInARow, index / heapsInARow);
    return {(cell.x - columns / 2 + 0.5f) * heapPitch.x, cell.y * heapPitch.y, 0};
}

Vec3 VoyageRewardBoardController::getNextItemGolbalPos(const Item& item) {
    if (const auto* heap = heapOf(item.itemType)) return heap->object().worldPosition();
    // Asks for the slot as if the heap were already there. nextRewardNode is only moved to turn
    // that local place into a world position.
    const auto count = static_cast<int>(itemControllers.size());
    view->nextRewardNode->setPosition(getItemPos(count, count + 1));
    return view->nextRewardNode->worldPosition();
}

void VoyageRewardBoardController::setEffectPos(Vec3 localPos) {
    // Loaded at first use and replayed afterwards. If the prefab is missing, the board works
    // without the effect.
    if (!rewardChangeEffect)
        if (const auto effect = Resources::load<Template>("Effect/Prefab/XinParticle"))
            rewardChangeEffect = effect->instantiate(&*view->animLayer).get<Particles>();
    if (!rewardChangeEffect) return;
    rewardChangeEffect->object().setPosition(localPos);
    rewardChangeEffect->play();
}
