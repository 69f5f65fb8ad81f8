#pragma once

#include "game/activities/activity_manager.h"
#include "game/data/records/activity_type.h"

// While it is open, chests and boxes hold half as many cards again.
class CardsBoomActivity : public ActivityBase {
public:
    static constexpr int activityTypeId = ActivityType::CARDS_BOOM;

    static bool isCardBoomAvaliable() {
        const ActivityBase* activity = ActivityManager::Instance().getActivityByType(activityTypeId);
        return activity && activity->isOpen();
    }
};
