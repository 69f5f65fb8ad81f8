/*
 * Shows the player's current place on the race's icon and animates new points into it. Rank events
 * refresh the label directly, while showActivityAnim lets the icons arrive first, then changes the
 * place with a short pulse and opens the race screen if the race is decided.
 */
#include "game/activities/boat_race/boat_race_entrance_controller.h"

#include "game/activities/boat_race/boat_race_activity.h"
#include "game/core/event_manager.h"

REGISTER_COMPONENT(BoatRaceEntranceController);

void BoatRaceEntranceController::setActivity(int id) {
    ActivityEntranceController::setActivity(id);
    listenToChangedValue();
    for (const auto& key : {EventKeys::RefreshRank, EventKeys::RaceEnd})
        EventManager::Instance().AddListener(key, {this, &BoatRaceEntranceController::refreshRank});
    refreshRank();
}

BoatRaceActivity* BoatRaceEntranceController::race() const {
    return dynamic_cast<BoatRaceActivity*>(activity());
}

// Places count from 0 inside the race, so -1 for no race becomes 0, which hides the label.
int BoatRaceEntranceController::placeToShow() const { return race() ? race()->getShowRank() + 1 : 0; }

void BoatRaceEntranceController::refreshRank() {
    nowRank = placeToShow();
    rankLabel->setText(nowRank > 0 ? std::to_string(nowRank) : "");
    rankNode->setActive(nowRank > 0);
}

Flow<> BoatRaceEntranceController::showActivityAnim() {
    Hold lock = UIManager::Instance().LockTouches();
    co_await flyIcons(race()->getChangedValue());
    if (nowRank != placeToShow()) {
        co_await scaleTo(*rankNode, 1.25f, 0.21);
        refreshRank();
        co_await scaleTo(*rankNode, 1, 0.21);
    }
    // The race screen below needs the player's touches, so the lock can't last until the flow
    // ends.
    lock.release();
    // Asked again because the event may have gone during the waits.
    if (!race() || race()->getRaceEndStatus() <= BoatRaceActivity::EndStatus::Running) co_return;

    race()->clearChangedValue();
    const Later<bool> seen;
    race()->openRaceMain([seen] { seen.set(true); }, false);
    co_await seen;
}
