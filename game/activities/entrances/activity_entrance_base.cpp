/*
 * Binds an icon to an event by id and keeps it current through a one-second timer that calls the
 * derived class's refreshTime. The event is looked up afresh at each use, so an icon can outlive
 * it and then gets null. Changes of visibility are broadcast so that the host can lay the icons
 * out again.
 */
#include "game/activities/entrances/activity_entrance_base.h"

#include <algorithm>

#include "game/activities/activity_manager.h"
#include "game/activities/countdown.h"
#include "game/core/event_manager.h"
#include "game/data/records/activity_type.h"
#include "game/hud/leaving.h"

void ActivityEntranceBase::setActivity(int id) {
    activityId = id;
    timer.cancel();
    if (activity()) timer = everySecond(*this, [this] { refreshTime(); });
    else object().setActive(false);
}

Ref<ActivityEntranceBase> ActivityEntranceBase::createFor(ActivityBase& activity, bool fromLogin) {
    if (activity.isOpen())
        if (const auto icon = activity.createEntrance(fromLogin)) return icon;
    // An open event whose own icon could not be made also comes this far.
    if (!activity.isMeetVersion()) return activity.createDefaultEntrance();
    return activity.isLoading() ? activity.createLoadingEntrance() : nullptr;
}

bool ActivityEntranceBase::canOpenActivity() {
    return Leaving::questSlotAllows() && Leaving::slotAllows() && Leaving::islandAllows();
}

ActivityBase* ActivityEntranceBase::activity() const {
    return ActivityManager::Instance().getActivity(activityId);
}

void ActivityEntranceBase::SetIsIconShow(bool show) {
    // exchange returns the old state, so repeated calls with the same value send nothing.
    if (std::exchange(isIconShow, show) == show) return;
    EventManager::Instance().TriggerEvent(EventKeys::UpdateActivityIconPos);
    if (!show) ActivityManager::Instance().requestFutureActivity();
}

void ActivityEntranceBase::showIcon(bool show) {
    if (object().isActive() == show) return;
    object().setActive(show);
    EventManager::Instance().TriggerEvent(EventKeys::UpdateActivityIconPos);
}

void sortEntrances(std::vector<int>& activityIds) {
    const ActivityManager& events = ActivityManager::Instance();
    // Must come before the sort, whose projection dereferences the event unchecked. Higher
    // priorities stand first, and equal ones keep their given order.
    std::erase_if(activityIds, [&](int id) { return !events.getActivity(id); });
    std::ranges::stable_sort(activityIds, std::greater(), [&](int id) {
        return ActivityType::getPriority(events.getActivity(id)->getActivityType());
    });
}
