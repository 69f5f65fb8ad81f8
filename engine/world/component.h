#pragma once

#include <memory>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/entity.h"

class Object;
class Binding;
struct Pointer;
struct ComponentHooks;

// A piece of behaviour on an object. Override what you need; what you don't costs nothing in a frame.
class Component : public Entity {
public:
    Object& object() const { return *object_; }  // from `created` on, not yet in the constructor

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

    // Touches of the shown rectangle or collider of this object. A component that overrides one of the first
    // three takes the touch, one that overrides one of the others takes the drag; those below don't see it.
    virtual void pointerDown(const Pointer&) {}
    virtual void pointerUp(const Pointer&) {}
    virtual void pointerClick(const Pointer&) {}  // went up over the object where it went down
    virtual void dragBegin(const Pointer&) {}
    virtual void drag(const Pointer&) {}
    virtual void dragEnd(const Pointer&) {}

    const ComponentHooks& hooks() const { return *hooks_; }

private:
    friend class Object;
    friend class World;
    friend class Binding;
    Object* object_ = nullptr;
    const ComponentHooks* hooks_ = nullptr;
    Binding* bindings_ = nullptr;  // the declared fields, newest first: see fields.h
    bool enabled_ = true;
    bool created_ = false;
    bool running_ = false;  // between `shown` and `hidden`
    bool started_ = false;
    bool ended_ = false;
    unsigned char listed_ = 0;  // a bit for each list of the World that holds it
};

// What the engine knows of a component class: how to make one, and which of the operations it overrides.
struct ComponentHooks {
    std::unique_ptr<Component> (*make)();
    bool started, fixedUpdate, update, lateUpdate, touch, drag;

    template <class T>
    static const ComponentHooks& of();
};

#define OVERRIDES(T, name)                                                          \
    [] {                                                                            \
        if constexpr (requires { &T::name; })                                       \
            return !std::is_same_v<decltype(&T::name), decltype(&Component::name)>; \
        else return true; /* private or overloaded, so it is the class's own */     \
    }()
template <class T>
const ComponentHooks& ComponentHooks::of() {
    static constexpr ComponentHooks hooks{
        []() -> std::unique_ptr<Component> { return std::make_unique<T>(); },
        OVERRIDES(T, started),
        OVERRIDES(T, fixedUpdate),
        OVERRIDES(T, update),
        OVERRIDES(T, lateUpdate),
        OVERRIDES(T, pointerDown) || OVERRIDES(T, pointerUp) || OVERRIDES(T, pointerClick),
        OVERRIDES(T, dragBegin) || OVERRIDES(T, drag) || OVERRIDES(T, dragEnd)};
    return hooks;
}
#undef OVERRIDES

// Makes a component class known to the view templates by its name; one line in its source file:
//   REGISTER_COMPONENT(NoticeController);
struct ComponentClass {
    ComponentClass(std::string_view name, const ComponentHooks& hooks);
    static const ComponentClass* find(std::string_view name);
    static std::vector<std::string_view> names();

    const ComponentHooks& hooks;
};

#define REGISTER_COMPONENT(T) static const ComponentClass registered_##T(#T, ComponentHooks::of<T>())
