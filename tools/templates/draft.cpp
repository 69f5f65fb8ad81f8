#include "tools/templates/draft.h"

#include <algorithm>
#include <cctype>
#include <cstdio>
#include <vector>

#include "engine/fields.h"
#include "engine/widgets.h"

namespace {

// The class that a field wants on its node: the first of the known ones that it takes.
std::string widgetOf(Binding& field) {
    if (field.bind(Object::create("plain"))) return "Node";
    for (std::string_view name : ComponentClass::names()) {
        Object& node = Object::create("trial");
        node.add(name);
        if (field.bind(node)) return std::string(name);
    }
    return "Node";
}

std::string lower(std::string text) {
    std::ranges::transform(text, text.begin(), [](unsigned char c) { return char(std::tolower(c)); });
    return text;
}

// btnYes is the button of onClickYes.
bool belongs(const std::string& button, const std::string& action) {
    std::string wish = lower(action);
    for (const char* prefix : {"onclick", "on"})
        if (wish.starts_with(prefix)) {
            wish.erase(0, std::string_view(prefix).size());
            break;
        }
    return !wish.empty() && lower(button).find(wish) != std::string::npos;
}

}  // namespace

int draftTemplate(const std::string& className) {
    const ComponentClass* known = ComponentClass::find(className);
    if (!known) return std::fprintf(stderr, "There is no class %s.\n", className.c_str()), 1;
    Component* component = Object::create("draft").add(className);

    struct Item {
        std::string name, widget;
    };
    std::vector<Item> items;
    std::vector<std::string> actions;
    for (Binding* b = Binding::first(*component); b; b = b->next()) {
        if (b->kind() == Binding::Kind::Call) actions.emplace_back(b->name());
        else if (b->kind() != Binding::Kind::Setting) items.push_back({std::string(b->name()), widgetOf(*b)});
    }
    std::ranges::reverse(items);  // as declared
    std::ranges::reverse(actions);

    std::string name =
        className.ends_with("Controller") ? className.substr(0, className.size() - 10) : className;
    int y = int(items.size() + actions.size()) * 45;
    std::printf("<Node name=\"%s\" class=\"%s\" animator=\"popup\" anchor=\"stretch\">\n", name.c_str(),
                className.c_str());
    std::printf("  <Use template=\"Panel\" size=\"560 %d\">\n    <Use template=\"Title\"/>\n", 2 * y + 160);
    auto button = [&](const std::string& node, const std::string& action) {
        std::printf("    <Use template=\"GreenButton\" name=\"%s\" at=\"0 %d\" click=\"%s\"/>\n",
                    node.c_str(), y, action.c_str());
    };
    for (const Item& item : items) {
        if (item.widget == "Button") {
            auto action = std::ranges::find_if(actions, [&](auto& a) { return belongs(item.name, a); });
            button(item.name, action == actions.end() ? "" : *action);
            if (action != actions.end()) actions.erase(action);
        } else {
            const char* more = item.widget == "Text" ? " fontSize=\"32\" color=\"#5B2518\"" : "";
            std::printf("    <%s name=\"%s\" at=\"0 %d\" size=\"400 80\"%s/>\n", item.widget.c_str(),
                        item.name.c_str(), y, more);
        }
        y -= 90;
    }
    for (const std::string& action : actions) button("btn" + action, action), y -= 90;
    std::printf("  </Use>\n</Node>\n");
    return 0;
}
