/*
 * Opens the payout board as a tip beside a given point.
 */
#include "game/activities/road_race/screen/west_rush_rule_controller.h"

#include "game/activities/activity_screens.h"
#include "game/activities/road_race/west_rush_activity.h"

REGISTER_COMPONENT(WestRushRuleController);

void WestRushRuleController::createAndPopup(const WestRushActivity& race, Vec3 worldPos) {
    openActivityScreen<WestRushRuleController>(race.getRulePath(), race, worldPos);
}

void WestRushRuleController::Open(const WestRushActivity& race, Vec3 worldPos) {
    // The board is filled before the tip is placed, since its height sets the tip's size: 200
    // makes it 260 high. A board without height leads to delayClose().
    const float height = board->show(race);
    OpenBeside(worldPos, 0.5f, {500, height + 60});
    if (height <= 0) delayClose();
}
