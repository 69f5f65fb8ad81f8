#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/world/timer.h"

class ActivityBase;
class Text;

// The countdowns of events, on their icons and on their popups.

std::string leftTimeText(std::int64_t milliseconds);  // "01:02:05", or the word for "finished"
std::string leftDaysText(std::int64_t milliseconds);  // the same, but "1d 0h" from a day on

Timer everySecond(const Owner& owner, std::function<void()> refresh);  // and at once

Timer showEndsIn(Text& label, const ActivityBase& activity);  // "Ends in 01:02:05", while the label lives
