#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/signal.h"

// The outside service that loads and shows the ads of many networks. Here each ad is a short film of our own,
// unless the option "ads.answer" says how it ends: ask, watch, skip, fail, lateReward or none.
namespace AdMediation {

inline constexpr std::string_view platformName = "local";

enum class Notice {
    InitializationCompleted,
    RewardedOpened,
    RewardedStarted,
    RewardedEnded,
    Rewarded,  // before or after the close
    RewardedClosed,
    RewardedShowFailed,
    InterstitialReady,
    InterstitialLoadFailed,
    InterstitialOpened,
    InterstitialShowFailed,
    InterstitialClosed,
};

struct Impression {
    std::string adNetwork, instanceName, adUnit;
    std::optional<double> revenue;
};

// Never within a call to the service.
extern Signal<Notice, std::string /*error*/> onNotice;
extern Signal<Impression> onImpression;

struct Setup {
    std::string appKey, userId;
    bool consent = false, childDirected = false, clientSideCallbacks = false;
};
void init(const Setup& setup);  // for rewarded videos and interstitials
void onApplicationPause(bool paused);

bool isRewardedVideoAvailable();
void showRewardedVideo(std::string_view placement);

void loadInterstitial();
bool isInterstitialReady();
void showInterstitial(std::string_view placement);

}  // namespace AdMediation
