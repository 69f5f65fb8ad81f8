#include "game/rewards/popups/voyage_multi_reward_controller.h"

#include <utility>

#include "game/core/game_util.h"
#include "game/core/release_order.h"
#include "game/hud/effects/effect_manager.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(VoyageMultiRewardController);

static Finish payOut(const Items& items, const List<Shared<Reward>>& cardPackRewards,
                     std::string_view reason) {
    RewardOptions options;
    options.cardPackRewards = cardPackRewards;
    return EffectManager::Instance().showRewardAnim(items, reason, options);
}

void VoyageMultiRewardController::createAndPopup(const Items& items, const CardPackRewards& cardPackRewards,
                                                 std::function<void()> callback, std::string reason) {
    Items copies = Item::copyItems(items);  // merging adds into the items that it is given
    std::erase(copies, nullptr);
    const Items merged = GameUtil::mergeItems({}, copies);
    if (UIManager::Instance().Open<VoyageMultiRewardController>(merged, cardPackRewards, callback, reason))
        return;

    const Finish landed = payOut(merged, cardPackRewards, reason);
    if (callback) landed.then(nobody, callback);
}

void VoyageMultiRewardController::Open(const Items& items, const CardPackRewards& packs,
                                       std::function<void()> callback, std::string ownReason) {
    RewardGridPopup::Open(items, std::move(callback));
    itemList = items;
    cardPackRewards = packs;
    reason = std::move(ownReason);
}

void VoyageMultiRewardController::collect() {
    paid = true;
    FakeHide();
    payOut(itemList, cardPackRewards, reason).then(*this, [this] { Close(); });
}

// The server has booked these items: they arrive even when the popup is closed over the player's head.
void VoyageMultiRewardController::DestroySelf() {
    if (!std::exchange(paid, true) && !ReleasedAtRestart::isReleasing())
        payOut(itemList, cardPackRewards, reason);
    RewardGridPopup::DestroySelf();
}
