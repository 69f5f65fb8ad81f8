/*
 * Each text function hands what it doesn't cover itself to the one above it: leftDaysText to
 * leftTimeText, and that to clockText.
 */
#include "game/hud/widgets/countdown.h"

#include <algorithm>

#include "game/core/saturate.h"
#include "game/core/server_clock.h"
#include "game/core/time_util.h"
#include "game/ui/locale/locale_manager.h"

std::int64_t timeUntil(std::int64_t serverTime) {
    return std::max<std::int64_t>(saturatedDifference(serverTime, ServerClock::now()), 0);
}

std::string clockText(std::int64_t left) {
    // Rounds down, so 1999 ms gives 1 second, and 999 ms gives 0 although leftTimeText still
    // counts it as running. The upper bound keeps the cast from overflowing.
    const std::int64_t seconds = std::clamp<std::int64_t>(left / 1000, 0, INT32_MAX);
    return TimeUtil::getLetterTime(static_cast<std::int32_t>(seconds), true);
}

std::string leftTimeText(std::int64_t left) {
    return left > 0 ? clockText(left) : LocaleManager::L(EnumTextKey::worldcup_match_finished);
}

std::string leftDaysText(std::int64_t left) {
    if (left < TimeUtil::MILLISECS_PER_DAY) return leftTimeText(left);
    return TimeUtil::second2String(left / 1000, false);
}

Timer everySecond(const Owner& owner, std::function<void()> refresh) {
    refresh();
    return every(owner, 1, std::move(refresh));
}
