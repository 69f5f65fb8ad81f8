#pragma once

#include <cstdlib>
#include <string_view>
#include <utility>
#include <vector>

#include "game/net/pomelo/handshake.h"
#include "game/net/pomelo/message.h"
#include "game/net/pomelo/package.h"

// What `tools/fuzz` feeds with any bytes, and the tests with the cases in fuzz_cases/NAME. A target fails by
// ending the program.
namespace fuzz {

using namespace pomelo;

inline void require(bool holds) {
    if (!holds) std::abort();
}

// A stream gives the same packages wherever it is cut, and they are all of it but an unfinished one.
inline void framing(std::string_view stream) {
    std::string whole, inPieces;
    MessageProtocol messages({{"onProtocol", 1}}, {}, {});
    messages.encode("a.b.c", 1, {});
    PackageProtocol().decode(stream, [&](const Package& package) {
        whole += PackageProtocol::encode(package.type, package.body);
        if (auto message = messages.decode(package.body)) require(message->data.is_object());
    });
    PackageProtocol cut;
    for (std::size_t at = 0, size = 1; at < stream.size(); at += size, size = size % 7 + 1)
        cut.decode(stream.substr(at, size), [&](const Package& package) {
            inPieces += PackageProtocol::encode(package.type, package.body);
        });
    require(stream.starts_with(whole) && inPieces == whole);
}

// What can be read can be written, and that can be read again.
inline void protobuf(std::string_view bytes) {
    static const Json protos = parseJson(R"({"message All": {
        "a": {"option": "optional", "type": "uInt32", "tag": 1}, "b": {"option": "repeated", "type": "sInt32", "tag": 2},
        "c": {"option": "optional", "type": "float", "tag": 3}, "d": {"option": "repeated", "type": "double", "tag": 4},
        "e": {"option": "optional", "type": "string", "tag": 5}, "f": {"option": "repeated", "type": "string", "tag": 6},
        "g": {"option": "optional", "type": "All", "tag": 7}, "h": {"option": "repeated", "type": "All", "tag": 8},
        "i": {"option": "repeated", "type": "uInt64", "tag": 9}, "j": {"option": "optional", "type": "None", "tag": 10},
        "__tags": {"1":"a", "2":"b", "3":"c", "4":"d", "5":"e", "6":"f", "7":"g", "8":"h", "9":"i", "10":"j"}}})");
    static const Protobuf codec(protos, protos);
    const auto message = codec.decode("message All", bytes);
    if (!message) return;
    const auto written = codec.encode("message All", *message);
    require(written && codec.decode("message All", *written));
}

// The reply to the handshake, a zero byte, and a message to be read by the codes and descriptions in it.
inline void handshake(std::string_view input) {
    const std::size_t end = input.find('\0');
    auto reply = HandShakeService::parse(input.substr(0, end));
    if (!reply) return;
    require(reply->heartbeat >= 0);
    MessageProtocol messages(reply->dict, reply->clientProtos, reply->serverProtos);
    messages.encode("r", 1, reply->user);
    if (auto message = messages.decode(input.substr(end + 1))) messages.encode("r", 0, message->data);
}

inline const std::vector<std::pair<std::string_view, void (*)(std::string_view)>> targets{
    {"framing", framing}, {"protobuf", protobuf}, {"handshake", handshake}};

}  // namespace fuzz
