/*
 * Shows won items in a grid and hands the player's tap to the claim of the derived popup.
 */
#include "game/rewards/popups/reward_grid_popup.h"

#include <utility>

#include "engine/world/timer.h"
#include "game/rewards/cells/reward_grid.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_util.h"

REGISTER_COMPONENT(SubRewardController);

void RewardGridPopup::Open(const Items& items, std::function<void()> callback, std::string reason) {
    popupAnimFlag = false;
    ClaimPopup::Open(std::move(reason));
    // An empty std::function throws when it is called, so it is not registered.
    if (callback) onClosed.listen(nobody, std::move(callback));
    UIUtil::popupAnim(*tipsLabel);
    RewardGrid::show(*rewardNode, items, pace);
    after(*this, 1, [this] { clickFlag = true; });
}

void RewardGridPopup::onClickCollect() {
    if (clickFlag) collect();
}

void SubRewardController::createAndPopup(const Items& items, std::function<void()> callback) {
    // If the popup can't be opened the callback runs at once, so whoever waits for it still goes
    // on.
    if (!UIManager::Instance().Open<SubRewardController>(items, callback) && callback) callback();
}
