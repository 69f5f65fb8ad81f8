/*
 * Runs the standard icon: setActivity wires the tap and the listeners, then the base's timer calls
 * refreshTime to update the time left and the visibility. Events for which isItemToActivity holds
 * announce when they open or end, so that other icons of the same type decide again whether to
 * show. The state of the red dot is kept in redDotFlag, and a change of it is broadcast.
 */
#include "game/activities/entrances/activity_entrance_controller.h"

#include "game/activities/small_event_holders.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/data/records/activity_type.h"

// These have their way in elsewhere.
static bool goesWithoutIcon(const ActivityBase& event) {
    const int type = event.getActivityType();
    return type == ActivityType::COUPON || type == ActivityType::SEASON_CARD ||
           (type == ActivityType::VoyageTreasure && event.isItemToActivity());
}

void ActivityEntranceController::setActivity(int id) {
    activityId = id;
    const ActivityBase* event = activity();
    if (!event || goesWithoutIcon(*event)) return object().setActive(false);
    activityType = event->getActivityType();

    view = object().getOrAdd<ActivityEntranceHelper>();
    view->clickEvent.listen(*this, [this] { onClick(); });
    if (!view->needShowTime) view->timeNode->setActive(false);
    EventManager& events = EventManager::Instance();
    events.AddListener(EventKeys::ItemToActivityChanged,
                       {this, &ActivityEntranceController::onItemToActivityChanged});
    events.AddListener(EventKeys::ShowEntranceRedDot, {this, &ActivityEntranceController::checkRedDot});

    // Comes after view and activityType are set, because the timer started here leads to
    // refreshTime, which reads both.
    ActivityEntranceBase::setActivity(id);
    refreshRedDot(true);
    // The icon flag starts out true, so for an event that is already open refreshTime sees no
    // change and would not announce it.
    if (event->isOpen()) announceItemChange();
}

// From the next frame on: the host puts a new icon into its place first.
void ActivityEntranceController::enterAnim() {
    const auto setX = [this](float x) { object().setPosition({x, object().position().y, 0}); };
    // Slides from x 120 past its place to -10 and settles at 0. The height is read anew at each
    // step, so a vertical move by the host meanwhile is kept.
    Sequence(*this).append(valueTo(*this, 120, -10, 0.25, setX)).append(valueTo(*this, -10, 0, 0.1, setX));
}

void ActivityEntranceController::refreshTime() {
    const ActivityBase* event = activity();
    const bool open = event && event->isOpen();
    if (event && view->timeLabel) view->timeLabel->setText(event->getLeftTimeInStr());
    // With no change of state only the choice within an exclusive type is checked again. When an
    // event ends, open is false against a flag of true: the icon hides, the others are told, and
    // SetIsIconShow asks for the events to come.
    if (open == IsIconShow()) return refreshCurrentActivityType();
    object().setActive(isChosen());
    announceItemChange();
    SetIsIconShow(open);
}

// Of the events of an exclusive type only one shows

bool ActivityEntranceController::isChosen() const {
    const ActivityBase* event = activity();
    if (!event || !event->isOpen()) return false;
    return !ActivityManager::isExclusiveActivity(activityType) ||
           ActivityManager::Instance().getActivityByType(activityType) == event;
}

void ActivityEntranceController::refreshCurrentActivityType() { showIcon(isChosen()); }

void ActivityEntranceController::announceItemChange() const {
    if (!activity() || !activity()->isItemToActivity()) return;
    itemToActivityChangedParam change;
    change.activityType = activityType;
    change.triggerActivityId = activityId;
    EventManager::Instance().TriggerEvent(EventKeys::ItemToActivityChanged, change);
}

void ActivityEntranceController::onItemToActivityChanged(const itemToActivityChangedParam& param) {
    if (param.activityType == activityType && param.triggerActivityId != activityId)
        refreshCurrentActivityType();
}

// The tap and the dot

void ActivityEntranceController::onClick() {
    if (!activity() || !canOpenActivity()) return;
    activity()->onEntranceClicked();
    refreshRedDot(false);
}

void ActivityEntranceController::checkRedDot(const ActivityIdParam& param) {
    if (param.activityType == activityType) refreshRedDot(true);
}

void ActivityEntranceController::refreshRedDot(bool flag) {
    const ActivityBase* event = activity();
    // Passing false clears the dot whatever the event says; passing true only asks, and the event
    // decides.
    flag = flag && event && event->showRedDot();
    if (std::exchange(redDotFlag, flag) == flag) return;
    if (Object* dot = object().findBelow("redDotImage")) dot->setActive(flag);
    EventManager::Instance().TriggerEvent(EventKeys::RefreshRedDot);
}
