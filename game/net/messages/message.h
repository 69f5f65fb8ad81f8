#pragma once

#include <string>
#include <string_view>

#include "game/core/type_name.h"
#include "game/data/records/record.h"

// What requests and replies have in common.
class IProtocol {
public:
    virtual ~IProtocol() = default;

    virtual Str Route() const { return nullptr; }
    virtual Json ToJson() const { return Json::object(); }
    virtual void Execute() {}
    virtual void Parse(Source) {}

    virtual void keys(Keys&) {}
};

// A request: its route, and a body made of its keys.
//
//   struct C2SClaimBubbles : C2S {
//       List<Shared<Item>> bubbles;
//       Str Route() const override { return "logic.activityHandler.claimBubbles"; }
//       void keys(Keys& key) override { key("bubbles", bubbles); }
//   };
class C2S : public IProtocol {
public:
    Str Route() const override = 0;
    Json ToJson() const override { return writeRecord(*this); }
};

// A reply or a push. After a failure its keys are left at their defaults, but for those that the list marks
// as `always` or `onFailure`.
class S2C : public IProtocol {
public:
    int32_t errorCode = 0;  // 0 is success

    bool Succeed() const { return errorCode == 0; }
    int32_t getErrorCode() const { return errorCode; }
    void Parse(Source body) override;

    // A new, empty reply of the class named `type`; none when there is no such class.
    static Shared<S2C> Create(std::string_view type);
    // The body that the server sends.
    static Json write(const S2C& reply, std::string_view type);
};

using S2CFactory = Shared<S2C> (*)();
bool registerReply(std::string type, S2CFactory create);

// The base of every reply class, which makes it known under its own name:
//
//   struct S2CClaimBubbles : Reply<S2CClaimBubbles> {
//       List<Shared<Item>> bubbles;
//       void keys(Keys& key) override { key("bubbles", bubbles); }
//   };
template <class T>
class Reply : public S2C {
public:
    static Shared<S2C> Create() { return std::make_shared<T>(); }

private:
    static inline const bool registered = registerReply(typeName<T>(), &Create);
    template <const bool&>
    struct Use {};
    using Registered = Use<registered>;  // a class that nobody names elsewhere registers as well
};
