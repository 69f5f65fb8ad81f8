#include "game/store/ads/ad_fix_building_controller.h"

#include "game/core/not_built.h"

void AdFixBuildingController::createAndPopup(std::function<void(int)> callback) {
    notBuilt(Feature::Ads);
    callback(0);
}
