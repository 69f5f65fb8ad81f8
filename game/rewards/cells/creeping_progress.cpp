#include "game/rewards/cells/creeping_progress.h"

#include <fmt/format.h>

#include <algorithm>

void CreepingProgress::advance(double seconds) {
    const double factor = progress < 0.5 ? 2 : progress > 0.9 ? 0.2 : progress > 0.8 ? 0.5 : 1;
    progress += factor * SPEED * seconds;
}

float CreepingProgress::shown() const { return static_cast<float>(std::min(progress, 0.99)); }

std::string CreepingProgress::text() const {
    return fmt::format("{}%", std::min(static_cast<int>(progress * 100), 99));
}
