#include "services/alert.h"

#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "engine/widgets/widgets.h"

// Shows as many of its buttons as the alert has.
struct AlertView : Component {
    Field<Text> title{this, "title"};
    Field<Text> message{this, "message"};
    Fields<Button> buttons{this, "buttons"};
};
REGISTER_COMPONENT(AlertView);

static std::vector<Alert::Button> shown;
static Ref<Object> window;

static void showWindow(const std::string& title, const std::string& message) {
    const Ref<Template> look = Resources::load<Template>("Alert");
    if (!look) return;
    window = look->instantiate();
    window->keepAcrossScenes();
    AlertView& view = window->getOrAdd<AlertView>();
    view.title->setText(title);
    view.message->setText(message);
    for (std::size_t i = 0; i < view.buttons.size(); ++i) {
        Button& button = view.buttons[i];
        button.object().setActive(i < shown.size());
        if (i >= shown.size()) continue;
        button.object().inChildren<Text>()->setText(shown[i].title);
        button.onClick.listen(view, [title = shown[i].title] { Alert::press(title); });
    }
}

void Alert::show(std::string title, std::string message, std::vector<Button> buttons) {
    logInfo("[Alert] {}: {}", title, message);
    if (window) window->destroy();
    shown = std::move(buttons);
    showWindow(title, message);
}

bool Alert::isShown() { return !shown.empty(); }

void Alert::press(std::string_view button) {
    if (window) window->destroy();
    const auto closed = std::exchange(shown, {});
    const auto found = std::ranges::find(closed, button, &Button::title);
    if (found != closed.end() && found->pressed) found->pressed();
}
