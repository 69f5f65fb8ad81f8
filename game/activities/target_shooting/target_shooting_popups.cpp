/*
 * Runs two popups of the target shooting: one that can be closed at once, and one whose rules pop
 * in singly and which listens for the closing tap only after the last.
 */
#include "game/activities/target_shooting/target_shooting_popups.h"

#include "engine/motion/flow.h"
#include "game/ui/ui_util.h"

REGISTER_COMPONENT(TargetShootingTipPopHelper);
REGISTER_COMPONENT(TargetShootingInfoPopHelper);

void TargetShootingTipPopController::Open() {
    UIPopupBase::Open();
    object().getOrAdd<TargetShootingTipPopHelper>().closeEvent.listen(*this, [this] { Close(); });
}

void TargetShootingInfoPopController::Open() {
    backAlpha = 215;
    UIPopupBase::Open();
    run(*this, showTips());
}

Flow<> TargetShootingInfoPopController::showTips() {
    // The pauses index tipNodeList, so the view needs at least four nodes; they show 0.2, 0.7, 1.2
    // and 2.2 seconds in.
    constexpr double pauses[] = {0.2, 0.5, 0.5, 1};
    auto& view = object().getOrAdd<TargetShootingInfoPopHelper>();
    for (const Ref<Object>& tip : view.tipNodeList) tip->setActive(false);
    for (std::size_t i = 0; i < std::size(pauses); ++i) {
        co_await seconds(pauses[i]);
        view.tipNodeList[i].setActive(true);
        UIUtil::popupAnim(view.tipNodeList[i]);
    }
    view.closeEvent.listen(*this, [this] { Close(); });
}
