#pragma once

#include <memory>
#include <string_view>
#include <type_traits>

#include "engine/entity.h"

class Object;
class Binding;
struct Pointer;

// A piece of behaviour on an object. Override what you need; what you don't costs nothing in a frame.
class Component : public Entity {
public:
    Object& object() const { return *object_; }

    bool isEnabled() const { return enabled_; }
    void setEnabled(bool enabled);

    // In the order of a life. `created` runs before the call that adds the component returns; it may destroy
    // its own object. `started` runs once, before the first update on which the object is shown.
    virtual void created() {}
    virtual void shown() {}
    virtual void started() {}
    virtual void fixedUpdate() {}
    virtual void update(float /*seconds*/) {}
    virtual void lateUpdate(float /*seconds*/) {}
    virtual void hidden() {}
    virtual void destroyed() {}

    // Touches of the shown rectangle or collider of this object. A component that overrides one of them takes
    // the touch; others below don't see it.
    virtual void pointerDown(const Pointer&) {}
    virtual void pointerUp(const Pointer&) {}
    virtual void pointerClick(const Pointer&) {}  // went up over the object where it went down
    virtual void dragBegin(const Pointer&) {}
    virtual void drag(const Pointer&) {}
    virtual void dragEnd(const Pointer&) {}

private:
    friend class Object;
    friend class World;
    friend class Binding;
    Object* object_ = nullptr;
    bool enabled_ = true;
    bool started_ = false;
    Binding* bindings_ = nullptr;  // the declared fields, newest first: see fields.h
};

// Which of the per-frame and touch operations a class overrides, found out at compile time.
struct ComponentHooks {
    bool fixedUpdate, update, lateUpdate, touch;

    template <class T>
    static const ComponentHooks& of() {
        static constexpr ComponentHooks hooks{
            !std::is_same_v<decltype(&T::fixedUpdate), void (Component::*)()>,
            !std::is_same_v<decltype(&T::update), void (Component::*)(float)>,
            !std::is_same_v<decltype(&T::lateUpdate), void (Component::*)(float)>,
            !std::is_same_v<decltype(&T::pointerDown), void (Component::*)(const Pointer&)> ||
                !std::is_same_v<decltype(&T::pointerUp), void (Component::*)(const Pointer&)> ||
                !std::is_same_v<decltype(&T::pointerClick), void (Component::*)(const Pointer&)> ||
                !std::is_same_v<decltype(&T::dragBegin), void (Component::*)(const Pointer&)> ||
                !std::is_same_v<decltype(&T::drag), void (Component::*)(const Pointer&)> ||
                !std::is_same_v<decltype(&T::dragEnd), void (Component::*)(const Pointer&)>};
        return hooks;
    }
};

// Makes a component class known to the view templates by its name; one line in its source file:
//   REGISTER_COMPONENT(NoticeController);
struct ComponentClass {
    using Add = Component& (*)(Object&);
    ComponentClass(std::string_view name, Add add);
    static Add find(std::string_view name);
};

#define REGISTER_COMPONENT(T) \
    static const ComponentClass registered_##T { #T, [](Object& o) -> Component& { return o.add<T>(); } }
