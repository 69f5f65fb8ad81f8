#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/motion/flow.h"
#include "engine/world/timer.h"
#include "game/activities/activity_base.h"
#include "game/activities/activity_map.h"
#include "game/core/singleton.h"

class VoyageTreasureActivity;
struct Reward;
struct S2CJoinActivity;
struct S2CQueryActivityInfo;

// Owns the timed events: builds them at each login, joins them, opens those whose time comes, hands them what
// replies bring, and finds the one of a kind that counts.
class ActivityManager : public Singleton<ActivityManager> {
public:
    using Records = List<Shared<ActivityData>>;

    ActivityManager();
    void init(const Records& records, const Json& config, const Json& itemToActivityCfg, bool reconnect);
    static Shared<ActivityBase> createActivity(const Json& config);  // of its type's class; not into the map
    static void Release();

    // Finding events. Where several fit, the first of the map counts.
    ActivityMap& getActivityMap() { return activityMap; }
    ActivityBase* getActivity(int activityId) const { return activityMap.find(activityId); }
    Shared<ActivityData> getActivityData(int activityId) const;
    ActivityBase* getActivityByType(int activityType) const;  // an open one, the latest of an item before all
    template <class T>
    static T* getOpen(int activityType) {
        return dynamic_cast<T*>(Instance().getActivityByType(activityType));
    }
    template <class T>
    static std::vector<T*> getAll() {  // open or not
        std::vector<T*> all;
        for (const auto& [id, activity] : Instance().activityMap)
            if (auto* found = dynamic_cast<T*>(activity.get())) all.push_back(found);
        return all;
    }
    ActivityBase* getCurrentCollectActivity() const;  // of the open ones, the first to start
    ActivityBase* getCurrentTournamentActivity() const;
    ActivityBase* getFinalReawrdActivity() const;                    // a tournament whose last award waits
    std::vector<ActivityBase*> getValueChangedActivityList() const;  // these two by type, the newest first
    std::vector<ActivityBase*> getRewardActivityList() const;
    static bool isExclusiveActivity(int activityType);  // only one of that type shows its icon

    // Their pictures
    bool useActivityReel() const;
    Ref<Sprite> getActivitySymbolSprite(std::string_view symbol) const;
    Ref<Sprite> getRewardIcon(ItemType type, bool isBig, int itemId) const;  // of the event whose token it is

    // What replies bring
    void updateActivitys(const Records& records);
    void updateOneActivity(const Shared<ActivityData>& record, bool needUpdateActivity = true);
    void updateActivityConfig(const Json& config);          // entries by id: creates the events that are new
    void updateActivityConfigs(const List<Json>& configs);  // changed entries of events that there are
    void refreshActivityById(int activityId);               // asks for its record
    void refreshOffers();  // the same for those that may have ended with what they are for

    // Joining, and the events to come: activity_joining.cpp
    void joinActivity(const Items& activityItemList = nullptr);  // all that can be joined now
    void onContentArrived(int activityId);  // joins it, or shows it when the player has joined it elsewhere
    void requestFutureActivity();
    void updateFutureActivityConfig(const Json& config);

    // Items that grant an event: activity_items.cpp
    void itemJoinActivity(bool afterLogin);  // uses those that the player holds
    const Json& getItemToActivityConfig(int itemId) const;
    static std::string getItemToActivityBannerName(const Json& config);
    Ref<Sprite> getItemToActivitySprite(int itemId, std::string_view spriteKey) const;  // once downloaded
    Ref<Template> getItemToActivityAnimPrefab(int itemId) const;
    std::string getItemToActivityDes(int itemId) const;  // how long its event lasts
    bool hasVoyageTreasure(const Items& items) const;    // one of them grants a voyage
    Json itemToActivityAllCfg;

    // The voyage that is being played. It outlasts a relogin.
    VoyageTreasureActivity* getVoyageTreasureActivity();
    void resetNormalVoyage();    // forgets it, unless an item granted it
    void clearVoyageActivity();  // and removes its event

    // Given when an island is finished and its content must be there by then.
    const Shared<Reward>& getLevelUpDownloadReward() const { return levelUpReward; }
    void setLevelUpDownloadReward(Shared<Reward> reward) { levelUpReward = std::move(reward); }
    void clearLevelUpDownloadReward() { levelUpReward = nullptr; }

    bool showBattlePassProgressOnce = false;

private:
    void createOneActivity(const Json& entry);
    void removeActivity(int activityId);
    void storeEntry(const Json& entry);
    ActivityBase* getReelActivity() const;
    Flow<> queryAcitivityInfo(int activityId);
    void onQueryActivityInfo(const S2CQueryActivityInfo& reply);

    void _joinActivity(std::vector<int> activityIds, Items activityItemList);
    Flow<> join(std::vector<int> activityIds, Items activityItemList);
    void onJoinActivity(const S2CJoinActivity& reply);
    static void refreshReels(const ActivityBase& activity);
    Flow<> askForFutureActivities();
    void refreshActivityJoin();

    // Their end, whether they have an icon or not: activity_ending.cpp
    void noticeEnds();
    Flow<> end(int activityId, int activityType);
    static void sendActivityEnd(int activityId, int activityType);

    ActivityMap activityMap;
    Records activityDatas;
    Json activityConfig;        // by id
    Json futureActivityConfig;  // by id
    Timer futureTimer;
    Timer endTimer;
    std::map<int, int> openActivities;  // the type of each by its id, as of the last second
    std::vector<int> joiningActivityIds;
    Shared<ActivityBase> voyageActivity;
    Shared<Reward> levelUpReward;
};

// An event by its id, for screens and flows: it finds the new object after a relogin, and reads as empty once
// the event is gone.
template <class T = ActivityBase>
class ActivityRef {
public:
    ActivityRef() = default;
    ActivityRef(const T& activity) : id_(activity.getActivityId()), given_(true) {}

    int id() const { return id_; }
    T* get() const {
        return given_ ? dynamic_cast<T*>(ActivityManager::Instance().getActivity(id_)) : nullptr;
    }
    T* operator->() const { return get(); }
    explicit operator bool() const { return get() != nullptr; }

private:
    int id_ = 0;
    bool given_ = false;
};
