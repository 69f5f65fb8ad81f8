/*
 * Derives a made-up progress from elapsed time alone and caps what is shown at 99 percent.
 */
#include "game/rewards/cells/creeping_progress.h"

#include <algorithm>

#include "game/ui/locale/locale_manager.h"

void CreepingProgress::advance(double seconds) {
    // Between 0.5 and 0.8 a second adds 0.04; below that 0.08, above 0.9 only 0.008.
    const double factor = progress < 0.5 ? 2 : progress > 0.9 ? 0.2 : progress > 0.8 ? 0.5 : 1;
    progress += factor * SPEED * seconds;
}

float CreepingProgress::shown() const { return static_cast<float>(std::min(progress, 0.99)); }

std::string CreepingProgress::text() const {
    return LocaleManager::Percent(std::min(static_cast<int>(progress * 100), 99));
}
