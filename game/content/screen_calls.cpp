#include "game/content/screen_calls.h"

#include <utility>

#include "engine/base/log.h"
#include "engine/world/timer.h"

ScreenCalls screenCalls;

Later<bool> askRetry(std::string text) {
    constexpr double pause = 5;  // seconds, where nobody can be asked
    Later<bool> answer;
    auto retry = [answer] { answer.set(true); };
    if (screenCalls.showRetry) {
        screenCalls.showRetry(std::move(text), retry);
    } else {
        logWarning("[Content] {}", text);
        after(nobody, pause, retry);
    }
    return answer;
}

void WaitingHold::take() {
    if (!std::exchange(held_, true) && screenCalls.showWaiting) screenCalls.showWaiting();
}

void WaitingHold::release() {
    if (std::exchange(held_, false) && screenCalls.hideWaiting) screenCalls.hideWaiting();
}
