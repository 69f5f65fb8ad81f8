/*
 * Offers an ad in place of paying for a repair. The callback gets one answer at most: 1 after a
 * rewarded video, 0 when the player pays or the popup cannot open.
 */
#include "game/store/ads/ad_fix_building_controller.h"

#include "game/store/ad_manager.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(AdFixBuildingController);

void AdFixBuildingController::createAndPopup(Callback callback) {
    if (!UIManager::Instance().Open<AdFixBuildingController>(callback)) callback(0);
}

void AdFixBuildingController::Open(Callback callback) {
    logicCanCloseFlag = false;
    UIPopupBase::Open();
    _callback = std::move(callback);
}

void AdFixBuildingController::onWatch() {
    const auto repair = [self = Ref(*this)](bool rewarded) {
        if (rewarded && self) self->answer(1);
    };
    if (_callback) AdManager::Instance().showRewardVideoOrTip(AdManager::FIX_BUILDING, repair, *watchButton);
}

void AdFixBuildingController::answer(int useAd) {
    // Emptied before the call, so a second tap or a late reward finds nothing left to answer.
    if (const Callback callback = std::exchange(_callback, {})) callback(useAd);
    Close();
}
