#pragma once

#include <functional>

#include "engine/motion/flow.h"

// The end of an effect, which plays whether or not anybody waits for it. It comes once, and has come already
// when there was nothing to show.
//   co_await effects.showRewardAnim(items, reason);
//   effects.showRewardAnim(items, reason).then(*this, [this] { Close(); });
class Finish {
public:
    void then(const Owner& owner, std::function<void()> callback) const;  // unless the owner is gone by then

    // For whoever plays the effect
    void reach() const { reached_.set(true); }
    std::function<void()> callback() const;  // reaches it

    bool await_ready() const { return reached_.await_ready(); }
    void await_suspend(std::coroutine_handle<> flow) const { reached_.await_suspend(flow); }
    void await_resume() const {}

private:
    Later<bool> reached_;
};
