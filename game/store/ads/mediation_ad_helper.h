#pragma once

#include <string>

#include "services/ad_mediation.h"

class AdManager;

// A backend that shows ads, and reports to the manager for as long as that lives.
class AdHelper {
public:
    virtual ~AdHelper() = default;

    virtual void init(AdManager& manager) = 0;
    virtual void OnApplicationPause(bool paused) = 0;
    virtual bool isRewardVideoReady(const std::string& placement) const = 0;
    virtual void showRewardVideo(const std::string& placement, const std::string& slotName) = 0;
    virtual bool isInterstitialReady() const = 0;
    virtual void showInterstitial(const std::string& placement) = 0;
    virtual bool isPlaying() const = 0;  // a video
};

// The backend on the mediation service. Of a video's two notices, rewarded and closed, it makes one report.
class MediationAdHelper : public AdHelper {
public:
    void init(AdManager& manager) override;
    void OnApplicationPause(bool paused) override { AdMediation::onApplicationPause(paused); }
    bool isRewardVideoReady(const std::string&) const override;
    void showRewardVideo(const std::string& placement, const std::string& slotName) override;
    bool isInterstitialReady() const override { return AdMediation::isInterstitialReady(); }
    void showInterstitial(const std::string& placement) override { AdMediation::showInterstitial(placement); }
    bool isPlaying() const override { return playing; }

private:
    void onNotice(AdManager& manager, AdMediation::Notice notice, const std::string& error);

    // Of the video that was shown last
    std::string playingPlacement, placementDesc;
    bool playing = false;
    bool rewarded = true;  // no reward counts before the first show
};
