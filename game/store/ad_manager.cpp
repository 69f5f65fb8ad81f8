/*
 * Runs rewarded videos and interstitials on top of a helper that reports back through the "on"
 * methods. Slots come from the server by way of init, and until then neither kind can be shown. A
 * rewarded video passes the readiness check, and its closing counts the view and tells the caller
 * whether it earned the reward. An interstitial first passes a chain of refusals, and a refused
 * caller's callback runs at once so that the game goes on. Both kinds set the time of the last ad,
 * which keeps interstitials apart.
 */
#include "game/store/ad_manager.h"

#include "engine/base/log.h"
#include "game/analytics/adjust_manager.h"
#include "game/analytics/log_manager.h"
#include "game/app/game_manager.h"
#include "game/content/audio_manager.h"
#include "game/core/event_manager.h"
#include "game/core/release_order.h"
#include "game/core/server_clock.h"
#include "game/core/time_util.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/island/player_island_manager.h"
#include "game/net/messages/purchase.h"
#include "game/net/request.h"
#include "game/store/ads/mediation_ad_helper.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/tips.h"
#include "services/analytics.h"

namespace {

// Indexed by RewardAdType counted from SLOT_SCENE, so the order must match that enum, and the
// names must match those in the server's config.
constexpr std::string_view slotNames[] = {
    "slot_scene",  "island_scene", "merge_scene",          "daily_wheel",     "free_pet_food",
    "vot_revival", "fix_building", "give_back_raid_coins", "free_card_chest", "free_gem_shop_item"};
constexpr std::string_view watchVideoDayKey = "watchVideoDay";
constexpr std::string_view returnRaidCoinKey = "return_raid_coin";
// In milliseconds, like the timestamps it is compared with.
constexpr std::int64_t InterstitialInterval = 30'000;

// The time in an ad doesn't count as time away from the game.
void leaveForAd() { GameManager::Instance().updateHideTime(TimeUtil::getTimeStamp()); }

const ReleasedAtRestart adsAtRestart{ReleaseStep::Ads, AdManager::Release};

}  // namespace

AdManager::AdManager() : adHelper(std::make_unique<MediationAdHelper>()) {}
AdManager::~AdManager() = default;

void AdManager::init() {
    // One request at a time, and none after a success. A failed answer clears isAsking but leaves
    // isInit false, so a later call can try again.
    if (isInit || std::exchange(isAsking, true)) return;
    C2SGetAdConfigNew ask;
    ask.islandId = KProfileManager::Instance().IslandId();
    request<S2CGetAdConfigNew>(*this, ask,
                               [this](const Answer<S2CGetAdConfigNew>& answer) {
                                   isAsking = false;
                                   if (!answer.succeeded()) return;
                                   isInit = true;
                                   initConfig(answer->clientConfig);
                                   adHelper->init(*this);
                                   // Sent last, so that listeners find the slots filled and the
                                   // helper started.
                                   EventManager::Instance().TriggerEvent(EventKeys::LoadAdOver);
                               },
                               {.timeout = 60});
}

void AdManager::initConfig(const Json& config) {
    islandId = KProfileManager::Instance().IslandId();
    for (const Json& entry : as<List<Json>>(member(config, "configRewardAd"))) {
        const AdSlot slot(entry);
        // One cooldown serves all slots, and the last positive value wins: 0, 60, 0, 30 leaves 30.
        if (slot.getCDTime() > 0) equipCDTime = slot.getCDTime();
        rewardVideoDic.insert_or_assign(slot.getSlotName(), slot);
    }
    // Each entry replaces the one before, so the last in the list is the slot in use.
    for (const Json& entry : as<List<Json>>(member(config, "configInterAd")))
        commonInterAdSlot.emplace(entry);
}

// The views are those of one day, also in a game that is open at midnight.
void AdManager::forgetYesterday() {
    const std::int32_t today = TimeUtil::getDayByTs(ServerClock::now());
    // Without slots the day must not be stored: it would count as handled, and the old views would
    // remain once the config arrives.
    if (rewardVideoDic.empty() || LocalStorage::GetInt(watchVideoDayKey) == today) return;
    LocalStorage::SetInt(watchVideoDayKey, today);
    for (auto& [name, slot] : rewardVideoDic) slot.clearWatchCount();
}

void AdManager::OnApplicationPause(bool pause) { adHelper->OnApplicationPause(pause); }

// Null when the config has no such slot. Every lookup passes through the change of day first, so
// the counts a caller reads are today's.
AdSlot* AdManager::getRewardAdSlot(RewardAdType type) {
    forgetYesterday();
    const auto found = rewardVideoDic.find(slotNames[type - SLOT_SCENE]);
    return found == rewardVideoDic.end() ? nullptr : &found->second;
}

bool AdManager::isRVReady(RewardAdType type) {
    const AdSlot* slot = getRewardAdSlot(type);
    return slot && !slot->isReachLimit() && adHelper->isRewardVideoReady(slot->getPlacementId());
}

bool AdManager::showRewardVideo(RewardAdType type, CloseCallback callback, std::string from) {
    if (!isRVReady(type)) return false;
    // Not null here, since isRVReady is true only when it has found the slot.
    const AdSlot& slot = *getRewardAdSlot(type);
    // Set before the helper is called, so that a report arriving during that call already finds
    // this ad's callback.
    _closeCallback = std::move(callback);
    adFrom = std::move(from);
    adHelper->showRewardVideo(slot.getPlacementId(), slot.getSlotName());
    leaveForAd();
    return true;
}

bool AdManager::showRewardVideoOrTip(RewardAdType type, CloseCallback callback, const Object& button) {
    // On refusal the callback is dropped without being called; the caller learns of it from the
    // false returned here.
    if (showRewardVideo(type, std::move(callback))) return true;
    TextTipsController::showBlackTips(LocaleManager::L(EnumTextKey::ad_initializing),
                                      {0, button.worldPosition().y, 0});
    return false;
}

void AdManager::onRewardVideoShowSuccess(const std::string& placement, const std::string& slotName) {
    AudioManager::Instance().pauseMusic();
    AdjustManager::Instance().logAdStart();
    LogManager::Instance().logAdStart(adFrom, "", "", placement, slotName);
}

void AdManager::onRewardVideoShowFail(const std::string& placement, const std::string& slotName,
                                      const std::string& error) {
    AudioManager::Instance().resumeMusic();
    adFrom.clear();
    LogManager::Instance().logAdClose("", "null", "null", placement, 0, slotName, error);
    // A copy is called, so a callback that starts another video can replace the member while it is
    // still running.
    if (const CloseCallback callback = _closeCallback) callback(false);
}

void AdManager::onRewardVideoClose(const std::string& placement, const std::string& slotName,
                                   RewardStatus status) {
    AudioManager::Instance().resumeMusic();
    adFrom.clear();
    AdjustManager::Instance().logAdCompleted();
    LogManager::Instance().logAdClose("", "", "", placement, status, slotName, "null");
    // Rewarded videos count too, so an interstitial can't follow one within the interval.
    lastShowInterstitialTime = TimeUtil::getTimeStamp();

    // Done before counting: a video that ends after midnight adds to the new day's views instead
    // of being wiped with the old ones.
    forgetYesterday();
    const auto found = rewardVideoDic.find(slotName);
    // A completed view of a slot that the config doesn't know earns nothing.
    const bool rewarded = status == Rewarded && found != rewardVideoDic.end();
    if (rewarded) {
        found->second.addWatchCount();
        EventManager::Instance().TriggerEvent(EventKeys::LoadAdOver);
    }
    if (const CloseCallback callback = _closeCallback) callback(rewarded);
    // The order matters: only a rewarded view guarantees that found points to a slot.
    if (!rewarded || !found->second.isReachLimit()) return;
    adParam reached;
    reached.adType = found->second.getConfigId();
    EventManager::Instance().TriggerEvent(EventKeys::AdReachLimit, reached);
}

void AdManager::logAdButtonShow(RewardAdType type) {
    if (const AdSlot* slot = getRewardAdSlot(type))
        adButtonShowDic[slot->getSlotName()] = slot->getWatchCount();
}

// A true answer uses up the day's offer, because it stores the day that adPopToday looks at. Ask
// only when the offer will really be shown.
bool AdManager::canFixBuildingByAd(BuildingType buildingType) {
    const AdSlot* slot = getRewardAdSlot(FIX_BUILDING);
    const PlayerIslandManager* island = GameManager::Instance().playerIslandManager.get();
    // isRVReady stands first because it is false for a null slot, which protects the uses of slot
    // after it.
    if (!isRVReady(FIX_BUILDING) || !slot->reachIsland() || slot->adPopToday() || !island ||
        island->getFixLeastBuildingType() != buildingType)
        return false;
    slot->savePopDay();
    return true;
}

bool AdManager::canReturnRaidCoinsByAd(std::int64_t raidTime) {
    // The stored time is in seconds and raidTime in milliseconds. With 5000 stored, a raid at
    // 5000999 comes to 5000 and is refused, while one at 5001000 qualifies; so a return also
    // closes the offer for all earlier raids.
    return isRVReady(GIVE_BACK_RAID_COINS) && getRewardAdSlot(GIVE_BACK_RAID_COINS)->reachIsland() &&
           LocalStorage::GetInt(returnRaidCoinKey) < raidTime / 1000;
}

void AdManager::cacheReturnRaidCoinTime(int seconds) { LocalStorage::SetInt(returnRaidCoinKey, seconds); }

// No value means that the ad may be shown; a value is the reason against it. The slot is tested
// first because a later test dereferences it.
std::optional<std::string_view> AdManager::interstitialRefusal() const {
    if (!commonInterAdSlot) return "ad slot is null";
    // A single purchase ends interstitials for this player.
    if (KProfileManager::Instance().IapCount() >= 1) return "iap > 0";
    if (!commonInterAdSlot->reachIsland()) return "";
    if (_intersForbidFlag) return "inter forbid";
    // A callback still waiting counts as an ad on screen, so a second request can't overwrite it.
    if (_adShowing || _intersCallback) return "ad is showing";
    // After an ad that ended at 100000, a request at 129999 is refused and one at 130000 passes.
    if (TimeUtil::getTimeStamp() - lastShowInterstitialTime < InterstitialInterval)
        return "ad played within 30s";
    return {};
}

void AdManager::checkShowInterstitial(std::function<void()> callback, std::string_view placement) {
    const auto refusal = interstitialRefusal();
    if (!refusal)
        return showInterstitial(std::move(callback), commonInterAdSlot->getPlacementId(), placement);
    if (!refusal->empty()) logInfo("[Inter Ad] {}", *refusal);
    if (callback) callback();
}

// The flag covers interstitials from request to hiding; the helper is asked for whatever else is
// playing.
bool AdManager::isShowingAd() const { return _adShowing || adHelper->isPlaying(); }

bool AdManager::isInterstitialReady() const { return isInit && adHelper->isInterstitialReady(); }

void AdManager::showInterstitial(std::function<void()> callback, const std::string& placementId,
                                 std::string_view placement) {
    logInfo("[Inter Ad] showInterstitial ---- ");
    if (!isInterstitialReady()) {
        if (isInit) logInfo("[Inter Ad] inter ad is not ready");
        // An ad that isn't ready must not stop the game, so the caller's next step runs straight
        // away.
        if (callback) callback();
        return;
    }
    // Both are set before the helper is called, so that onIntersHidden finds them however soon it
    // comes.
    _intersCallback = std::move(callback);
    _adShowing = true;
    adHelper->showInterstitial(placementId);
    LogManager::Instance().logIntersAd(placement);
    leaveForAd();
}

void AdManager::onIntersHidden() {
    _adShowing = false;
    lastShowInterstitialTime = TimeUtil::getTimeStamp();
    // Emptied before the call, as a callback left behind would count as a showing ad and block
    // every later interstitial.
    if (const auto callback = std::exchange(_intersCallback, {})) callback();
}

void AdManager::ImpressionSuccessEvent(const AdMediation::Impression& impression) {
    // An impression without a revenue is still logged, with 0.
    const double revenue = impression.revenue.value_or(0);
    Analytics::logEvent("ad_impression", {{"ad_platform", AdMediation::platformName},
                                          {"ad_source", impression.adNetwork},
                                          {"ad_unit_name", impression.instanceName},
                                          {"ad_format", impression.adUnit},
                                          {"currency", "USD"},
                                          {"value", revenue}});
    logInfo("[AdManager] impression of {}: {}", impression.adNetwork, revenue);
}

void AdManager::debugClearAdWatchCount() {
    for (auto& [name, slot] : rewardVideoDic) slot.debugClearAdWatchCount();
    // With 0 stored, any raid from the first full second on passes the time test in
    // canReturnRaidCoinsByAd again.
    cacheReturnRaidCoinTime(0);
    for (int chest = 1; chest <= 3; ++chest) LocalStorage::DeleteKey(fmt::format("AD_chest{}", chest));
}
