/*
 * Turns timestamps into UTC days and spans of seconds into texts, and names the kind of
 * connection. Days are whole divisions of a millisecond timestamp, so comparing days and finding
 * midnight need no calendar. The texts come from the language tables, except for the clock forms
 * with colons, which are the same everywhere.
 */
#include "game/core/time_util.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/clock.h"
#include "game/ui/locale/locale_manager.h"
#include "services/phone.h"

namespace {
// In seconds, unlike MILLISECS_PER_DAY.
constexpr std::int32_t minute = 60, hour = 60 * minute, day = 24 * hour;

std::string spanText(std::string_view key, std::int64_t count, std::int64_t rest = 0) {
    return LocaleManager::FillIn(LocaleManager::L(key), {std::to_string(count), std::to_string(rest)});
}
}  // namespace

std::int64_t TimeUtil::getTimeStamp() { return Clock::utcMs(); }
std::int32_t TimeUtil::getDayByTs(std::int64_t ts) {
    return static_cast<std::int32_t>(ts / MILLISECS_PER_DAY);
}
bool TimeUtil::IsSameDay(std::int64_t t1, std::int64_t t2) { return getDayByTs(t1) == getDayByTs(t2); }
// At midnight itself this is the midnight after, a full day later.
std::int64_t TimeUtil::getTomorrowTimestamp(std::int64_t nowTime) {
    return (getDayByTs(nowTime) + 1) * MILLISECS_PER_DAY;
}
// Runs from 86,400 at midnight down to 1, so a countdown started from it isn't empty at the turn
// of the day.
std::int32_t TimeUtil::getSecondsLeftOfToday() {
    return day - static_cast<std::int32_t>(getTimeStamp() % MILLISECS_PER_DAY / 1000);
}

// Negative spans count as 0. From a day on, days and hours show whatever `showMin` says: 97,200
// gives 1 and 3. Below that, `showMin` leaves no room for hours, so an hour or more stands at
// "59:59" until the rest fits.
std::string TimeUtil::second2String(std::int64_t seconds, bool showMin) {
    const std::int64_t days = std::max<std::int64_t>(seconds, 0) / day;
    const std::int64_t rest = std::max<std::int64_t>(seconds, 0) % day;
    if (days > 0) return spanText("common_days_hours", days, rest / hour);
    if (!showMin) return fmt::format("{:02}:{:02}:{:02}", rest / hour, rest % hour / minute, rest % minute);
    return rest < hour ? fmt::format("{:02}:{:02}", rest / minute, rest % minute) : "59:59";
}

// Hours aren't carried over into days: 90,000 reads "25:00:00". Without `showHour` they are
// dropped only while they are 0.
std::string TimeUtil::getLetterTime(std::int32_t totalSeconds, bool showHour) {
    const auto hours = totalSeconds / hour, minutes = totalSeconds % hour / minute,
               seconds = totalSeconds % minute;
    if (!showHour && hours == 0) return fmt::format("{:02}:{:02}", minutes, seconds);
    return fmt::format("{:02}:{:02}:{:02}", hours, minutes, seconds);
}

std::string TimeUtil::GetFormattedTime(double seconds) {
    // Largest unit first, as the first that fits returns. A span has to exceed the unit: exactly
    // 86,400 seconds become 24 hours, not 1 day, and one second or less gives the text for none.
    for (auto [unit, key] : {std::pair<int, const char*>(day, "common_span_days"),
                             {hour, "common_span_hours"},
                             {minute, "common_span_minutes"},
                             {1, "common_span_seconds"}})
        if (seconds > unit) return spanText(key, static_cast<std::int64_t>(seconds / unit));
    return LocaleManager::L("common_span_none");
}

// Units have to be exceeded here too, so 60 stays "60" with the sign for seconds. Zero and
// negative values end up in the last line.
std::string TimeUtil::getFormatTimeStr(std::int32_t seconds) {
    if (seconds > day) return spanText("common_span_days", seconds / day);
    if (seconds > hour) return std::to_string(seconds / hour) + LocaleManager::L(EnumTextKey::common_hour);
    if (seconds > minute) return std::to_string(seconds / minute) + LocaleManager::L(EnumTextKey::common_min);
    return std::to_string(seconds) + LocaleManager::L(EnumTextKey::common_sec);
}

bool NetworkUtil::IsNetworkConnected() { return Phone::network() != Phone::Network::None; }

std::string NetworkUtil::getNetWorkType() {
    switch (Phone::network()) {
        case Phone::Network::None: return "noInternet";
        case Phone::Network::Cellular: return "cellular";
        case Phone::Network::LocalArea: return "wifi";
        case Phone::Network::Other: break;
    }
    return "unknow";
}
