#pragma once

#include <functional>
#include <memory>

#include "engine/base/entity.h"

// The handle of a timer. A timer runs in game time, goes on while its owner is hidden, and ends with it.
class Timer {
public:
    void cancel();      // harmless on an empty or finished one
    bool done() const;  // finished, cancelled or never started

    static void cancelAll();
    static void callDue();  // for App, once a frame

    struct State;
    Timer() = default;
    explicit Timer(std::shared_ptr<State> state) : state_(std::move(state)) {}

private:
    std::shared_ptr<State> state_;
};

// Calls once after so many seconds. 0 means the next frame, never this call.
Timer after(const Owner& owner, double seconds, std::function<void()> call);

// Calls again and again, for the first time after `seconds`.
Timer every(const Owner& owner, double seconds, std::function<void()> call);
