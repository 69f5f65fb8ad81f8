#include "services/alert.h"

#include <algorithm>
#include <utility>

#include "engine/log.h"

static std::vector<Alert::Button> shown;

void Alert::show(std::string title, std::string message, std::vector<Button> buttons) {
    logInfo("[Alert] {}: {}", title, message);
    shown = std::move(buttons);
}

bool Alert::isShown() { return !shown.empty(); }

void Alert::press(std::string_view button) {
    const auto closed = std::exchange(shown, {});
    const auto found = std::ranges::find(closed, button, &Button::title);
    if (found != closed.end() && found->pressed) found->pressed();
}
