/*
 * Turns the awaiting of a finish into plain callbacks: one to run after it, one that brings it
 * about.
 */
#include "game/hud/effects/finish.h"

namespace {

Flow<> callAt(Finish finish, std::function<void()> callback) {
    co_await finish;
    callback();
}

}  // namespace

void Finish::then(const Owner& owner, std::function<void()> callback) const {
    if (callback) run(owner, callAt(*this, std::move(callback)));
}

std::function<void()> Finish::callback() const {
    return [finish = *this] { finish.reach(); };
}
