/*
 * Builds the JSON text of the client's opening request and turns the server's answer into a Reply,
 * or into nothing when the answer lacks code 200 or a sys part.
 */
#include "game/net/pomelo/handshake.h"

#include <algorithm>

namespace pomelo {

namespace {

// Anything but an object becomes an empty one, so a Reply can be searched by key without checking
// its parts first.
Json object(const Json& value) { return value.is_object() ? value : Json::object(); }

}  // namespace

std::string HandShakeService::request(std::string_view clientType, const Json& user) {
    Json sys{{"version", Version}, {"type", clientType}};
    return writeJson({{"sys", std::move(sys)}, {"user", object(user)}});
}

std::optional<HandShakeService::Reply> HandShakeService::parse(std::string_view body) {
    const Json reply = parseJson(body);
    if (!reply.is_object() || !reply.contains("sys") || member(reply, "code") != 200) return {};

    const Json& sys = member(reply, "sys");
    const Json& protos = member(sys, "protos");
    const Json& heartbeat = member(sys, "heartbeat");
    // Limiting the number before the cast keeps it within int: -5 gives 0 and 100000 gives 86400.
    constexpr double longest = 24 * 3600;
    return Reply{
        .dict = object(member(sys, "dict")),
        .clientProtos = object(member(protos, "client")),
        .serverProtos = object(member(protos, "server")),
        .heartbeat =
            heartbeat.is_number() ? static_cast<int>(std::clamp(heartbeat.get<double>(), 0.0, longest)) : 0,
        .user = object(member(reply, "user")),
    };
}

}  // namespace pomelo
