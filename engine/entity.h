#pragma once

#include <memory>
#include <type_traits>

// Anything with a life of its own: objects, components, assets and managers. Timers, tweens, flows,
// subscriptions and requests belong to an entity and end silently with it. Main thread only.
class Entity {
public:
    Entity(const Entity&) = delete;
    Entity& operator=(const Entity&) = delete;

    bool isAlive() const { return *alive_; }

protected:
    Entity() = default;
    virtual ~Entity() { endLife(); }

    // From here on every Ref to this entity reads as empty, though its memory may stay a little longer.
    void endLife() { *alive_ = false; }

private:
    template <class T>
    friend class Ref;
    std::shared_ptr<bool> alive_ = std::make_shared<bool>(true);
};

// A reference to an entity that reads as empty from the moment the entity is destroyed.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : target_(target) {
        if (target) alive_ = static_cast<const Entity*>(target)->alive_;
    }
    Ref(T& target) : Ref(&target) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.get())) {}

    T* get() const { return alive_ && *alive_ ? target_ : nullptr; }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }
    explicit operator bool() const { return get() != nullptr; }
    bool operator==(const Ref& other) const { return get() == other.get(); }
    bool operator==(const T* other) const { return get() == other; }

private:
    T* target_ = nullptr;
    std::shared_ptr<bool> alive_;
};

// Who a timer, tween, flow, subscription or request belongs to: any entity, or nobody.
using Owner = Ref<Entity>;
inline const Owner nobody;

// True while work started for this owner may still run: its owner lives, or it never had one.
class Lifeline {
public:
    Lifeline(const Owner& owner) : owner_(owner), owned_(static_cast<bool>(owner)) {}
    bool holds() const { return !owned_ || owner_; }
    Entity* owner() const { return owner_.get(); }

private:
    Owner owner_;
    bool owned_;
};
