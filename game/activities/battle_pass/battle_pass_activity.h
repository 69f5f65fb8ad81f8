#pragma once

#include "game/activities/activity_manager.h"

// A pass with quests and the rewards for them.
class BattlePassActivity : public ActivityBase {
public:
    static constexpr int activityTypeId = 23;

    static BattlePassActivity* getBattlePassActivity() {  // none while there is no pass
        return dynamic_cast<BattlePassActivity*>(
            ActivityManager::Instance().getActivityByType(activityTypeId));
    }
    virtual void updateCardGetTask(int32_t cardNum);  // the quests that count cards
    void updateCostSpinTask(int32_t bet);             // and those that count spins
    void updateBuildNumTask(int32_t count);           // and those that count builds
    void updateFeedPetTask(int32_t count);            // and the meals of pets
};
