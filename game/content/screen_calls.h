#pragma once

#include <functional>
#include <string>

#include "engine/motion/flow.h"

// What the content asks of the screens, which stand above it and set this at start-up. Without screens a
// failed step is repeated after a while.
struct ScreenCalls {
    using Close = std::function<void()>;
    std::function<Close(std::string text, std::function<void()> retry)>
        showRetry;                      // a notice with one button
    std::function<void()> showWaiting;  // one more holds the waiting spinner
    std::function<void()> hideWaiting;  // one less
};
extern ScreenCalls screenCalls;

// Shows the notice; the answer comes when the player wants another try. It closes with the flow that asks.
Flow<bool> askRetry(std::string text);

// Somebody's share in the waiting spinner: taken once however often it is asked for, and gone with its
// holder.
class WaitingHold {
public:
    WaitingHold() = default;
    WaitingHold(const WaitingHold&) = delete;
    WaitingHold& operator=(const WaitingHold&) = delete;
    ~WaitingHold() { release(); }

    void take();
    void release();

private:
    bool held_ = false;
};
