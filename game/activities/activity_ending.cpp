/*
 * Finds events that were open at the last look and no longer are, and runs an ending for each. The
 * ending tells listeners at once, asks for the last record if the local one still says open, then
 * waits for its turn at rest before the event's own onOver.
 */
#include "game/activities/activity_manager.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"
#include "game/flow/popup_turn.h"

void ActivityManager::noticeEnds() {
    const auto before = std::exchange(openActivities, {});
    // The type is kept beside the id because the event may have left activityMap by the time its
    // end is noticed. If 7 and 9 were open and now just 9 is, end runs for 7.
    for (const auto& [id, activity] : activityMap)
        if (activity->isOpen()) openActivities[id] = activity->getActivityType();
    for (const auto& [id, type] : before)
        if (!openActivities.contains(id)) run(*this, end(id, type));
}

void ActivityManager::sendActivityEnd(int activityId, int activityType) {
    ActivityIdParam ended;
    ended.activityId = activityId;
    ended.activityType = activityType;
    EventManager& events = EventManager::Instance();
    events.TriggerEvent(EventKeys::ActivityEnd, ended);
    if (ActivityType::isCollectActivity(activityType)) events.TriggerEvent(EventKeys::CollectActivityRefresh);
}

Flow<> ActivityManager::end(int activityId, int activityType) {
    sendActivityEnd(activityId, activityType);

    // Any reply may have brought the last record. If not, one answer is enough, whatever it is.
    if (const auto record = getActivityData(activityId); record && record->isOpen)
        co_await queryAcitivityInfo(activityId);
    const Turn turn = co_await nextTurn(*this, Moment::AtRest);
    // Looked up again after the waits: the event may have been removed, or a new record may have
    // opened it once more, and then onOver is left out.
    if (ActivityBase* activity = getActivity(activityId); activity && !activity->isOpen())
        co_await activity->onOver();
}
