#include "game/store/ad_manager.h"

#include "engine/base/log.h"
#include "game/core/release_order.h"

static const ReleasedAtRestart adsAtRestart{ReleaseStep::Ads, AdManager::Release};

void AdManager::checkShowInterstitial(std::function<void()>, std::string_view placement) {
    logInfo("[AdManager] no interstitial for \"{}\": there is no ad slot", placement);
}
