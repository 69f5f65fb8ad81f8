#include "game/activities/entrances/activity_entrance_controller.h"

#include "game/activities/small_event_holders.h"
#include "game/core/event_manager.h"
#include "game/data/profile_manager.h"
#include "game/data/records/activity_type.h"
#include "game/net/messages/activity.h"
#include "game/net/request.h"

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

    ActivityEntranceBase::setActivity(id);
    refreshRedDot(true);
    if (event->isOpen()) announceItemChange();
}

// From the next frame on: the host puts a new icon into its place first.
void ActivityEntranceController::enterAnim() {
    const auto setX = [this](float x) { object().setPosition({x, object().position().y, 0}); };
    Sequence(*this).append(valueTo(*this, 120, -10, 0.25, setX)).append(valueTo(*this, -10, 0, 0.1, setX));
}

void ActivityEntranceController::refreshTime() {
    const ActivityBase* event = activity();
    if (!event) {
        if (!activityIsNull) queryAcitivityInfo();
        return;
    }
    activityIsNull = false;
    if (view->timeLabel) view->timeLabel->setText(event->getLeftTimeInStr());

    const bool open = event->isOpen();
    if (open == IsIconShow()) {
        refreshCurrentActivityType();
    } else {
        object().setActive(isChosen());
        announceItemChange();
        SetIsIconShow(open);
    }
    if (open && event->getLeftTime() <= 0) queryAcitivityInfo();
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
    if (!activity()->isItemToActivity()) return;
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
    flag = flag && event && event->showRedDot();
    if (std::exchange(redDotFlag, flag) == flag) return;
    if (Object* dot = object().findBelow("redDotImage")) dot->setActive(flag);
    EventManager::Instance().TriggerEvent(EventKeys::RefreshRedDot);
}

// The end of the event

void ActivityEntranceController::queryAcitivityInfo() {
    if (activityType == ActivityType::WORLD_CUP || std::exchange(netFlag, true)) return;
    C2SQueryActivityInfo query;
    query.activityId = activityId;
    request<S2CQueryActivityInfo>(*this, query, [this](const Answer<S2CQueryActivityInfo>& answer) {
        netFlag = false;
        if (answer) onQueryActivityInfo(*answer.reply);
    });
}

void ActivityEntranceController::onQueryActivityInfo(const S2CQueryActivityInfo& reply) {
    if (!reply.Succeed()) return;
    EventManager& events = EventManager::Instance();
    if (!activity()) {
        activityIsNull = true;
        sendActivityEnd();
        object().setActive(false);
        SetIsIconShow(false);
        if (activityType != ActivityType::BET_BLAST) return;
        KProfileManager::Instance().enableBetCrazeSection(
            ActivityManager::Instance().getActivityByType(activityType) != nullptr);
        return events.TriggerEvent(EventKeys::SuperBet);
    }

    Shared<ActivityData> record = reply.activityData;
    if (!record && activity()->isJoinActivity()) {
        // A copy, so that the event sees the difference.
        record = std::make_shared<ActivityData>(*activity()->getActivityData());
        record->isOpen = false;
    }
    ActivityManager::Instance().updateOneActivity(record, true);
    if (!record || !record->isOpen) sendActivityEnd();
    if (ActivityType::isCollectActivity(activityType)) events.TriggerEvent(EventKeys::CollectActivityRefresh);
}

void ActivityEntranceController::sendActivityEnd() const {
    ActivityIdParam ended;
    ended.activityId = activityId;
    ended.activityType = activityType;
    EventManager::Instance().TriggerEvent(EventKeys::ActivityEnd, ended);
}
