/*
 * Opens tips that explain the items behind an icon. A lone item whose type has a tip of its own
 * goes there; otherwise createAndPopup() picks a template, and Open() fills the frame first,
 * because OpenBeside() needs its size to place it. A plain row never replaces one that is open,
 * and the reward tip does so only for a lone box.
 */
#include "game/rewards/tips/reward_tip_controller.h"

#include "game/cards/views/joke_card_item_controller.h"
#include "game/data/records/reward_box.h"
#include "game/rewards/boxes/box_manager.h"
#include "game/rewards/cells/reward_extra.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_path_helper.h"

REGISTER_COMPONENT(RewardDetailTipController);
REGISTER_COMPONENT(RewardTipController);

// One cell or none gets a wider margin: at 90 per cell, one gives 90 + 90 = 180, three give 270 +
// 40 = 310.
static Vec2 frameOfRow(std::size_t cells, float cellWidth) {
    return {static_cast<float>(cells) * cellWidth + (cells <= 1 ? 90 : 40), 146};
}

void RewardDetailTipController::createAndPopup(const Items& items, Vec3 worldPos, float heightOffset) {
    UIManager& manager = UIManager::Instance();
    if (!manager.ExistsUI<RewardDetailTipController>())
        manager.Open<RewardDetailTipController>(items, worldPos, heightOffset);
}

void RewardDetailTipController::Open(const Items& items, Vec3 worldPos, float heightOffset) {
    OpenBeside(worldPos, heightOffset, showItems(items));
}

Vec2 RewardDetailTipController::showItems(const Items& items) {
    for (const auto& item : items)
        if (item) RewardItemController::createRewardItem(*rewardTransform, item);
    // Counts what stands in the row and not the items, so that null entries take up no width.
    return frameOfRow(rewardTransform->children().size(), 90);
}

void RewardTipController::createAndPopup(const Items& items, Vec3 worldPos, float heightOffset,
                                         int fixedDynamicCardId) {
    // Several items, none, or a null one all count as None, so items[0] is read below only when it
    // exists.
    const ItemType single = items.size() == 1 && items[0] ? items[0]->itemType : ItemType::None;
    if (const auto ownTip = RewardExtra::of(single).tip)
        return ownTip(*items[0], worldPos, heightOffset, fixedDynamicCardId);

    UIManager& manager = UIManager::Instance();
    if (const auto open = manager.FindUI<RewardTipController>()) {
        if (single != ItemType::Box) return;
        open->DestroySelf();  // the list in which the box stands
    }
    // Both templates serve the same class, so the path is set before each opening; otherwise the
    // one from the last call would remain.
    UIPathHelper::setUIPath("RewardTipController", single == ItemType::WildCard ? "UI/Popup/CommonWildCardTip"
                                                                                : "UI/Popup/CommonRewardTip");
    manager.Open<RewardTipController>(items, worldPos, heightOffset);
}

void RewardTipController::Open(const Items& items, Vec3 worldPos, float heightOffset) {
    OpenBeside(worldPos, heightOffset, refreshUI(items));
}

// A wild card or a box that comes alone is explained.
Vec2 RewardTipController::refreshUI(const Items& items) {
    const ItemType single = items.size() == 1 && items[0] ? items[0]->itemType : ItemType::None;
    if (single == ItemType::Box) return showBox(items[0]->itemId);
    if (single != ItemType::WildCard) return showItems(items);
    if (wildCardNote) wildCardNote->setActive(true);
    return {426, 200};
}

Vec2 RewardTipController::showBox(int boxId) {
    const Shared<RewardBox> box = BoxManager::Instance().getRewardBox(boxId);
    // An unknown box still gets a frame, as large as that of a single plain item.
    if (!box) return {180, 146};

    // Three entries give 3 * 110 + 40 = 370. The width counts null entries too, though they add no
    // cell.
    Vec2 size = frameOfRow(box->boxItems.size(), 110);
    for (const auto& entry : box->boxItems) {
        if (!entry) continue;
        RewardBoxItemController::createRewardBoxItem(*rewardTransform, entry->itemType, entry->itemValue);
        // One joke card item serves the whole box, so with several such entries the count of the
        // last one is set last. The frame then grows from 146 to 250 in height.
        if (entry->jokeCardValue < 1 || !jokeCardItem) continue;
        jokeCardItem->setActive(true);
        jokeCardItem->getOrAdd<JokeCardItemController>().setInCount(entry->jokeCardValue);
        size.y = 250;
    }
    return size;
}
