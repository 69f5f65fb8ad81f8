/*
 * Copies an object and what is alive below it in three passes: the tree with its bare components,
 * then the values of their declared fields, then World::create for all new components together.
 * Fields have to wait for the whole tree, since they may point at any node in it.
 */
#include <map>

#include "engine/world/fields.h"
#include "engine/world/object.h"
#include "engine/world/world.h"

namespace {

struct Copy {
    std::map<const Object*, Object*> objects;
    std::vector<std::pair<const Component*, Component*>> components;

    Object& make(const Object& from, Object* parent) {
        Object& made = Object::create(from.name(), parent);
        made.tag = from.tag;
        made.setLayout(from.layout());
        // Comes after the layout, because a position is stored as an offset from the anchor that
        // the layout and the new parent's size give.
        made.setPosition(from.position());
        made.setAngles(from.angles());
        made.setScale(from.scale());
        made.setActive(from.isActive());
        objects[&from] = &made;
        for (auto& component : from.components())
            if (component->isAlive())
                components.emplace_back(component.get(), &World::get().attach(made, component->hooks()));
        for (const Object* child : from.children())
            if (child->isAlive()) make(*child, &made);
        return made;
    }

    void bind() {
        auto counterpart = [this](Object& node) -> Object& {
            auto found = objects.find(&node);
            return found == objects.end() ? node : *found->second;
        };
        for (auto [from, made] : components) {
            Binding* b = Binding::first(*made);
            // Both components are of one class and declare their fields in the same order, so the
            // two lists pair up by position.
            for (Binding* other = Binding::first(*from); b && other; b = b->next(), other = other->next())
                b->copy(*other, counterpart);
        }
    }
};

}  // namespace

Object& Object::copy(Object* parent) const {
    Copy copy;
    Object& made = copy.make(*this, parent);
    copy.bind();
    std::vector<Component*> components;
    for (auto [from, component] : copy.components) components.push_back(component);
    World::get().create(components);
    return made;
}
