/*
 * Works out a starting layout from a component's bindings alone. draftTemplate attaches a sample
 * of the class, and Draft does all its work in the constructor: it gathers the actions, writes the
 * fields, then gives a button to each action still left. A field's widget is found by trial,
 * binding it to samples of the known classes. The text and the height grow together as rows are
 * added, so both are read only once the Draft is built.
 */
#include "tools/templates/draft.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <vector>

#include "engine/widgets/clips.h"
#include "engine/world/fields.h"
#include "engine/world/world.h"

namespace {

const int rowHeight = 90;

// A component that is only looked at: it is never created, so none of its code runs.
Component& sample(std::string_view className) {
    return World::get().attach(Object::create("sample"), ComponentClass::find(className)->hooks);
}

// In the order of their declaration.
std::vector<Binding*> bindingsOf(const Component& component) {
    std::vector<Binding*> all;
    // Putting each one in front reverses the chain, which starts with the binding declared last.
    for (Binding* b = Binding::first(component); b; b = b->next()) all.insert(all.begin(), b);
    return all;
}

bool isField(const Binding* b) {
    return b->kind() == Binding::Kind::Node || b->kind() == Binding::Kind::Nodes;
}

// The class that a field wants on its node: of the known ones that it takes, the simplest.
std::string widgetOf(Binding& field) {
    // A field that accepts a bare object needs no component, so no class is tried for it.
    if (field.bind(Object::create("plain"))) return "Node";
    auto names = ComponentClass::names();
    // Shortest name first stands for simplest; the stable sort keeps names of equal length in
    // their given order.
    std::ranges::stable_sort(names, {}, &std::string_view::size);
    auto found = std::ranges::find_if(names, [&](auto name) { return field.bind(sample(name).object()); });
    return std::string(found == names.end() ? "Node" : *found);
}

std::string lower(std::string text) {
    std::ranges::transform(text, text.begin(), [](unsigned char c) { return char(std::tolower(c)); });
    return text;
}

// btnYes is the button of onClickYes.
bool belongs(const std::string& button, const std::string& action) {
    std::string wish = lower(action);
    // "onClickYes" becomes "yes", which is found in "btnyes"; "onClose" becomes "close". A bare
    // "on" leaves nothing, and is refused below because an empty string is found in every name.
    if (wish.starts_with("on")) wish.erase(0, wish.starts_with("onclick") ? 7 : 2);
    return !wish.empty() && lower(button).find(wish) != std::string::npos;
}

// One below the other, with what the classes of its fields need in turn.
class Draft {
public:
    explicit Draft(const Component& screen) {
        auto clips = Clips::load("popup");
        for (Binding* b : bindingsOf(screen)) {
            // Calls that the popup clips make themselves need no button.
            bool endsAClip = std::ranges::count(clips->all, b->name(), &Clip::call) > 0;
            if (b->kind() == Binding::Kind::Call && !endsAClip && b->name() != "close")
                actions_.emplace_back(b->name());
        }
        // Fields go first, since their buttons take matching actions out of actions_; the loop
        // after it would otherwise give those a second button.
        for (Binding* b : bindingsOf(screen))
            if (isField(b)) addField(*b, 2);
        for (const std::string& action : actions_) addButton("btn_" + action, action, 2);
    }

    std::string nodes;
    int height = 0;

private:
    void addField(Binding& field, int depth) {
        std::string name(field.name()), widget = widgetOf(field);
        if (widget == "Button") return addButton(name, takeAction(name), depth);

        std::vector<Binding*> inner;
        // The depth limit ends the recursion when a class has a field of its own kind.
        if (widget != "Node" && depth < 6) inner = bindingsOf(sample(widget));
        std::erase_if(inner, [](Binding* b) { return !isField(b) || b->optional(); });
        const char* look = widget == "Text"    ? R"( fontSize="32" color="#5B2518")"
                           : widget == "Image" ? R"( sprite="common_inset")"
                                               : "";
        line(depth, fmt::format(R"(<{} name="{}"{} size="400 80"{}{}>)", widget, name, place(depth), look,
                                inner.empty() ? "/" : ""));
        for (Binding* b : inner) addField(*b, depth + 1);
        if (!inner.empty()) line(depth, "</" + widget + ">");
    }

    void addButton(const std::string& name, const std::string& action, int depth) {
        std::string click = action.empty() ? "" : R"( click=")" + action + '"';
        line(depth, fmt::format(R"(<Use template="GreenButton" name="{}"{}{}/>)", name, place(depth), click));
    }

    std::string takeAction(const std::string& button) {
        auto found = std::ranges::find_if(actions_, [&](auto& action) { return belongs(button, action); });
        if (found == actions_.end()) return "";
        std::string action = *found;
        // Taken out so that no other button gets it; the copy above must come first, as erasing
        // ends the reference.
        actions_.erase(found);
        return action;
    }

    std::string place(int depth) {
        // Only the outermost rows are placed and counted: the first is at -90, the second at -180.
        // Nested nodes leave the height alone.
        return depth > 2 ? "" : fmt::format(R"( anchor="top" at="0 {}")", -(height += rowHeight));
    }
    void line(int depth, const std::string& text) { nodes += std::string(2 * depth, ' ') + text + "\n"; }

    std::vector<std::string> actions_;  // that have no button yet
};

}  // namespace

int draftTemplate(const std::string& className) {
    if (!ComponentClass::find(className)) return fmt::print(stderr, "There is no class {}.\n", className), 1;
    Draft draft(sample(className));
    // One row more than the content: three rows give 270 + 90 = 360. Without "Controller" in the
    // class name, rfind gives npos and the whole name is kept.
    fmt::print(R"(<Node name="{}" class="{}" animator="popup" anchor="stretch">
  <Use template="Panel" size="560 {}">
    <Use template="Title"/>
{}  </Use>
</Node>
)",
               className.substr(0, className.rfind("Controller")), className, draft.height + rowHeight,
               draft.nodes);
    return 0;
}
