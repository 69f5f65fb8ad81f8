/*
 * Translates between JSON objects and protobuf bytes, guided by descriptions that are themselves
 * JSON and arrive at run time. For writing, the message is first checked against its description
 * and then encoded field by field. For reading, each key's tag leads to a field name, whose
 * description says how to read the value. Nested messages go through the same functions again,
 * with their own description.
 */
#include "game/net/pomelo/protobuf.h"

#include <algorithm>
#include <cstdlib>

#include "game/net/pomelo/wire.h"

namespace pomelo {

namespace {

// Each level of nesting is another round of calls in MsgDecoder, so this bounds the stack that
// incoming bytes can use up.
constexpr int deepest = 100;  // messages inside messages

// These numbers are the low three bits of a field's key on the wire and can't be changed.
enum WireType { Varint = 0, EightBytes = 1, Counted = 2, FourBytes = 5 };

WireType wireType(std::string_view type) {
    if (type == "uInt32" || type == "int32" || type == "sInt32") return Varint;
    if (type == "double") return EightBytes;
    if (type == "float") return FourBytes;
    return Counted;  // texts and nested messages
}

// Repeated ones are written as one block.
bool isSimple(std::string_view type) {
    return wireType(type) != Counted || type == "uInt64" || type == "sInt64";
}

std::string text(const Json& value) { return value.is_string() ? value.get<std::string>() : ""; }

// Lenient on purpose of mixed input: the text "12" gives 12, text without a leading number gives
// 0, true gives 1, and null, arrays and objects give 0.
double number(const Json& value) {
    if (value.is_number()) return value.get<double>();
    if (value.is_string()) return std::strtod(value.get_ref<const std::string&>().c_str(), nullptr);
    return value.is_boolean() && value.get<bool>() ? 1 : 0;
}

template <class Int>
Int integer(const Json& value) {
    // The limits are applied while the value is still a double, because casting one that doesn't
    // fit is undefined. For a uint32, -5 becomes 0 and 5e9 becomes 4294967295.
    double limited =
        std::clamp<double>(number(value), std::numeric_limits<Int>::min(), std::numeric_limits<Int>::max());
    // Only NaN differs from itself. It can come from a text and passes through clamp unchanged, so
    // it is turned into 0 here.
    return limited == limited ? static_cast<Int>(limited) : 0;
}

struct Field {
    bool required, repeated;
    std::string type;
    std::uint32_t tag;

    explicit Field(const Json& description)
        : required(member(description, "option") == "required"),
          repeated(member(description, "option") == "repeated"),
          type(text(member(description, "type"))),
          tag(integer<std::uint32_t>(member(description, "tag"))) {}
};

// The description of a nested message, beside the fields that use it or shared by all routes. Null when
// unknown.
const Json& nested(const Json& protos, const Json& description, const std::string& type) {
    // The messages beside the field come first, so a local definition hides a shared one of the
    // same name.
    const Json& messages = member(description, "__messages");
    if (const Json& found = member(messages, type); !found.is_null()) return found;
    if (const Json& found = member(messages, "message " + type); !found.is_null()) return found;
    return member(protos, "message " + type);
}

// Lives for a single call and only refers to the descriptions. encode() doesn't report missing
// fields, so check() has to pass first.
class MsgEncoder {
public:
    explicit MsgEncoder(const Json& protos) : protos_(protos) {}

    // Walks the description and not the message, since only that way a missing required field
    // shows up. Nested messages are checked too, each element of a repeated one by itself.
    bool check(const Json& msg, const Json& description) const {
        for (auto& [name, about] : description.items()) {
            // Keys with this prefix hold the tables of nested messages and tags, not fields.
            if (name.starts_with("__")) continue;
            Field field(about);
            if (!msg.contains(name)) {
                if (field.required) return false;
                continue;
            }
            const Json& value = msg[name];
            const Json& inner = nested(protos_, description, field.type);
            if (inner.is_null() || isSimple(field.type)) continue;
            if (!field.repeated && !check(value, inner)) return false;
            // A repeated field whose value is no array passes, because encode() leaves it out.
            if (field.repeated && value.is_array())
                for (auto& element : value)
                    if (!check(element, inner)) return false;
        }
        return true;
    }

    // Fields are written in the order of the message's keys, and those without a description are
    // dropped. A value that is no object gives no bytes.
    std::string encode(const Json& msg, const Json& description) const {
        Encoder out;
        if (!msg.is_object()) return {};
        for (auto& [name, value] : msg.items()) {
            if (name.starts_with("__") || !description.contains(name)) continue;
            Field field(description[name]);
            if (!field.repeated) write(out, field, value, description);
            else if (!value.is_array() || value.empty()) continue;
            else if (isSimple(field.type)) {
                writeKey(out, field);
                // This counts elements, unlike packed fields in standard protobuf, which count
                // bytes. MsgDecoder::decode() expects the same.
                out.varint(static_cast<std::uint32_t>(value.size()));
                for (auto& element : value) writeSimple(out, field.type, element);
            } else
                for (auto& element : value) write(out, field, element, description);
        }
        return std::move(out.out);
    }

private:
    static void writeKey(Encoder& out, const Field& field) {
        // The shift binds tighter than the bitwise or: tag 3 with a string gives 3 << 3 | 2 = 26.
        out.varint(field.tag << 3 | wireType(field.type));
    }

    void write(Encoder& out, const Field& field, const Json& value, const Json& description) const {
        if (field.type == "string") {
            writeKey(out, field);
            // Other values are kept as their JSON text, so the number 5 arrives as "5", while null
            // becomes an empty text.
            out.text(value.is_string() ? value.get_ref<const std::string&>()
                     : value.is_null() ? ""
                                       : writeJson(value));
        } else if (isSimple(field.type)) {
            writeKey(out, field);
            writeSimple(out, field.type, value);
        } else if (const Json& inner = nested(protos_, description, field.type); !inner.is_null()) {
            writeKey(out, field);
            // The nested message is encoded into a string of its own first, because its length
            // goes ahead of its bytes.
            out.text(encode(value, inner));
        }
    }

    static void writeSimple(Encoder& out, std::string_view type, const Json& value) {
        if (type == "uInt32") out.varint(integer<std::uint32_t>(value));
        if (type == "int32" || type == "sInt32") out.zigzag(integer<std::int32_t>(value));
        if (type == "float") out.float32(static_cast<float>(number(value)));
        if (type == "double") out.float64(number(value));
    }

    const Json& protos_;
};

// decode() walks the fields of one message and read() takes one value, calling decode() again for
// a nested message. A failure inside is passed on by marking each outer reader as failed, so the
// whole message is refused.
class MsgDecoder {
public:
    explicit MsgDecoder(const Json& protos) : protos_(protos) {}

    // Nothing when the bytes end too early, nest too deep or hold what no description can mean.
    std::optional<Json> decode(std::string_view bytes, const Json& description, int depth = 0) const {
        if (depth > deepest) return {};
        Json msg = Json::object();
        Decoder in(bytes);
        const Json& tags = member(description, "__tags");
        while (!in.atEnd()) {
            std::uint32_t key = in.varint();
            // Tags are looked up as decimal text: key 26 is tag "3" with wire type 2.
            std::string name = text(member(tags, std::to_string(key >> 3)));
            const Json& about = member(description, name);
            if (about.is_null()) {
                // The wire type alone tells how long an unknown field is, so fields that the
                // description lacks don't spoil the rest.
                skip(in, key & 7);
                continue;
            }
            Field field(about);
            if (!field.repeated) {
                // When a single field comes more than once, the last value stays.
                if (auto value = read(in, field.type, description, depth)) msg[name] = std::move(*value);
                continue;
            }
            // Added to the message even when no element follows. Non-simple elements each bring
            // their own key, so the list may already exist from an earlier round.
            Json& list = msg[name];
            if (!list.is_array()) list = Json::array();
            // Simple elements follow one key and a count, others come one per key. Testing the
            // reader in each round stops a huge count as soon as the bytes run out.
            for (std::uint32_t left = isSimple(field.type) ? in.varint() : 1; left > 0 && in.ok(); --left)
                if (auto value = read(in, field.type, description, depth)) list.push_back(std::move(*value));
        }
        if (!in.ok()) return {};
        return msg;
    }

private:
    std::optional<Json> read(Decoder& in, const std::string& type, const Json& description, int depth) const {
        if (type == "uInt32") return in.varint();
        if (type == "int32" || type == "sInt32") return in.zigzag();
        if (type == "float") return in.float32();
        if (type == "double") return in.float64();
        if (type == "string") return std::string(in.text());
        if (isSimple(type)) {  // the 64-bit names have no encoding
            in.fail();
            return {};
        }
        std::string_view bytes = in.text();
        const Json& inner = nested(protos_, description, type);
        // The bytes are already consumed here, so a value of unknown type is left out and reading
        // goes on behind it.
        if (inner.is_null()) return {};
        auto value = decode(bytes, inner, depth + 1);
        if (!value) in.fail();
        return value;
    }

    static void skip(Decoder& in, int wireType) {
        switch (wireType) {
            case Varint: in.varint(); break;
            case EightBytes: in.bytes(8); break;
            case Counted: in.text(); break;
            case FourBytes: in.bytes(4); break;
            // Other wire types have no known length here, so there is no way to find the next
            // field.
            default: in.fail();
        }
    }

    const Json& protos_;
};

// Keeps both tables objects, so canEncode() and canDecode() simply find no route when the server
// sent none.
Json objectOr(Json value) { return value.is_object() ? std::move(value) : Json::object(); }

}  // namespace

Protobuf::Protobuf(Json encodeProtos, Json decodeProtos)
    : encodeProtos_(objectOr(std::move(encodeProtos))), decodeProtos_(objectOr(std::move(decodeProtos))) {}

std::optional<std::string> Protobuf::encode(const std::string& route, const Json& msg) const {
    const Json& description = member(encodeProtos_, route);
    MsgEncoder encoder(encodeProtos_);
    if (description.is_null() || !encoder.check(msg, description)) return {};
    return encoder.encode(msg, description);
}

std::optional<Json> Protobuf::decode(const std::string& route, std::string_view bytes) const {
    return MsgDecoder(decodeProtos_).decode(bytes, member(decodeProtos_, route));
}

}  // namespace pomelo
