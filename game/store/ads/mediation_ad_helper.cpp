/*
 * Turns the notices of the mediation service into calls on the `AdManager`. `showRewardVideo`
 * notes which video plays, and `onNotice` uses that to name it in its reports, as the notices are
 * handled without a placement. Two flags, `playing` and `rewarded`, let the reward and the close
 * come in either order. Interstitials need no such state; the next one is loaded as soon as the
 * last is done with.
 */
#include "game/store/ads/mediation_ad_helper.h"

#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "game/core/device_helper.h"
#include "game/data/profile_manager.h"
#include "game/store/ad_manager.h"

void MediationAdHelper::init(AdManager& manager) {
    // Both listeners are in place before the service starts, so that its first notices are heard.
    AdMediation::onNotice.listen(manager, [this, &manager](AdMediation::Notice notice, std::string error) {
        onNotice(manager, notice, error);
    });
    AdMediation::onImpression.listen(manager, [&manager](const AdMediation::Impression& impression) {
        manager.ImpressionSuccessEvent(impression);
    });
    const bool android = DeviceHelper::Instance().getPlatformType() == PlatformType::Android;
    AdMediation::init({.appKey = Options::text(android ? "ads.appKey.android" : "ads.appKey.ios"),
                       .userId = KProfileManager::Instance().UserId(),
                       .consent = true,
                       .childDirected = false,
                       .clientSideCallbacks = true});
}

// The placement is not looked at: the service is asked for a video in general, and none is ready
// while one plays.
bool MediationAdHelper::isRewardVideoReady(const std::string&) const {
    return !playing && AdMediation::isRewardedVideoAvailable();
}

void MediationAdHelper::showRewardVideo(const std::string& placement, const std::string& slotName) {
    // Set before the service is called, so a notice that comes during the call finds the state of
    // this video and not of the last.
    playingPlacement = placement;
    placementDesc = slotName;
    playing = true;
    rewarded = false;
    AdMediation::showRewardedVideo(placement);
}

void MediationAdHelper::onNotice(AdManager& manager, AdMediation::Notice notice, const std::string& error) {
    using enum AdMediation::Notice;
    logInfo("[MediationAdHelper] notice {} {}", static_cast<int>(notice), error);
    switch (notice) {
        case RewardedOpened:
        // Opened and started both lead here, so the manager can hear of one video's success twice.
        case RewardedStarted: return manager.onRewardVideoShowSuccess(playingPlacement, placementDesc);
        case Rewarded:
            // Before the close a reward is only noted, and the close reports it. After the close
            // it makes a report of its own, so that video gives NotRewarded and then Rewarded. A
            // repeated reward is dropped.
            if (!std::exchange(rewarded, true) && !playing)
                manager.onRewardVideoClose(playingPlacement, placementDesc, AdManager::Rewarded);
            return;
        case RewardedClosed:
            // A second close, or one after a failed show, finds `playing` false and reports
            // nothing.
            if (std::exchange(playing, false))
                manager.onRewardVideoClose(playingPlacement, placementDesc,
                                           rewarded ? AdManager::Rewarded : AdManager::NotRewarded);
            return;
        case RewardedShowFailed:
            // Left true, this would keep `isRewardVideoReady` false until the next close.
            playing = false;
            return manager.onRewardVideoShowFail(playingPlacement, placementDesc, error);

        // The first interstitial can be loaded only once the service is up.
        case InitializationCompleted: return AdMediation::loadInterstitial();
        case InterstitialOpened: return manager.onInterstitialShowSuccess();
        case InterstitialShowFailed: AdMediation::loadInterstitial(); return manager.onIntersShowFailed();
        case InterstitialClosed: AdMediation::loadInterstitial(); return manager.onIntersHidden();

        case RewardedEnded:
        case InterstitialReady:
        case InterstitialLoadFailed: return;
    }
}
