#include "game/store/ad_manager.h"

#include "engine/base/log.h"
#include "game/core/not_built.h"
#include "game/core/release_order.h"

static const ReleasedAtRestart adsAtRestart{ReleaseStep::Ads, AdManager::Release};

void AdManager::init() { notBuilt(Feature::Ads); }
void AdManager::OnApplicationPause(bool) { notBuilt(Feature::Ads); }

void AdManager::checkShowInterstitial(std::function<void()> callback, std::string_view placement) {
    notBuilt(Feature::Ads);
    logInfo("[AdManager] no interstitial for \"{}\": there is no ad slot", placement);
    if (callback) callback();
}

bool AdManager::canFixBuildingByAd(BuildingType) {
    notBuilt(Feature::Ads);
    return false;
}
