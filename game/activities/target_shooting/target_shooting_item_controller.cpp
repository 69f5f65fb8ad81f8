/*
 * Drives a single target through its looks: covered, showing a reward, hit and fallen. The reset
 * methods switch at once and share resetToHitable(), which stops a running flip and empties the
 * target. shuffleItem() and fallAnim() play a flip and then end in a reset, so the final look
 * doesn't depend on the last frame. `used` marks a target as down, and the main controller reads
 * it to find those that stand.
 */
#include "game/activities/target_shooting/target_shooting_item_controller.h"

#include "game/activities/target_shooting/target_shooting_activity.h"
#include "game/rewards/boxes/box_manager.h"
#include "game/rewards/cells/reward_item_controller.h"

REGISTER_COMPONENT(TargetShootingItemHelper);

static constexpr std::string_view coveredLook = "turkey_shooting_item1",
                                  bigRewardLook = "turkey_shooting_item2", rewardLook = "huoji_14",
                                  fallenLook = "huojidao_07";
// Eight frames at 0.0333 s: the last comes up after 7 x 0.0333 = 0.233 s, just before
// shuffleItem() stops the flip at 0.25 s.
static constexpr std::string_view turnOverList[] = {coveredLook, "huoji_02", "huoji_04", "huoji_06",
                                                    "huoji_08",  "huoji_10", "huoji_12", rewardLook};
// Eleven frames at 0.05 s: the last is due at 10 x 0.05 = 0.5 s, when fallAnim() sets the same
// look through resetToFallen().
static constexpr std::string_view fallOverList[] = {"huoji_12",    rewardLook,    "huoji_16", "huoji_18",
                                                    "huoji_20",    "huoji_22",    "huoji_24", "huojidao_01",
                                                    "huojidao_03", "huojidao_05", fallenLook};

TargetShootingItemController& TargetShootingItemController::addComponent(
    TargetShootingItemHelper& holder, const TargetShootingActivity& event) {
    auto& target = holder.object().getOrAdd<TargetShootingItemController>();
    target.view = holder;
    target.activity = event;
    return target;
}

Object* TargetShootingItemController::getRewardItem() const {
    auto* cell = view->rewardNode->inChildren<RewardItemController>();
    return cell ? &cell->object() : nullptr;
}

void TargetShootingItemController::resetToHitable() {
    animSequence.kill();
    used = false;
    view->hitMark->setActive(false);
    view->button->interactable = true;
    view->rewardNode->destroyChildren();
    showFrame(coveredLook);
}

void TargetShootingItemController::resetToShowReward(const Prize& prize) {
    resetToHitable();
    showFrame(prize.isBig ? bigRewardLook : rewardLook);
    // A prize without an item still shows its frame but gets no cell, so getRewardItem() then
    // gives null.
    if (!prize.item) return;
    auto& cell = RewardItemController::createRewardItem(*view->rewardNode, prize.item);
    const ItemType type = prize.item->itemType;
    // A wild card ends at 0.8 x 1.2 = 0.96, and kinds other than it and boxes at 0.8.
    const float factor = type == ItemType::Box        ? BoxManager::getBoxItemScale(prize.item->itemId)
                         : type == ItemType::WildCard ? 1.2f
                                                      : 1;
    cell.object().setScale(0.8f * factor);
    cell.rewardLabel->object().setSize({100, 50});
}

void TargetShootingItemController::resetToFallen() {
    // Clears `used` and enables the button, so both are set after it.
    resetToHitable();
    used = true;
    view->button->interactable = false;
    showFrame(fallenLook);
    object().moveToBack();
}

Flow<> TargetShootingItemController::shuffleItem(Prize prize) {
    flip(turnOverList, 0.0333);
    co_await seconds(0.25);
    resetToShowReward(prize);
}

Flow<> TargetShootingItemController::hitAnim(Prize prize) {
    co_await shuffleItem(prize);
    // Has to follow shuffleItem(), whose reset clears `used`, hides the hit mark and enables the
    // button.
    used = true;
    view->button->interactable = false;
    view->hitMark->setActive(true);
    co_await seconds(0.5);
}

Flow<> TargetShootingItemController::fallAnim() {
    view->rewardNode->destroyChildren();
    view->hitMark->setActive(false);
    flip(fallOverList, 0.05);
    co_await seconds(0.5);
    resetToFallen();
}

void TargetShootingItemController::showFrame(std::string_view name) {
    if (activity) view->icon->setSprite(activity->getSpriteByName(name));
}

void TargetShootingItemController::flip(std::span<const std::string_view> frames, double interval) {
    animSequence.kill();
    Sequence book(*this);
    // The calls hold each name as a view, so the frames must name strings that outlive the
    // sequence, as the static lists do.
    for (const std::string_view frame : frames) book.call([this, frame] { showFrame(frame); }).wait(interval);
    animSequence = book;
}
