#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/base/json.h"
#include "game/net/pomelo/protobuf.h"

namespace pomelo {

enum MessageType : std::uint8_t { MSG_REQUEST = 0, MSG_NOTIFY = 1, MSG_RESPONSE = 2, MSG_PUSH = 3 };

struct Message {
    MessageType type{};
    std::string route;
    std::uint32_t id = 0;  // of the request; 0 for pushes
    Json data;             // an object
};

// Writes and reads the bodies of data packages, by the route codes and message descriptions that the server
// gave in the handshake. It remembers the route of each request, because the response only carries its id.
class MessageProtocol {
public:
    static constexpr std::size_t MSG_Route_Limit = 255;  // bytes
    static constexpr int MSG_Route_Mask = 1;             // the route is sent as its code
    static constexpr int MSG_Type_Mask = 7;

    MessageProtocol(const Json& dict, Json encodeProtos, Json decodeProtos);

    // A request, or a notify when the id is 0. Nothing when the route is too long or a required field is
    // missing.
    std::optional<std::string> encode(std::string_view route, std::uint32_t id, const Json& msg);

    // A response or a push; nothing when it is neither, nobody waits for it or its body can't be read.
    std::optional<Message> decode(std::string_view body);

private:
    std::unordered_map<std::string, std::uint16_t> dict_;
    std::unordered_map<std::uint16_t, std::string> abbrs_;
    std::unordered_map<std::uint32_t, std::string> reqMap_;
    Protobuf protobuf_;
};

}  // namespace pomelo
