#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "game/core/singleton.h"
#include "game/store/ads/ad_slot.h"

class AdHelper;
enum class BuildingType : std::int32_t;
namespace AdMediation {
struct Impression;
}

// The one way to show an ad. A screen asks whether a video of its kind is ready, shows it, and claims the reward
// from the server itself.
class AdManager : public Singleton<AdManager> {
public:
    // The server numbers its slots alike.
    enum RewardAdType {
        SLOT_SCENE = 1,
        ISLAND_SCENE,
        MERGE_SCENE,
        DAILY_WHEEL,
        FREE_PET_FOOD,
        VOT_REVIVAL,
        FIX_BUILDING,
        GIVE_BACK_RAID_COINS,
        FREE_CARD_CHEST,
        FREE_GEM_SHOP_ITEM,
    };
    using CloseCallback = std::function<void(bool rewarded)>;

    AdManager();
    ~AdManager() override;
    void init();  // asks the server which ads there are, once
    void OnApplicationPause(bool pause);
    int islandId = 0;  // the player's when the slots came; claims send it

    // Rewarded videos
    AdSlot* getRewardAdSlot(RewardAdType type);  // none until the slots have come
    bool isRVReady(RewardAdType type);
    // False, and no call back, when nothing is shown. The callback outlives its screen: it holds a `Ref`. A reward
    // that comes after the close calls it a second time, with true.
    bool showRewardVideo(RewardAdType type, CloseCallback callback, std::string from = "");
    bool showRewardVideoOrTip(RewardAdType type, CloseCallback callback, const Object& button);
    int getEquipCDTime() const { return equipCDTime; }  // seconds that a video takes off a merge
    void logAdButtonShow(RewardAdType type);

    bool canFixBuildingByAd(BuildingType buildingType);  // true once a day: asking uses the offer up
    bool canReturnRaidCoinsByAd(std::int64_t raidTime);
    void cacheReturnRaidCoinTime(int seconds);

    // Ads that come unasked, between two moments of the game. The callback runs once, at once when none shows.
    void checkShowInterstitial(std::function<void()> callback, std::string_view placement);
    void showInterstitial(std::function<void()> callback, const std::string& placementId,
                          std::string_view placement);
    bool isInterstitialReady() const;
    bool isShowingAd() const;  // of either kind
    void setInterForbid(bool forbid) { _intersForbidFlag = forbid; }
    bool getInterForbid() const { return _intersForbidFlag; }

    // The player's group in the test of ads
    void setGroup(std::string_view group) { _group = group; }
    const std::string& getGroup() const { return _group; }
    bool isGroup(std::string_view group) const { return _group == group; }

    void debugClearAdWatchCount();

    // What the backend reports
    enum RewardStatus { Rewarded = 1, NotRewarded };
    void onRewardVideoShowSuccess(const std::string& placement, const std::string& slotName);
    void onRewardVideoShowFail(const std::string& placement, const std::string& slotName,
                               const std::string& error);
    void onRewardVideoClose(const std::string& placement, const std::string& slotName, RewardStatus status);
    void onInterstitialShowSuccess() { _adShowing = true; }
    void onIntersShowFailed() { onIntersHidden(); }
    void onIntersHidden();
    void ImpressionSuccessEvent(const AdMediation::Impression& impression);

private:
    void initConfig(const Json& config);
    void forgetYesterday();
    std::optional<std::string_view> interstitialRefusal() const;

    std::unique_ptr<AdHelper> adHelper;
    bool isInit = false;
    bool isAsking = false;
    std::map<std::string, AdSlot, std::less<>> rewardVideoDic;  // by name
    std::optional<AdSlot> commonInterAdSlot;
    int equipCDTime = 0;
    std::map<std::string, int> adButtonShowDic;
    std::string _group = "a";

    CloseCallback _closeCallback;
    std::string adFrom;

    std::function<void()> _intersCallback;
    bool _intersForbidFlag = false;
    bool _adShowing = false;
    std::int64_t lastShowInterstitialTime = 0;  // when the last ad of any kind ended
};
