#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/world/timer.h"

// What every countdown is made of. All times are milliseconds.

std::int64_t timeUntil(std::int64_t serverTime);  // 0 once it has come

std::string clockText(std::int64_t left);     // "01:02:05", and "00:00:00" at the end
std::string leftTimeText(std::int64_t left);  // the same, but the word for "finished" at the end
std::string leftDaysText(std::int64_t left);  // and "1d 0h" from a day on

Timer everySecond(const Owner& owner, std::function<void()> refresh);  // and at once
