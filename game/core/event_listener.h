#pragma once

#include <bit>
#include <type_traits>
#include <typeinfo>

#include "engine/base/entity.h"

// What an event carries. Each kind of payload is a record of its own: see event_params.h.
struct IEventParam {
    virtual ~IEventParam() = default;
};

// A method of an owner, as it listens to an event. How the method is written says what it wants:
//   void onEnterSlot();                               every event
//   void onItemChanged(const ItemChangeEventParam&);  only events that carry this record
//   void onMasterChanged(const animParam*);           every event; null when it carries no such record
class EventListener {
public:
    template <class T, class Class>
    EventListener(T* owner, void (Class::*method)())
        : EventListener(static_cast<Class*>(owner), static_cast<Method>(method), callPlain) {}

    template <class T, class Class, class Param>
    EventListener(T* owner, void (Class::*method)(Param))
        : EventListener(static_cast<Class*>(owner),
                        std::bit_cast<Method>(static_cast<MethodWith<Param>>(method)), callWith<Param>) {}

    bool isAlive() const { return static_cast<bool>(owner_); }
    void operator()(const IEventParam* param) const {
        if (Entity* owner = owner_.get()) call_(*owner, method_, param);
    }
    bool operator==(const EventListener& other) const {
        return owner_ == other.owner_ && method_ == other.method_;
    }

private:
    using Method = void (Entity::*)();
    template <class Param>
    using MethodWith = void (Entity::*)(Param);
    using Call = void (*)(Entity&, Method, const IEventParam*);

    EventListener(Entity* owner, Method method, Call call) : owner_(owner), method_(method), call_(call) {}

    static void callPlain(Entity& owner, Method method, const IEventParam*) { (owner.*method)(); }

    template <class Param>
    static void callWith(Entity& owner, Method stored, const IEventParam* param) {
        using Record = std::remove_cvref_t<std::remove_pointer_t<Param>>;
        const bool fits = std::is_same_v<Record, IEventParam> || (param && typeid(*param) == typeid(Record));
        const auto* record = fits ? static_cast<const Record*>(param) : nullptr;
        const auto method = std::bit_cast<MethodWith<Param>>(stored);
        if constexpr (std::is_pointer_v<Param>) (owner.*method)(record);
        else if (record) (owner.*method)(*record);
    }

    Ref<Entity> owner_;
    Method method_;
    Call call_;
};
