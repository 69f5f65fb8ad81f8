/*
 * Leads to the daily wheel's scene, but only while the wheel is open; the manager itself is
 * released in its own step of a restart.
 */
#include "game/flow/daily_wheel_manager.h"

#include "game/app/game_manager.h"
#include "game/core/not_built.h"
#include "game/core/release_order.h"

static const ReleasedAtRestart dailyWheelAtRestart{ReleaseStep::DailyWheel, DailyWheelManager::Release};

bool DailyWheelManager::canShowEntrance() const {
    notBuilt(Feature::DailyRewards);
    return isOpen;
}

void DailyWheelManager::switchDailyWheel() {
    if (isOpen) GameManager::Instance().SwitchToDailyWheel();
}
