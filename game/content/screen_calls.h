#pragma once

#include <functional>
#include <string>

#include "engine/motion/flow.h"

enum class WayOut { None, Leave };

// What the content asks of the screens, which stand above it and set this at start-up. Without screens a
// failed step is repeated after a while.
struct ScreenCalls {
    using Close = std::function<void()>;
    using Answer = std::function<void(bool again)>;
    std::function<Close(std::string text, WayOut wayOut, Answer answer)> showRetry;  // a notice
    std::function<void()> showWaiting;  // one more holds the waiting spinner
    std::function<void()> hideWaiting;  // one less
};
extern ScreenCalls screenCalls;

// "Again, or leave?" Shows why something couldn't be had; true when the player wants another try. Only who
// can go on without it has a way out. The notice closes with the flow that asks.
Flow<bool> askRetry(std::string text, WayOut wayOut = WayOut::None);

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
