#include "game/content/screen_calls.h"

#include <utility>

#include "engine/base/log.h"

ScreenCalls screenCalls;

Flow<bool> askRetry(std::string text, WayOut wayOut) {
    constexpr double pause = 5;  // seconds, where nobody can be asked
    if (!screenCalls.showRetry) {
        logWarning("[Content] {}", text);
        co_await seconds(pause);
        co_return wayOut == WayOut::None;
    }
    struct Notice {
        ScreenCalls::Close close;
        ~Notice() {
            if (close) close();
        }
    } notice;
    Later<bool> answer;
    notice.close = screenCalls.showRetry(std::move(text), wayOut, [answer](bool again) { answer.set(again); });
    co_return co_await answer;
}

void WaitingHold::take() {
    if (!std::exchange(held_, true) && screenCalls.showWaiting) screenCalls.showWaiting();
}

void WaitingHold::release() {
    if (std::exchange(held_, false) && screenCalls.hideWaiting) screenCalls.hideWaiting();
}
