/*
 * Turns messages into the bodies of data packages and back. A body is a flag byte, the id for
 * requests and responses, the route as code or text, and then protobuf or JSON, depending on
 * whether the route has a description. Encoding a request stores its route under the id and
 * decoding the response takes it out again, so both must go through the same object.
 */
#include "game/net/pomelo/message.h"

#include "game/net/pomelo/wire.h"

namespace pomelo {

MessageProtocol::MessageProtocol(const Json& dict, Json encodeProtos, Json decodeProtos)
    : protobuf_(std::move(encodeProtos), std::move(decodeProtos)) {
    if (!dict.is_object()) return;
    for (auto& [route, code] : dict.items()) {
        // A code travels in two bytes, so a route whose code is outside 0 to 65535 stays out of
        // both maps and is sent as text.
        if (!code.is_number_integer() || code < 0 || code > 0xFFFF) continue;
        dict_[route] = code.get<std::uint16_t>();
        abbrs_[code.get<std::uint16_t>()] = route;
    }
}

std::optional<std::string> MessageProtocol::encode(std::string_view routeView, std::uint32_t id,
                                                   const Json& msg) {
    std::string route(routeView);
    if (route.size() > MSG_Route_Limit) return {};

    auto code = dict_.find(route);
    int type = id == 0 ? MSG_NOTIFY : MSG_REQUEST;
    Encoder message;
    // The type sits above the lowest bit: a request with a route code gives 0 << 1 | 1 = 1, a
    // notify with a written route 1 << 1 | 0 = 2.
    message.byte(static_cast<std::uint8_t>(type << 1 | (code != dict_.end() ? MSG_Route_Mask : 0)));
    if (id != 0) message.varint(id);
    if (code != dict_.end()) message.uInt16(code->second);
    else {
        message.byte(static_cast<std::uint8_t>(route.size()));
        message.out += route;
    }

    if (protobuf_.canEncode(route)) {
        auto body = protobuf_.encode(route, msg);
        if (!body) return {};
        message.out += *body;
    } else message.out += writeJson(msg);

    // Stored only once the body is written, so a failed encode leaves no request waiting.
    if (id != 0) reqMap_[id] = std::move(route);
    return std::move(message.out);
}

std::optional<Message> MessageProtocol::decode(std::string_view body) {
    Decoder in(body);
    int flag = in.byte();
    Message message;
    message.type = static_cast<MessageType>(flag >> 1 & MSG_Type_Mask);

    if (message.type == MSG_RESPONSE) {
        message.id = in.varint();
        // Taking the entry out means that a second response with the same id is dropped.
        auto request = reqMap_.extract(message.id);
        if (!request) return {};
        message.route = std::move(request.mapped());
    } else if (message.type == MSG_PUSH) {
        if (flag & MSG_Route_Mask) {
            auto route = abbrs_.find(in.uInt16());
            if (route == abbrs_.end()) return {};
            message.route = route->second;
        } else message.route = in.bytes(in.byte());
    } else return {};
    if (!in.ok()) return {};

    if (protobuf_.canDecode(message.route)) {
        auto data = protobuf_.decode(message.route, in.rest());
        if (!data) return {};
        message.data = std::move(*data);
    } else message.data = parseJson(in.rest());
    if (!message.data.is_object()) return {};
    return message;
}

}  // namespace pomelo
