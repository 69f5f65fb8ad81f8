#pragma once

#include "engine/base/clock.h"

// Sets the wall clock to a Monday noon: nothing that is played depends on the day and hour of the run.
struct SameDay {
    SameDay() { Clock::shiftUtc(1'799'064'000'000 - Clock::utcMs()); }
};
