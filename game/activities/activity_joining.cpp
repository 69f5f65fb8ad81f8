/*
 * Gets events joined on the server and starts announced ones when their time comes. joinActivity
 * gathers the events that are ready, join sends them and repeats until there is an answer, and
 * onJoinActivity stores the reply before anything is announced. Future events wait in
 * futureActivityConfig until a timer finds them due, creates them and calls joinActivity.
 * joiningActivityIds marks the request under way so that the same one isn't sent twice.
 */
#include "engine/base/random.h"
#include "game/activities/activity_manager.h"
#include "game/app/game_manager.h"
#include "game/core/event_manager.h"
#include "game/core/server_clock.h"
#include "game/data/profile_manager.h"
#include "game/data/records/activity_type.h"
#include "game/net/messages/activity.h"
#include "game/net/request.h"
#include "game/slot/slot_manager.h"
#include "game/store/store_manager.h"

static void announceJoined(const ActivityList& records) {
    joinActivityParam joined;
    bool collects = false;
    // One announcement is made per type, so if several records have it, the last one's id is used.
    // An id that isn't above 0 means no such event was joined.
    ActivityIdParam mania, coinBoom;
    for (const Shared<ActivityData>& record : records) {
        joined.activityIdList.push_back(record->activityId);
        collects |= ActivityType::isCollectActivity(record->activityType);
        if (record->activityType == ActivityType::ISLAND_MANIA) mania.activityId = record->activityId;
        if (record->activityType == ActivityType::COIN_BOOM) coinBoom.activityId = record->activityId;
    }
    mania.activityType = ActivityType::ISLAND_MANIA;
    coinBoom.activityType = ActivityType::COIN_BOOM;

    EventManager& events = EventManager::Instance();
    events.TriggerEvent(EventKeys::JoinActivity, joined);
    // However many collecting events have joined, one refresh goes out.
    if (collects) {
        refrshActivityParam refresh;
        refresh.fromLogin = true;
        events.TriggerEvent(EventKeys::CollectActivityRefresh, refresh);
    }
    for (const ActivityIdParam& started : {mania, coinBoom})
        if (started.activityId > 0) events.TriggerEvent(EventKeys::ActivityStart, started);
}

// An event is ready when its island is reached, the app version fits and its resources are there.
// With none ready nothing is sent, not even the items.
void ActivityManager::joinActivity(const Items& activityItemList) {
    std::vector<int> ids;
    for (const auto& [id, activity] : activityMap)
        if (activity->reachIsland() && activity->isMeetVersion() && !activity->isJoinActivity() &&
            activity->isResExist())
            ids.push_back(id);
    if (!ids.empty()) _joinActivity(ids, activityItemList);
}

void ActivityManager::_joinActivity(std::vector<int> activityIds, Items activityItemList) {
    // The same ids again while a request is under way are dropped. A different list, say 4 and 9
    // after 4 alone, goes out as a request of its own and takes over the marker.
    if (activityIds == joiningActivityIds) return;
    joiningActivityIds = activityIds;
    run(*this, join(std::move(activityIds), std::move(activityItemList)));
}

Flow<> ActivityManager::join(std::vector<int> activityIds, Items activityItemList) {
    C2SJoinActivity join;
    join.activityIds = activityIds;
    join.activityItemList = activityItemList;
    const auto answer = co_await request<S2CJoinActivity>(join);
    // The marker stays set during these five seconds, so a call with the same ids doesn't cut in.
    // It must be cleared before the retry, which _joinActivity would otherwise drop as a
    // duplicate. A refusal isn't repeated here, but clearing the marker lets a later joinActivity
    // ask again.
    if (!answer) co_await seconds(5);
    joiningActivityIds.clear();
    if (!answer) _joinActivity(activityIds, activityItemList);
    else if (answer.succeeded()) onJoinActivity(*answer.reply);
}

void ActivityManager::onJoinActivity(const S2CJoinActivity& reply) {
    // Configs come before records, so each event is set up from its new entry before it gets its
    // record. An entry without a matching event is stored but creates none.
    for (const Json& entry : reply.activityConfig) {
        storeEntry(entry);
        if (ActivityBase* activity = getActivity(as<int>(member(entry, "activityId"))))
            activity->onInit(entry);
    }
    for (const Shared<ActivityData>& record : reply.activityData) {
        // False, because the event gets the record through setActivityData and onJoinActivity
        // below instead of as an ordinary update.
        updateOneActivity(record, false);
        ActivityBase* activity = getActivity(record->activityId);
        if (!activity) continue;
        activity->setActivityData(record);
        activity->onJoinActivity();
        refreshReels(*activity);
    }
    // Comes last, so listeners that look up one of these events find its new record.
    announceJoined(reply.activityData);
}

void ActivityManager::refreshReels(const ActivityBase& activity) {
    const Ref<SlotManager>& slot = GameManager::Instance().slotManager;
    if (activity.useActivityReel() && slot && slot->spinController)
        slot->spinController->resetActivitySymbolObjPool();
}

// An event can't join without its resources, so their arrival is a reason to try again. One that
// has already joined gets its reel symbols rebuilt and is announced once more.
void ActivityManager::onContentArrived(int activityId) {
    const ActivityBase* activity = getActivity(activityId);
    if (!activity || !activity->isJoinActivity()) return joinActivity();
    refreshReels(*activity);
    announceJoined({activity->getActivityData()});
}

// The events to come

void ActivityManager::requestFutureActivity() { run(*this, askForFutureActivities()); }

Flow<> ActivityManager::askForFutureActivities() {
    const RequestOptions patient{.timeout = 30};
    C2SGetFutureOpenActivity ask;
    // The island is read anew in each round, so a retry asks for the current one, and an island of
    // 0 or less ends the loop. A refusal ends it too; just a missing answer leads to another try
    // after a second.
    while ((ask.islandId = KProfileManager::Instance().IslandId()) > 0) {
        const auto answer = co_await request<S2CGetFutureOpenActivity>(ask, patient);
        if (answer.succeeded()) {
            updateFutureActivityConfig(answer->futureActivityConfig);
            StoreManager::Instance().updateActivityProducts(answer->superSaleStore, answer->multiTiersStore);
        }
        if (answer) break;
        co_await seconds(1);
    }
}

void ActivityManager::updateFutureActivityConfig(const Json& config) {
    for (const Json& entry : config) {
        futureActivityConfig[std::to_string(as<int>(member(entry, "activityId")))] = entry;
        // The timer is started with the first entry and not again while it runs. An entry for an
        // id already waiting replaces the old one.
        if (futureTimer.done()) futureTimer = every(*this, 5, [this] { refreshActivityJoin(); });
    }
}

void ActivityManager::refreshActivityJoin() {
    if (futureActivityConfig.empty()) return;
    const std::int64_t now = ServerClock::now();
    // Drawn once per pass and applied to both ends. With now at 1,000 and a margin of 3, an event
    // is due if it starts before 997 and ends after 1,003.
    const int margin = Random::range(1, 6);
    std::vector<std::string> due;
    for (const auto& [id, entry] : futureActivityConfig.items()) {
        const auto start = as<std::int64_t>(member(entry, "startTime"));
        const auto end = as<std::int64_t>(member(entry, "endTime"));
        // An entry whose start is missing or 0 isn't due and stays in the list, as does one whose
        // end has passed.
        if (start > 0 && start < now - margin && now + margin < end) due.push_back(id);
    }
    if (due.empty()) return;

    // The ids are collected first because erasing inside the loop above would upset its iteration.
    // Each event is created before its entry is erased, since createOneActivity takes the entry by
    // reference.
    for (const std::string& id : due) {
        createOneActivity(futureActivityConfig[id]);
        futureActivityConfig.erase(id);
    }
    EventManager::Instance().TriggerEvent(EventKeys::CreateNewActivity);
    joinActivity();
}
