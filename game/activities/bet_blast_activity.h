#pragma once

#include "game/activities/activity_manager.h"

// While it is open the slot offers higher bets.
class BetBlastActivity : public ActivityBase {
public:
    static constexpr int activityTypeId = 13;

    static bool isBetBlastOpen() {
        const ActivityBase* activity = ActivityManager::Instance().getActivityByType(activityTypeId);
        return activity && activity->isOpen();
    }
};
