#pragma once

#include <deque>
#include <mutex>
#include <optional>
#include <utility>

#include "engine/base/clock.h"

// What other threads bring for the main one, which hears of it from the next frame on and never in the middle of one: so
// the game plays the same however quick they are.
template <class T>
class Arrivals {
public:
    void bring(T thing) {  // any thread
        std::lock_guard guard(lock_);
        waiting_.emplace_back(Clock::frame(), std::move(thing));
    }

    std::optional<T> take() {  // the oldest
        std::lock_guard guard(lock_);
        if (waiting_.empty() || waiting_.front().first == Clock::frame()) return {};
        std::optional<T> oldest = std::move(waiting_.front().second);
        waiting_.pop_front();
        return oldest;
    }

private:
    std::mutex lock_;
    std::deque<std::pair<std::int64_t, T>> waiting_;  // with the frame in which it came
};
