#include "game/net/messages/message.h"

#include <map>

static std::map<std::string, S2CFactory, std::less<>>& factories() {
    static std::map<std::string, S2CFactory, std::less<>> all;
    return all;
}

bool registerReply(std::string type, S2CFactory create) {
    return factories().emplace(std::move(type), create).second;
}

Shared<S2C> S2C::Create(std::string_view type) {
    auto found = factories().find(type);
    return found == factories().end() ? nullptr : found->second();
}

void S2C::Parse(Source body) {
    Keys{body}("errorCode", errorCode);
    Keys all(body, !Succeed());
    keys(all);
}

Json S2C::write(const S2C& reply, std::string_view type) {
    Json body;
    Str name(type);
    Keys all = Keys::writer(body, !reply.Succeed());
    auto& filled = const_cast<S2C&>(reply);  // a writing pass only looks
    all.always()("type", name)("errorCode", filled.errorCode).onSuccess();
    filled.keys(all);
    return body;
}
