#include "game/rewards/popups/reward_grid_popup.h"

#include <algorithm>
#include <utility>

#include "engine/world/timer.h"
#include "game/rewards/cells/reward_grid.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_util.h"

REGISTER_COMPONENT(SubRewardController);

void RewardGridPopup::Open(const Items& items, std::function<void()> callback) {
    logicCanCloseFlag = popupAnimFlag = false;
    UIPopupBase::Open();
    closeCallback = std::move(callback);
    UIUtil::popupAnim(*tipsLabel);
    const int rowsOfFour = (static_cast<int>(RewardGrid::show(*rewardNode, items, pace).size()) + 3) / 4;
    if (rowsOfFour > 3) rewardNode->setScale(3.0f / static_cast<float>(rowsOfFour));  // what the board holds
    after(*this, 1, [this] { allowCollect(); });
}

void RewardGridPopup::onClickCollect() {
    if (std::exchange(clickFlag, false)) collect();
}

void RewardGridPopup::DestroySelf() {
    UIPopupBase::DestroySelf();
    if (const auto callback = std::exchange(closeCallback, {})) callback();
}

void SubRewardController::createAndPopup(const Items& items, std::function<void()> callback) {
    if (!UIManager::Instance().Open<SubRewardController>(items, callback) && callback) callback();
}
