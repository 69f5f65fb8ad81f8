#include "game/net/pomelo/handshake.h"

#include <algorithm>

namespace pomelo {

namespace {

Json object(const Json& from, std::string_view key) {
    auto found = from.find(key);
    return found != from.end() && found->is_object() ? *found : Json::object();
}

}  // namespace

std::string HandShakeService::request(std::string_view clientType, const Json& user) {
    Json sys{{"version", Version}, {"type", clientType}};
    return writeJson({{"sys", std::move(sys)}, {"user", user.is_object() ? user : Json::object()}});
}

std::optional<HandShakeService::Reply> HandShakeService::parse(std::string_view body) {
    Json reply = parseJson(body);
    if (!reply.is_object() || !reply.contains("sys") || reply.value("code", Json()) != 200) return {};

    Json sys = object(reply, "sys");
    Json protos = object(sys, "protos");
    Json heartbeat = sys.value("heartbeat", Json());
    constexpr double longest = 24 * 3600;
    return Reply{
        .dict = object(sys, "dict"),
        .clientProtos = object(protos, "client"),
        .serverProtos = object(protos, "server"),
        .heartbeat =
            heartbeat.is_number() ? static_cast<int>(std::clamp(heartbeat.get<double>(), 0.0, longest)) : 0,
        .user = object(reply, "user"),
    };
}

}  // namespace pomelo
