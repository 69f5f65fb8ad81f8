/*
 * Merges what was paid and shows it in a popup, which holds it until the player collects or the
 * popup goes. If no popup opens, the items fly straight to the counters and the callback waits for
 * their landing, so the payment arrives either way.
 */
#include "game/rewards/popups/voyage_multi_reward_controller.h"

#include <utility>

#include "game/core/game_util.h"
#include "game/hud/effects/effect_manager.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(VoyageMultiRewardController);

void VoyageMultiRewardController::createAndPopup(const Items& items, const CardPackRewards& cardPackRewards,
                                                 std::function<void()> callback, std::string reason) {
    Items copies = Item::copyItems(items);  // merging adds into the items that it is given
    std::erase(copies, nullptr);
    const Items merged = GameUtil::mergeItems({}, copies);
    // The callback and the reason are not moved, since the flight below needs them if this fails.
    if (UIManager::Instance().Open<VoyageMultiRewardController>(merged, cardPackRewards, callback, reason))
        return;

    const Finish landed =
        EffectManager::Instance().showRewardAnim(merged, reason, {.cardPackRewards = cardPackRewards});
    if (callback) landed.then(nobody, callback);
}

void VoyageMultiRewardController::Open(const Items& items, const CardPackRewards& cardPackRewards,
                                       std::function<void()> callback, std::string reason) {
    RewardGridPopup::Open(items, std::move(callback), std::move(reason));
    holdPaid({.items = items, .cardPackRewards = cardPackRewards});
}
