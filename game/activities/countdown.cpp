#include "game/activities/countdown.h"

#include <algorithm>

#include "engine/widgets/widgets.h"
#include "game/activities/activity_manager.h"
#include "game/core/time_util.h"
#include "game/ui/locale/locale_manager.h"

std::string leftTimeText(std::int64_t milliseconds) {
    if (milliseconds < 1) return LocaleManager::L(EnumTextKey::worldcup_match_finished);
    return TimeUtil::getLetterTime(static_cast<int>(std::min<std::int64_t>(milliseconds / 1000, INT32_MAX)),
                                   true);
}

std::string leftDaysText(std::int64_t milliseconds) {
    if (milliseconds < TimeUtil::MILLISECS_PER_DAY) return leftTimeText(milliseconds);
    return TimeUtil::second2String(milliseconds / 1000, false);
}

Timer everySecond(const Owner& owner, std::function<void()> refresh) {
    refresh();
    return every(owner, 1, std::move(refresh));
}

Timer showEndsIn(Text& label, const ActivityBase& activity) {
    return everySecond(label, [&label, event = ActivityRef<>(activity)] {
        const std::string left = event ? event->getLeftTimeInStr() : leftTimeText(0);
        label.setText(LocaleManager::LFormat(EnumTextKey::goldentrade_ends_in, left));
    });
}
