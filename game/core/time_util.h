#pragma once

#include <cstdint>
#include <string>

// The phone's clock, in milliseconds since 1970, and the texts of countdowns. A day begins at midnight UTC.
class TimeUtil {
public:
    static constexpr std::int64_t MILLISECS_PER_DAY = 86'400'000;
    static constexpr std::int32_t SecondsPerHour = 3'600;

    static std::int64_t getTimeStamp();
    static std::int32_t getDayByTs(std::int64_t ts);
    static bool IsSameDay(std::int64_t t1, std::int64_t t2);
    static std::int64_t getTomorrowTimestamp(std::int64_t nowTime);  // the next midnight
    static std::int32_t getSecondsLeftOfToday();

    // Countdowns
    static std::string second2String(std::int64_t seconds, bool showMin);  // "1d 3h", "01:02:05" or "02:05"
    static std::string getLetterTime(std::int32_t totalSeconds, bool showHour);  // "01:02:05", "02:05"
    // Durations in their largest unit
    static std::string GetFormattedTime(double seconds);        // "24h"
    static std::string getFormatTimeStr(std::int32_t seconds);  // "24 hours" in the player's language
};

// Whether and how the phone is connected.
class NetworkUtil {
public:
    static bool IsNetworkConnected();
    static std::string getNetWorkType();  // "wifi", "cellular", "noInternet" or "unknow"
};
