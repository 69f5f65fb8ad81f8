#pragma once

#include <string>
#include <string_view>

#include "game/core/type_name.h"
#include "game/data/records/record.h"

// Requests and replies are records with a name. A family of them is a header that says what they carry and a
// source file that lists their JSON keys:
//
//   struct C2SClaimBubbles : C2S {                          void C2SClaimBubbles::keys(Keys& key) {
//       Items bubbles;                                          key("bubbles", bubbles);
//                                                           }
//       Str Route() const override {
//           return "logic.activityHandler.claimBubbles";
//       }
//       void keys(Keys& key) override;
//   };
//
//   struct S2CClaimBubbles : Reply<S2CClaimBubbles> {       void S2CClaimBubbles::keys(Keys& key) {
//       Items bubbles;                                          key("bubbles", bubbles);
//                                                           }
//       void keys(Keys& key) override;
//   };
class IProtocol {
public:
    virtual ~IProtocol() = default;

    virtual Str Route() const { return nullptr; }
    virtual Json ToJson() const { return Json::object(); }
    virtual void Execute() {}
    virtual void Parse(Source) {}
};

class C2S : public IProtocol {
public:
    Str Route() const override = 0;
    Json ToJson() const override;
    virtual bool allowed() const { return true; }  // to go out at all

    virtual void keys(Keys&) {}
};

// A request that is kept as its body, and made again from that.
template <class T>
struct StoredRequest : C2S {
    static constexpr Missing missing = Missing::Blank;
    static Shared<T> parse(Source body) { return readRecord<T>(body); }
};

// A reply or a push. After a failure its fields stay as they are, but for the keys marked as `always` or
// `onFailure`.
class S2C : public IProtocol {
public:
    int32_t errorCode = 0;  // 0 is success

    bool Succeed() const { return errorCode == 0; }
    int32_t getErrorCode() const { return errorCode; }
    std::string showErrorMsg() const;             // what the player reads
    virtual bool usable() const { return true; }  // false when it is stale or lacks what it is about
    virtual bool answers(const Json&) const { return true; }  // this request, of all that await its name
    void Parse(Source body) override;
    Json toBody() const;  // as the server sends it

    virtual const std::string& type() const = 0;  // the name of its class
    virtual void keys(Keys& key) = 0;

    // A new, empty reply of the class of that name; none when there is no such class.
    static Shared<S2C> Create(std::string_view type);
};

using S2CFactory = Shared<S2C> (*)();
void registerReply(const std::string& type, S2CFactory create);

// A reply class makes itself known under its own name where its keys are defined.
template <class T>
class Reply : public S2C {
public:
    static Shared<S2C> Create() { return std::make_shared<T>(); }
    static const std::string& Type() { return registration.type; }
    const std::string& type() const override { return registration.type; }

private:
    struct Registration {
        std::string type = typeName<T>();
        Registration() { registerReply(type, &Create); }
    };
    static inline const Registration registration;
};
