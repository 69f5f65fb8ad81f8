#include "game/flow/bet_popups.h"

#include "game/core/not_built.h"

void BetChangeController::createAndPopup(int, std::function<void()> closeCallback) {
    notBuilt(Feature::DailyRewards);
    if (closeCallback) closeCallback();
}

void SuperBetShowController::createAndPopup(Vec3) { notBuilt(Feature::DailyRewards); }
