/*
 * Keeps the badge on the race's icon equal to the player's tokens. It is refreshed when the
 * activity is set, when the tokens change, after new ones have flown in and on leaving the race
 * scene. setActivity adds the listeners for this, after the base class has taken the id.
 */
#include "game/activities/road_race/west_rush_entrance_controller.h"

#include "game/activities/road_race/west_rush_activity.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/hud/widgets/red_point_controller.h"

void WestRushEntranceController::setActivity(int id) {
    ActivityEntranceController::setActivity(id);
    listenToChangedValue();
    EventManager& events = EventManager::Instance();
    events.AddListener(EventKeys::ItemChanged, {this, &WestRushEntranceController::onItemChanged});
    events.AddListener(EventKeys::OnExitWestRushScene, {this, &WestRushEntranceController::refreshRedNum});
    refreshRedNum();
}

Flow<> WestRushEntranceController::showActivityAnim() {
    co_await flyIcons(activity()->getChangedValue());
    refreshRedNum();
}

// Tokens that came as a reward have had their flight.
void WestRushEntranceController::onItemChanged(const ItemChangeEventParam& change) {
    if (change.ItemType != ItemType::TrailWheelToken || !activity()) return;
    activity()->clearChangedValue();
    refreshRedNum();
}

void WestRushEntranceController::refreshRedNum() {
    const auto* race = dynamic_cast<const WestRushActivity*>(activity());
    auto* badge = object().inChildren<RedPointController>();
    // Without a race or a badge under the icon there is nothing to set, and the call does nothing.
    if (race && badge) badge->SetNum(race->getSteps());
}
