#include "game/rewards/popups/reward_grid_popup.h"

#include <algorithm>
#include <utility>

#include "engine/world/timer.h"
#include "game/rewards/cells/reward_grid.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_util.h"

REGISTER_COMPONENT(SubRewardController);

static float scaleToFillTheBoard(std::ptrdiff_t count) {
    if (count <= 2) return count == 2 ? 1.4f : 1.9f;
    return std::min(1.0f, 3.0f / static_cast<float>((count + 3) / 4));  // it holds three rows of four
}

void RewardGridPopup::Open(const Items& items, std::function<void()> callback, std::string reason) {
    popupAnimFlag = false;
    ClaimPopup::Open(std::move(reason));
    if (callback) onClosed.listen(nobody, std::move(callback));
    UIUtil::popupAnim(*tipsLabel);
    const float scale = scaleToFillTheBoard(std::ssize(RewardGrid::show(*rewardNode, items, pace)));
    rewardNode->setScale(scale);
    rewardNode->setPosition(rewardNode->position() + Vec3(0, RewardGrid::middleY * (1 - scale), 0));
    after(*this, 1, [this] { clickFlag = true; });
}

void RewardGridPopup::onClickCollect() {
    if (clickFlag) collect();
}

void SubRewardController::createAndPopup(const Items& items, std::function<void()> callback) {
    if (!UIManager::Instance().Open<SubRewardController>(items, callback) && callback) callback();
}
