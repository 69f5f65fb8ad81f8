/*
 * Keeps the open alerts in a stack and shows the last one in a window. The window holds no state
 * of its own: showLastAlert builds it anew from the stack after each show, press or scene load.
 * Buttons are passed on by their title, so a tap and a test take the same way through press.
 */
#include "services/alert.h"

#include <algorithm>
#include <utility>

#include "engine/assets/scenes.h"
#include "engine/base/log.h"
#include "engine/platform/input.h"
#include "engine/widgets/widgets.h"

// Shows as many of its buttons as the alert has.
struct AlertView : Component {
    Field<Text> title{this, "title"};
    Field<Text> message{this, "message"};
    Fields<Button> buttons{this, "buttons"};
};
REGISTER_COMPONENT(AlertView);

struct OpenAlert {
    std::string title, message;
    std::vector<Alert::Button> buttons;
};
static std::vector<OpenAlert> openAlerts;  // the last one shows
static Ref<Object> window;

static void showLastAlert() {
    if (window) window->destroy();
    const Ref<Template> look = openAlerts.empty() ? nullptr : Resources::load<Template>("Alert");
    if (!look) return;
    const auto& [title, message, buttons] = openAlerts.back();
    window = look->instantiate();
    window->keepAcrossScenes();
    Scenes::onLoaded.listen(*window, [](auto&&...) { showLastAlert(); });  // or it would be covered
    AlertView& view = window->getOrAdd<AlertView>();
    Input::keepBack(view, [] {});  // it wants an answer
    view.title->setText(title);
    view.message->setText(message);
    // The view has a fixed set of buttons: with three of them and an alert of two, the third is
    // hidden. Buttons of the alert beyond the view's number don't appear.
    for (std::size_t i = 0; i < view.buttons.size(); ++i) {
        Button& button = view.buttons[i];
        button.object().setActive(i < buttons.size());
        if (i >= buttons.size()) continue;
        button.object().inChildren<Text>()->setText(buttons[i].title);
        button.onClick.listen(view, [title = buttons[i].title] { Alert::press(title); });
    }
}

void Alert::show(std::string title, std::string message, std::vector<Button> buttons) {
    logInfo("[Alert] {}: {}", title, message);
    // Must come before the moves below, as it compares titles. If there is no window, all earlier
    // alerts are dropped.
    std::erase_if(openAlerts, [&](const OpenAlert& alert) { return !window || alert.title == title; });
    openAlerts.push_back({std::move(title), std::move(message), std::move(buttons)});
    showLastAlert();
}

bool Alert::isShown() { return !openAlerts.empty(); }

void Alert::press(std::string_view button) {
    if (openAlerts.empty()) return;
    // The buttons are moved out because pop_back destroys the alert. The callback runs last, when
    // the stack is settled, so it can open another alert. A title that matches no button still
    // closes the alert.
    const std::vector<Button> closed = std::move(openAlerts.back().buttons);
    openAlerts.pop_back();
    showLastAlert();
    const auto found = std::ranges::find(closed, button, &Button::title);
    if (found != closed.end() && found->pressed) found->pressed();
}
