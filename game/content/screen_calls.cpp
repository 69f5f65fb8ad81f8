/*
 * Lets the content loaders ask for a retry and share the waiting spinner without knowing the
 * screens.
 */
#include "game/content/screen_calls.h"

#include <utility>

#include "engine/base/log.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"

ScreenCalls screenCalls;

// Sends a fresh event with just the chosen flag set.
static void tell(bool downloadError::*state) {
    downloadError event;
    event.*state = true;
    EventManager::Instance().TriggerEvent(EventKeys::DownloadingError, event);
}

Flow<bool> askRetry(std::string text, WayOut wayOut) {
    constexpr double pause = 5;  // seconds, where nobody can be asked
    if (!screenCalls.showRetry) {
        logWarning("[Content] {}", text);
        co_await seconds(pause);
        // With nobody to ask, the answer after the pause is yes, unless the caller has a way out;
        // then it is no.
        co_return wayOut == WayOut::None;
    }
    // Closes the notice however the flow ends, even if it is dropped while still waiting.
    struct Notice {
        ScreenCalls::Close close;
        ~Notice() {
            if (close) close();
        }
    } notice;
    Later<bool> answer;
    tell(&downloadError::abort);
    notice.close =
        screenCalls.showRetry(std::move(text), wayOut, [answer](bool again) { answer.set(again); });
    const bool again = co_await answer;
    if (again) tell(&downloadError::resume);
    co_return again;
}

void WaitingHold::take() {
    if (!std::exchange(held_, true) && screenCalls.showWaiting) screenCalls.showWaiting();
}

void WaitingHold::release() {
    if (std::exchange(held_, false) && screenCalls.hideWaiting) screenCalls.hideWaiting();
}
