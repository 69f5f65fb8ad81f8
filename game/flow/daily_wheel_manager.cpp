#include "game/flow/daily_wheel_manager.h"

#include "game/app/game_manager.h"
#include "game/core/release_order.h"

static const ReleasedAtRestart dailyWheelAtRestart{ReleaseStep::DailyWheel, DailyWheelManager::Release};

void DailyWheelManager::switchDailyWheel() {
    if (isOpen) GameManager::Instance().SwitchToDailyWheel();
}
