/*
 * Lays a loading ring over a parent object. Starting shows it and draws it at once, before the
 * first tick; pausing hides it with its progress kept; stopping destroys it, so its reference must
 * not be used afterwards.
 */
#include "game/rewards/cells/reward_loading_controller.h"

#include "game/content/res_manager.h"
#include "game/rewards/cells/place_view.h"

REGISTER_COMPONENT(RewardLoadingController);

RewardLoadingController& RewardLoadingController::createRewardLoading(Object& parent) {
    return placeView<RewardLoadingController>(ResManager::Instance().RewardLoadingPrefab(), parent);
}

void RewardLoadingController::startLoading() {
    object().setActive(true);
    update(0);
}

void RewardLoadingController::stopLoading() {
    pauseLoading();
    object().destroy();
}

void RewardLoadingController::update(float seconds) {
    _currProgress.advance(seconds);
    progress->setFill(_currProgress.shown());
    progressLabel->setText(_currProgress.text());
}
