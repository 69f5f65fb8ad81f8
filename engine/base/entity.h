#pragma once

#include <memory>
#include <type_traits>

// Anything with a life of its own: objects, components, assets and managers. Timers, tweens, flows,
// subscriptions and requests belong to an entity and end silently with it. Main thread only.
class Entity {
public:
    Entity(const Entity&) = delete;
    Entity& operator=(const Entity&) = delete;

    bool isAlive() const { return alive_; }
    bool isReferenced() const { return life_.use_count() > 1; }  // by any Ref

protected:
    Entity() = default;
    virtual ~Entity() { endLife(); }

    // From here on every Ref to this entity reads as empty, though its memory may stay a little longer.
    void endLife() {
        alive_ = false;
        if (life_) *life_ = false;
    }

private:
    template <class T>
    friend class Ref;

    // What its Refs share; made with the first of them.
    const std::shared_ptr<bool>& life() const {
        if (!life_) life_ = std::make_shared<bool>(alive_);
        return life_;
    }

    bool alive_ = true;
    mutable std::shared_ptr<bool> life_;
};

// A reference to an entity that reads as empty from the moment the entity is destroyed.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : target_(target) {
        if (target) life_ = static_cast<const Entity*>(target)->life();
    }
    Ref(T& target) : Ref(&target) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ref(const Ref<U>& other) : target_(other.target_), life_(other.life_) {}

    T* get() const { return life_ && *life_ ? target_ : nullptr; }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }
    explicit operator bool() const { return get() != nullptr; }
    bool operator==(const Ref& other) const { return get() == other.get(); }
    bool operator==(const T* other) const { return get() == other; }

private:
    template <class U>
    friend class Ref;
    friend class Lifeline;
    T* target_ = nullptr;
    std::shared_ptr<bool> life_;
};

// Who a timer, tween, flow, subscription or request belongs to: any entity, or nobody.
using Owner = Ref<Entity>;
inline const Owner nobody;

// True while work started for this owner may still run: its owner lives, or it never had one.
class Lifeline {
public:
    Lifeline(const Owner& owner = nobody) : owner_(owner) {}
    bool holds() const { return !owner_.life_ || *owner_.life_; }
    Entity* owner() const { return owner_.get(); }

private:
    Owner owner_;
};
