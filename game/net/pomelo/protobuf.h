#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/json.h"

namespace pomelo {

class Encoder;
class Decoder;

// Message bodies in the wire format of protobuf, for the routes that the server has described. A description
// names each field with its option, type and tag; "__messages" holds those of nested messages and "__tags"
// the names by tag.
class Protobuf {
public:
    Protobuf(Json encodeProtos, Json decodeProtos);

    bool canEncode(const std::string& route) const { return encodeProtos_.contains(route); }
    bool canDecode(const std::string& route) const { return decodeProtos_.contains(route); }

    std::optional<std::string> encode(const std::string& route,
                                      const Json& msg) const;  // none: a required field misses
    std::optional<Json> decode(const std::string& route, std::string_view bytes) const;  // none: broken bytes

private:
    Json encodeProtos_;
    Json decodeProtos_;
};

}  // namespace pomelo
