#include "game/activities/boat_race/boat_race_activity.h"

#include "game/activities/activity_manager.h"
#include "game/core/not_built.h"
#include "game/data/records/activity_type.h"

BoatRaceActivity* BoatRaceActivity::getBoatRaceActivity() {
    return ActivityManager::getOpen<BoatRaceActivity>(ActivityType::BOAT_RACE);
}

bool BoatRaceActivity::checkRaceValueChanged(int, int) {
    notBuilt(Feature::BoatRace);
    return false;
}

void BoatRaceActivity::checkRaceAttackRaidResult(bool, bool, int) { notBuilt(Feature::BoatRace); }
