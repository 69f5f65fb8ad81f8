#pragma once

#include "game/core/server_clock.h"
#include "game/core/time_util.h"

// A number that belongs to the day on which it was set. From midnight on it reads as `otherwise` again, also in a
// game that stays open.
class OfToday {
public:
    explicit OfToday(int otherwise) : value_(otherwise), otherwise_(otherwise) {}

    OfToday& operator=(int value) {
        value_ = value;
        day_ = today();
        return *this;
    }
    operator int() const { return day_ == today() ? value_ : otherwise_; }

private:
    static int today() { return TimeUtil::getDayByTs(ServerClock::now()); }

    int value_, otherwise_;
    int day_ = 0;
};
