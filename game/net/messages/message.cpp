/*
 * Creates replies by class name and runs the keys of each message in both directions. Reply
 * classes register themselves at startup; later Create makes an empty reply and Parse fills it.
 */
#include "game/net/messages/message.h"

#include <map>

#include "game/net/net_error_code.h"

static std::map<std::string, S2CFactory, std::less<>>& factories() {
    // Built on first use, because registrations run during static initialisation, whose order
    // between source files is not fixed.
    static std::map<std::string, S2CFactory, std::less<>> all;
    return all;
}

// A name that is already there keeps its first factory, as emplace does not overwrite.
void registerReply(const std::string& type, S2CFactory create) { factories().emplace(type, create); }

Shared<S2C> S2C::Create(std::string_view type) {
    auto found = factories().find(type);
    return found == factories().end() ? nullptr : found->second();
}

Json C2S::ToJson() const { return writeRecord(*this); }

std::string S2C::showErrorMsg() const { return NetErrorCode::getDescription(errorCode); }

void S2C::Parse(Source body) {
    // Read on its own beforehand, since the pass below must know from the start whether the reply
    // is a failure.
    Keys{body}("errorCode", errorCode);
    Keys all(body, !Succeed());
    keys(all);
}

Json S2C::toBody() const {
    Json body;
    Keys all = Keys::writer(body, !Succeed());
    // The same keys method serves reading and writing, so it takes fields it could change and is
    // not const.
    auto& filled = const_cast<S2C&>(*this);  // a writing pass only looks
    Str name(type());
    // The closing onSuccess puts the mode back, or the message's own keys would all be written as
    // always.
    all.always()("type", name)("errorCode", filled.errorCode).onSuccess();
    filled.keys(all);
    return body;
}
