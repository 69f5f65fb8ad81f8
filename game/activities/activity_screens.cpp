/*
 * Wires an event's poster to its two buttons and its countdown, and logs the showing; a tap that
 * comes while it is closing is dropped.
 */
#include "game/activities/activity_screens.h"

#include "game/analytics/log_manager.h"

void IntroductionBase::begin(const ActivityBase& activity, Text& timeLabel, Signal<>& clickEvent,
                             Signal<>& closeEvent) {
    UIPopupBase::Open();
    clickEvent.listen(*this, [this] {
        if (!IsClosing()) onClick();
    });
    closeEvent.listen(*this, [this] { onClose(); });
    showEndsIn(timeLabel, activity);
    LogManager::Instance().logActivityShow(activity.getActivityName());
}
