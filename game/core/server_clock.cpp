/*
 * Adds the run time since the last `set` to the time given there: set to 5,000 and asked two
 * seconds later, it says 7,000.
 */
#include "game/core/server_clock.h"

#include "engine/base/clock.h"
#include "game/core/saturate.h"

namespace {

std::int64_t toldTime = 0;
std::int64_t runTimeWhenTold = 0;

std::int64_t runTimeMs() { return static_cast<std::int64_t>(Clock::realTime() * 1000); }

}  // namespace

std::int64_t ServerClock::now() { return saturatedSum(toldTime, runTimeMs() - runTimeWhenTold); }

void ServerClock::set(std::int64_t serverTime) {
    toldTime = serverTime;
    runTimeWhenTold = runTimeMs();
}
