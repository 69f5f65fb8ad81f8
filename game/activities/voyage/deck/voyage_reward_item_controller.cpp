/*
 * Draws a voyage reward as an icon with a count, and opens the tips that list rewards in detail.
 * setItem() shows a single item, and the mode picks its icon and text; addItem() then piles more
 * onto a heap. itemList keeps what was piled up, so that a heap with one common icon can still
 * list its items in the tip. Both tips share showItems() and differ in how they are sized.
 */
#include "game/activities/voyage/deck/voyage_reward_item_controller.h"

#include "engine/world/timer.h"
#include "game/activities/activity_base.h"
#include "game/content/res_manager.h"
#include "game/core/saturate.h"
#include "game/core/util.h"
#include "game/rewards/cells/reward_extra.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_util.h"

REGISTER_COMPONENT(VoyageRewardItemController);
REGISTER_COMPONENT(VoyageRewardDetailController);
REGISTER_COMPONENT(VoyageFinalRewardDetailController);

VoyageRewardItemController* VoyageRewardItemController::createRewardItem(Object& parent,
                                                                         const Shared<Item>& item,
                                                                         Shared<ActivityBase> activity,
                                                                         Mode mode) {
    const Ref<Template> view = ResManager::Instance().LoadScenePrefab("ActivityCommon", "VoyageRewardItem");
    // Null without a prefab or an item, so callers must check the result.
    if (!view || !item) return nullptr;
    auto& cell = view->instantiate(&parent).getOrAdd<VoyageRewardItemController>();
    // Must precede setItem(), which takes some icons from the activity.
    cell.activity = std::move(activity);
    cell.setItem(item, mode);
    return &cell;
}

void VoyageRewardItemController::setItem(const Shared<Item>& item, Mode mode) {
    // Filled first, because the type and count helpers called below work from it. The item must
    // not be null.
    itemList.assign(1, item);
    itemCount = item->itemCount;
    const ItemType type = item->itemType;

    Object& icon = rewardImage->object();
    // Removes the pack picture that an earlier item may have left, as a cell can be given a new
    // item.
    icon.destroyChildren();
    icon.setPosition({0, type == ItemType::None ? 30 : 0, 0});
    rewardImage->setSprite(iconOf(*item, mode));
    const auto packView = type == ItemType::SeasonalCardPack ? RewardExtra::of(type).picture : nullptr;
    Object* pack = packView && mode != Mode::Heap ? packView(*item, icon, 0) : nullptr;
    if (pack) pack->setScale(0.4f);
    // The flat icon turns transparent instead of inactive, because the pack picture hangs under it
    // and would vanish too.
    rewardImage->setAlpha(pack ? 0 : 1);

    rewardLabel->setColor(UIUtil::getItemColor(type));
    rewardLabel->setText(countText(mode));
    // Clickable just where showRewardDetail() has something to open.
    button->setActive(mode == Mode::Heap && isCountedByPiece());
}

void VoyageRewardItemController::addItem(const Shared<Item>& item) {
    itemList.push_back(item);
    // Items counted by piece add one whatever their own count; others add their count, so 100 and
    // 50 make 150. The sum stops at its limit instead of wrapping.
    itemCount = saturatedSum<std::int64_t>(itemCount, isCountedByPiece() ? 1 : item->itemCount);
    rewardLabel->setText(countText(Mode::Heap));
}

bool VoyageRewardItemController::isCountedByPiece() const {
    const ItemType type = getItemType();
    return type == ItemType::Box || type == ItemType::ItemToActivity || type == ItemType::SeasonalCardPack;
}

Ref<Sprite> VoyageRewardItemController::iconOf(const Item& item, Mode mode) const {
    if (item.itemType == ItemType::None) return activity->getSpriteByName("voyage_clown_icon");
    // A heap can mix items of different ids, so these types get one common icon there; in other
    // modes the item's own picture is used.
    if (mode == Mode::Heap && item.itemType == ItemType::Box)
        return activity->getSpriteByName("voyage_box_icon");
    if (mode == Mode::Heap && item.itemType == ItemType::ItemToActivity)
        return activity->getSpriteByName("voyage_activity_item_icon");
    return UIUtil::getItemSprite(item.itemType, false, item.itemId);
}

std::string VoyageRewardItemController::countText(Mode mode) const {
    const ItemType type = getItemType();
    if (type == ItemType::None) return "";
    // Read as two cases: in a heap, the types counted by piece show the plain number; in a list,
    // only boxes do. Other modes fall through.
    if (mode == Mode::Heap ? isCountedByPiece() : mode == Mode::Listed && type == ItemType::Box)
        return std::to_string(itemCount);
    if (mode == Mode::Heap && type == ItemType::PetExp) return Util::formatNumber(itemCount);
    return UIUtil::getItemCountValue(type, itemCount, itemList.front()->itemId, mode != Mode::Prize);
}

void VoyageRewardItemController::itemChangeAnim() {
    Sequence beats(*this);
    beats.wait(0.1);
    // Two beats of 0.24 seconds (0.16 up, 0.08 back), done 0.58 after the call with the wait in
    // front.
    for (int beat = 0; beat < 2; ++beat)
        beats.append(scaleTo(*rootNode, 1.2f, 0.16)).append(scaleTo(*rootNode, 1, 0.08));
}

void VoyageRewardItemController::showRewardDetail(float closeTime) {
    if (isCountedByPiece())
        VoyageRewardDetailController::createAndPopup(itemList, rewardImage->object().worldPosition(), 0.5f,
                                                     closeTime);
}

// The tips

void VoyageRewardDetailController::createAndPopup(const Items& items, Vec3 worldPos, float heightOffset,
                                                  float closeTime) {
    UIManager& ui = UIManager::Instance();
    // One tip at a time: while it is open, another request is dropped, even for other items.
    if (!ui.ExistsUI<VoyageRewardDetailController>())
        ui.Open<VoyageRewardDetailController>(items, worldPos, heightOffset, closeTime);
}

void VoyageRewardDetailController::Open(const Items& items, Vec3 worldPos, float heightOffset,
                                        float closeTime) {
    // Four to a row and at least one row: five items take two rows, a height of 200.
    const auto count = static_cast<int>(items.size()), rows = std::max(1, (count + 3) / 4);
    OpenBeside(worldPos, heightOffset, {420, rows * 90 + 20});
    showItems(items, closeTime);
}

void VoyageRewardDetailController::showItems(const Items& items, float closeTime) {
    for (const Shared<Item>& item : items) {
        // Nulls and the clown get no cell, though the sizes and columns are worked out from the
        // full list.
        if (!item || item->itemType == ItemType::None) continue;
        auto& cell = RewardItemController::createRewardItem(*rewardTransform, item);
        cell.disableClick();
        cell.object().setScale(0.75f);
    }
    if (auto* grid = rewardTransform->get<LayoutGroup>())
        grid->columns = std::clamp(static_cast<int>(items.size()), 1, 4);
    // A time of 0.5 or less sets no timer, and the tip stays until something else closes it.
    if (closeTime > 0.5f) after(*this, closeTime, [this] { Close(); });
}

void VoyageFinalRewardDetailController::createAndPopup(const Items& items, Vec3 worldPos, float closeTime) {
    UIManager& ui = UIManager::Instance();
    if (!ui.ExistsUI<VoyageFinalRewardDetailController>())
        ui.Open<VoyageFinalRewardDetailController>(items, worldPos, closeTime);
}

void VoyageFinalRewardDetailController::Open(const Items& items, Vec3 worldPos, float closeTime) {
    const auto count = static_cast<int>(items.size());
    // Unlike the other tip, the width follows the items: two give 228 by 110, six give 420 by 200.
    OpenBeside(worldPos, 0.4f, {std::min(count, 4) * 96 + 36, (count + 3) / 4 * 90 + 20});
    showItems(items, closeTime);
}
