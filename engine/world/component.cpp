/*
 * Keeps the table of component classes by name and passes a change of `enabled` on to the World.
 */
#include "engine/world/component.h"

#include <map>

#include "engine/world/world.h"

namespace {
auto& classes() {
    // Built on first use, because registrations run while statics are set up, in no fixed order
    // between source files.
    static std::map<std::string_view, const ComponentClass*> known;
    return known;
}
}  // namespace

void Component::setEnabled(bool enabled) {
    enabled_ = enabled;
    // Without an object there is nothing to refresh yet.
    if (object_) World::get().refresh(*this);
}

ComponentClass::ComponentClass(std::string_view name, const ComponentHooks& hooks) : hooks(hooks) {
    classes()[name] = this;
}

std::vector<std::string_view> ComponentClass::names() {
    std::vector<std::string_view> all;
    for (auto& [name, known] : classes()) all.push_back(name);
    return all;
}

const ComponentClass* ComponentClass::find(std::string_view name) {
    auto found = classes().find(name);
    return found == classes().end() ? nullptr : found->second;
}
