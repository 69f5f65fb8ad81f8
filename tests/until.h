#pragma once

#include <chrono>
#include <thread>

#include "engine/app.h"
#include "engine/base/clock.h"

// Fixed steps, one a frame, until the condition holds. The game's time passes ever more slowly meanwhile, so
// that none of its time-outs runs out only because the machine is busy.
template <class Condition>
bool until(Condition condition, bool stepping = true) {
    for (int step = 1; step <= 300; ++step) {
        if (stepping) App::step(Clock::fixedStep);
        if (condition()) return true;
        std::this_thread::sleep_for(std::chrono::milliseconds(step));
    }
    return false;
}

// For what must not happen.
inline void frames(int count) {
    until([&] { return --count <= 0; });
}
