#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/json.h"

namespace pomelo {

// The first exchange on a connection: the client says what it is, the server how it will speak.
class HandShakeService {
public:
    static constexpr const char* Version = "0.3.0";

    struct Reply {
        Json dict;          // route to code
        Json clientProtos;  // descriptions of what the client sends
        Json serverProtos;  // and of what it receives
        int heartbeat = 0;  // seconds; 0: none
        Json user;
    };

    static std::string request(std::string_view clientType, const Json& user);
    static std::optional<Reply> parse(std::string_view body);  // nothing when the server refuses
};

}  // namespace pomelo
