/*
 * Owns the events and keeps three things in step by event id: the objects in activityMap, their
 * config entries and the server's records. A login builds the objects from the config and attaches
 * the records; later replies pass through the update methods, which store first and then tell the
 * object concerned. Lookups give out raw pointers that hold as long as the object stays owned. The
 * current voyage is also held in voyageActivity, so it can outlive its place in the map.
 */
#include "game/activities/activity_manager.h"

#include <algorithm>
#include <map>

#include "engine/base/log.h"
#include "game/activities/match_betting/world_cup_activity.h"
#include "game/activities/voyage/voyage_treasure_activity.h"
#include "game/core/event_manager.h"
#include "game/core/login_order.h"
#include "game/core/release_order.h"
#include "game/data/records/activity_type.h"
#include "game/net/messages/activity.h"
#include "game/net/messages/bets.h"
#include "game/net/messages/login.h"
#include "game/net/request.h"

namespace {

const AtLogin activitiesAtLogin{LoginStep::Activities, [](const S2CLogin& reply, bool isReconnect) {
                                    ActivityManager::Instance().init(reply.activityList, reply.activityConfig,
                                                                     reply.activityItems, isReconnect);
                                }};
const ReleasedAtRestart activitiesAtRestart{ReleaseStep::Activities, ActivityManager::Release};

// The map is built on first use, so classes can be added during static initialisation, whichever
// source file comes first.
auto& activityClasses() {
    static std::map<int, Shared<ActivityBase> (*)()> classes;
    return classes;
}

// The pointers are borrowed from the map and go stale once an event is replaced or removed, so
// callers shouldn't keep them across a wait.
template <class Test>
std::vector<ActivityBase*> activitiesWhere(const ActivityMap& map, Test test) {
    std::vector<ActivityBase*> found;
    for (const auto& [id, activity] : map)
        if (test(*activity)) found.push_back(activity.get());
    return found;
}

template <class Test>
ActivityBase* firstActivityWhere(const ActivityMap& map, Test test) {
    for (const auto& [id, activity] : map)
        if (test(*activity)) return activity.get();
    return nullptr;
}

// The ids are swapped between the two pairs, which turns their order around within a type. Type 1
// with ids 5 and 9 and type 2 with id 3 come out as 9, 5, 3.
std::vector<ActivityBase*> byTypeAndNewestFirst(std::vector<ActivityBase*> activities) {
    std::ranges::sort(activities, [](const ActivityBase* a, const ActivityBase* b) {
        return std::pair(a->getActivityType(), b->getActivityId()) <
               std::pair(b->getActivityType(), a->getActivityId());
    });
    return activities;
}

// Odds that arrive while no cup is open are dropped.
void onGetUpdateMatches(const S2CPushMatches& push) {
    if (auto* cup = ActivityManager::getOpen<WorldCupActivity>(ActivityType::WORLD_CUP))
        cup->updateOddsInfo(push.updatedMatches);
}

}  // namespace

// Adding a type a second time replaces the earlier maker.
void addActivityClass(int activityType, Shared<ActivityBase> (*make)()) {
    activityClasses()[activityType] = make;
}

ActivityManager::ActivityManager() : activityConfig(Json::object()), futureActivityConfig(Json::object()) {}

void ActivityManager::init(const Records& records, const Json& config, const Json& itemToActivityCfg,
                           bool reconnect) {
    // Registered at the first login and kept through reconnects.
    if (!reconnect) onPush<S2CPushMatches>(*this, onGetUpdateMatches);

    const ActivityMap old = std::exchange(activityMap, {});
    // The records must be in place before the events are created, because createOneActivity looks
    // them up. Nulls go first, as the searches by id read each record without a check.
    activityDatas = records;
    std::erase(activityDatas, nullptr);
    const Json oldConfig = std::exchange(activityConfig, Json::object());
    itemToActivityAllCfg = itemToActivityCfg;
    for (const Json& entry : config) createOneActivity(entry);
    if (endTimer.done()) endTimer = every(*this, 1, [this] { noticeEnds(); });
    if (!reconnect) return;

    for (const auto& [id, activity] : old) {
        // On a reconnect an old event hands over to the new one with its id. Without a successor
        // it is dropped, unless it came from an item and hasn't joined yet.
        if (ActivityBase* successor = getActivity(id)) {
            successor->takeOver(*activity);
        } else if (activity->isItemToActivity() && !activity->isJoinActivity()) {  // the join goes out again
            // Object and entry go back together, which is why the old config was kept; the reply's
            // config had no entry for this id.
            activityMap[id] = activity;
            storeEntry(member(oldConfig, std::to_string(id)));
        }
    }
    // Loops over a copy, so a handler may add or remove events, and the copied pointers keep each
    // one alive until its turn is over.
    for (const auto& [id, activity] : ActivityMap(activityMap)) activity->handleReLogin();
}

Shared<ActivityBase> ActivityManager::createActivity(const Json& config) {
    const int type = as<int>(member(config, "activityType"));
    const auto known = activityClasses().find(type);
    if (known == activityClasses().end()) logInfo("unknown activity type = {}", type);
    // An unknown type still gets an object, so callers never have to deal with null and the event
    // keeps its place in the map.
    auto activity = known == activityClasses().end() ? std::make_shared<UnknowActivity>() : known->second();
    activity->onInit(config);
    return activity;
}

void ActivityManager::createOneActivity(const Json& entry) {
    storeEntry(entry);
    const Shared<ActivityBase> activity = createActivity(entry);
    // Filed under the id the event reports after onInit, replacing an object already there. The
    // record may have come before the config, so it is looked up and attached now.
    activityMap[activity->getActivityId()] = activity;
    if (Shared<ActivityData> record = getActivityData(activity->getActivityId()))
        activity->setActivityData(std::move(record));
}

// Leaves voyageActivity alone: a voyage removed here stays alive and current until
// clearVoyageActivity. With the record gone too, a later event of the same id doesn't inherit it.
void ActivityManager::removeActivity(int activityId) {
    activityMap.erase(activityId);
    activityConfig.erase(std::to_string(activityId));
    std::erase_if(activityDatas, [&](const auto& record) { return record->activityId == activityId; });
}

void ActivityManager::storeEntry(const Json& entry) {
    // JSON keys are text, so the numeric id is converted in the same way here, in removeActivity
    // and in init.
    activityConfig[std::to_string(as<int>(member(entry, "activityId")))] = entry;
}

void ActivityManager::Release() {
    // Calling Instance without this check could create a manager just to destroy it.
    if (!InstanceExists()) return;
    ActivityManager& manager = Instance();
    // A copy again, since onDestroy may reach back into the map. The manager gives up its events
    // before the singleton itself goes.
    for (const auto& [id, activity] : ActivityMap(manager.activityMap)) activity->onDestroy();
    manager.activityMap = {};
    manager.voyageActivity = nullptr;
    Singleton::Release();
}

// Finding events

Shared<ActivityData> ActivityManager::getActivityData(int activityId) const {
    const auto found = std::ranges::find(activityDatas, activityId, &ActivityData::activityId);
    return found == activityDatas.end() ? nullptr : *found;
}

// Several events of one type can be open at once; the one whose turn comes before the others is
// chosen, whatever its place in the map.
ActivityBase* ActivityManager::getActivityByType(int activityType) const {
    ActivityBase* best = nullptr;
    for (const auto& [id, activity] : activityMap) {
        if (activity->getActivityType() != activityType || !activity->isOpen()) continue;
        if (!best || activity->getTurn().comesBefore(best->getTurn())) best = activity.get();
    }
    return best;
}

ActivityBase* ActivityManager::getCurrentCollectActivity() const {
    const auto open = activitiesWhere(activityMap, [](const ActivityBase& activity) {
        return ActivityType::isCollectActivity(activity.getActivityType()) && activity.isOpen();
    });
    // The earliest start wins, and for equal starts the one that comes first in the map.
    return open.empty() ? nullptr : *std::ranges::min_element(open, {}, &ActivityBase::getStartTime);
}

ActivityBase* ActivityManager::getCurrentTournamentActivity() const {
    return firstActivityWhere(activityMap, [](const ActivityBase& activity) {
        return activity.getActivityType() == ActivityType::TOURNAMENT && activity.isOpen();
    });
}

ActivityBase* ActivityManager::getFinalReawrdActivity() const {
    return firstActivityWhere(activityMap, [](const ActivityBase& activity) {
        // The joined test has to come before the record is read, as an event may have none until
        // then. isOpen isn't asked, so the prize of a tournament that has ended is still found.
        return activity.getActivityType() == ActivityType::TOURNAMENT && activity.isJoinActivity() &&
               activity.getActivityData()->awardClaimStatus == 1;
    });
}

std::vector<ActivityBase*> ActivityManager::getValueChangedActivityList() const {
    // A changed value counts for open events alone, while getRewardActivityList below leaves the
    // decision to hasSectionReward and may include closed ones.
    return byTypeAndNewestFirst(activitiesWhere(activityMap, [](const ActivityBase& activity) {
        return activity.getChangedValue() >= 1 && activity.isOpen();
    }));
}

std::vector<ActivityBase*> ActivityManager::getRewardActivityList() const {
    return byTypeAndNewestFirst(activitiesWhere(
        activityMap, [](const ActivityBase& activity) { return activity.hasSectionReward(); }));
}

bool ActivityManager::isExclusiveActivity(int activityType) {
    return ActivityType::isExclusive(activityType);
}

// Their pictures

ActivityBase* ActivityManager::getReelActivity() const {
    return firstActivityWhere(activityMap, [](const ActivityBase& activity) {
        return activity.useActivityReel() && activity.isOpen();
    });
}

bool ActivityManager::useActivityReel() const { return getReelActivity() != nullptr; }

Ref<Sprite> ActivityManager::getActivitySymbolSprite(std::string_view symbol) const {
    const ActivityBase* activity = getReelActivity();
    return activity ? activity->getSpriteByName(symbol) : nullptr;
}

Ref<Sprite> ActivityManager::getRewardIcon(ItemType type, bool isBig, int itemId) const {
    // Events are asked in map order and the first that has a picture for the item supplies it.
    for (const auto& [id, activity] : activityMap)
        if (auto icon = activity->getRewardIcon(type, isBig, itemId)) return icon;
    return nullptr;
}

// What replies bring

void ActivityManager::updateActivitys(const Records& records) {
    for (const Shared<ActivityData>& record : records) updateOneActivity(record, true);
}

void ActivityManager::updateOneActivity(const Shared<ActivityData>& record, bool needUpdateActivity) {
    if (!record) return;
    ActivityBase* told = nullptr;
    const auto known = std::ranges::find(activityDatas, record->activityId, &ActivityData::activityId);
    // A record for a new id is just stored, and the event in the map isn't told even if
    // needUpdateActivity is true. createOneActivity or onJoinActivity attaches it.
    if (known == activityDatas.end()) {
        activityDatas.push_back(record);
    } else {
        *known = record;
        if (needUpdateActivity) told = getActivity(record->activityId);
        if (told) told->updateActivityData(record);
    }
    // The current voyage may no longer be the object in the map, or may have been left out by
    // needUpdateActivity, so it is updated separately. Comparing with told keeps it from getting
    // the same record twice.
    if (voyageActivity && voyageActivity.get() != told &&
        voyageActivity->getActivityId() == record->activityId)
        voyageActivity->updateActivityData(record);
}

void ActivityManager::updateActivityConfig(const Json& config) {
    for (const Json& entry : config) {
        // A known event has its entry replaced but isn't told, and an unknown one is created.
        // updateActivityConfigs does the reverse: it tells known events and creates none.
        if (getActivity(as<int>(member(entry, "activityId")))) storeEntry(entry);
        else createOneActivity(entry);
    }
}

void ActivityManager::updateActivityConfigs(const List<Json>& configs) {
    for (const Json& entry : configs) {
        storeEntry(entry);
        if (ActivityBase* activity = getActivity(as<int>(member(entry, "activityId"))))
            activity->updateActivityConfig(entry);
    }
}

void ActivityManager::refreshActivityById(int activityId) { run(*this, queryAcitivityInfo(activityId)); }

Flow<> ActivityManager::queryAcitivityInfo(int activityId) {
    C2SQueryActivityInfo query;
    query.activityId = activityId;
    const RequestOptions patient{.timeout = 30};
    auto answer = co_await request<S2CQueryActivityInfo>(query, patient);
    // Repeats until there is an answer, with a second between tries, so a flow that awaits this
    // can be held up for as long as the connection is down. A refusal also ends the loop and is
    // then ignored by onQueryActivityInfo.
    while (!answer) {
        co_await seconds(1);
        answer = co_await request<S2CQueryActivityInfo>(query, patient);
    }
    onQueryActivityInfo(*answer.reply);
}

void ActivityManager::onQueryActivityInfo(const S2CQueryActivityInfo& reply) {
    if (!reply.Succeed() || !reply.activityData) return;
    updateOneActivity(reply.activityData, true);
    // Sent after the record is stored, so listeners read the new numbers.
    if (ActivityType::isCollectActivity(reply.activityData->activityType))
        EventManager::Instance().TriggerEvent(EventKeys::CollectActivityRefresh);
}

void ActivityManager::refreshOffers() {
    for (const auto& [id, activity] : activityMap)
        if (activity->getActivityType() == ActivityType::SPECIAL_OFFER && activity->isOpen())
            refreshActivityById(id);
}

// The voyage

VoyageTreasureActivity* ActivityManager::getVoyageTreasureActivity() {
    // The choice is kept until it is reset or cleared. A voyage from an item wins even if it isn't
    // open yet: with 3 open and 8 from an item, the loop may take 3 first, but then replaces it
    // with 8 and stops.
    if (!voyageActivity) {
        for (const auto& [id, activity] : activityMap) {
            if (activity->getActivityType() != ActivityType::VoyageTreasure) continue;
            if (activity->isItemToActivity() || activity->isOpen()) voyageActivity = activity;
            if (activity->isItemToActivity()) break;
        }
    }
    // Null if there is no voyage, or if the object is of another class.
    return dynamic_cast<VoyageTreasureActivity*>(voyageActivity.get());
}

void ActivityManager::resetNormalVoyage() {
    // The next getVoyageTreasureActivity then chooses afresh. A voyage from an item stays until
    // clearVoyageActivity.
    if (voyageActivity && !voyageActivity->isItemToActivity()) voyageActivity = nullptr;
}

void ActivityManager::clearVoyageActivity() {
    // The member is emptied first, while the local pointer keeps the object alive through the
    // removal.
    const Shared<ActivityBase> voyage = std::exchange(voyageActivity, nullptr);
    if (!voyage) return;
    if (voyage->getActivityId() >= 1) removeActivity(voyage->getActivityId());
    // The posted closure holds a reference until it has run, so a voyage that calls this from one
    // of its own methods isn't destroyed before that method returns.
    App::post([voyage] {});  // it may be the one who asks for this
}
