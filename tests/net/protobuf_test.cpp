/*
 * Checks the protobuf codec against bytes written by hand, then by encoding and decoding again,
 * then with input it must refuse. One set of descriptions serves both directions, so what is
 * encoded can be decoded by the same object. A field's key is its tag times 8 plus the wire type,
 * which is how to read the bytes below.
 */
#include "game/net/pomelo/protobuf.h"

#include <gtest/gtest.h>

#include "game/net/pomelo/wire.h"

using pomelo::Protobuf;
using namespace std::string_literals;

namespace {

// Types are found in two places: Item among the "__messages" of its parent, Shared at the top
// level under "message Shared". Unknown is described nowhere. Tags from 16 up need a key of two
// bytes.
const Json protos = Json::parse(R"({
  "all": {
    "id": {"option": "required", "type": "uInt32", "tag": 1},
    "numbers": {"option": "repeated", "type": "uInt32", "tag": 2},
    "delta": {"option": "optional", "type": "sInt32", "tag": 3},
    "rate": {"option": "optional", "type": "float", "tag": 4},
    "exact": {"option": "optional", "type": "double", "tag": 5},
    "name": {"option": "optional", "type": "string", "tag": 6},
    "words": {"option": "repeated", "type": "string", "tag": 7},
    "item": {"option": "optional", "type": "Item", "tag": 8},
    "items": {"option": "repeated", "type": "Shared", "tag": 20},
    "long": {"option": "repeated", "type": "uInt64", "tag": 21},
    "lost": {"option": "optional", "type": "Unknown", "tag": 22},
    "__messages": {"Item": {"count": {"option": "required", "type": "int32", "tag": 1}, "__tags": {"1": "count"}}},
    "__tags": {"1": "id", "2": "numbers", "3": "delta", "4": "rate", "5": "exact", "6": "name", "7": "words",
               "8": "item", "20": "items", "21": "long", "22": "lost"}
  },
  "message Shared": {"inner": {"option": "optional", "type": "Shared", "tag": 1}, "__tags": {"1": "inner"}}
})");

const Protobuf protobuf(protos, protos);

std::optional<std::string> encode(const char* json) { return protobuf.encode("all", Json::parse(json)); }

}  // namespace

TEST(Protobuf, WireForm) {
    // 150 = 128 + 22, so 22 + 128 = 0x96 comes first, then 1. In the next line -1 is written as 1,
    // since signed values alternate: 0, -1, 1, -2. An array has one key, then its size, then the
    // bare values.
    EXPECT_EQ(encode(R"({"id":150})"), "\x08\x96\x01"s);
    EXPECT_EQ(encode(R"({"id":0,"delta":-1})"), "\x08\x00\x18\x01"s);
    EXPECT_EQ(encode(R"({"id":0,"numbers":[1,2],"unknown":1})"), "\x08\x00\x10\x02\x01\x02"s);
}

TEST(Protobuf, EveryTypeComesBack) {
    // Takes the limits of both integer types, empty strings and objects, and text beyond ASCII.
    // 1.5 is exact as a float, which 0.1 would not be, so the messages can be compared for
    // equality.
    Json msg = Json::parse(R"({"id":4294967295,"numbers":[0,300],"delta":-2147483648,"rate":1.5,"exact":0.1,
        "name":"Zoë","words":["a",""],"item":{"count":-7},"items":[{},{"inner":{"inner":{}}}]})");
    auto bytes = protobuf.encode("all", msg);
    ASSERT_TRUE(bytes);
    EXPECT_EQ(protobuf.decode("all", *bytes), msg);
}

TEST(Protobuf, RequiredFieldsMustBeThere) {
    // The third lacks a field only inside its item, and that refuses the whole message.
    for (const char* incomplete : {"{}", R"({"delta":1})", R"({"id":1,"item":{}})", "[]", "null"})
        EXPECT_FALSE(encode(incomplete)) << incomplete;
}

TEST(Protobuf, ValuesOfAnotherTypeAreConverted) {
    EXPECT_EQ(encode(R"({"id":"150","lost":{"a":1}})"), "\x08\x96\x01"s);
    // Negative numbers and null become 0 in an unsigned field, and the message is still sent.
    EXPECT_EQ(encode(R"({"id":-5})"), "\x08\x00"s);
    EXPECT_EQ(encode(R"({"id":null})"), "\x08\x00"s);
}

TEST(Protobuf, UnknownTagsArePassedOver) {
    Json known = {{"id", 1}};
    // One for each wire type: a varint, eight bytes, a counted text and four bytes, all with tag
    // 15. The last is tag 22, which is described but has an unknown type. Literals are split where
    // a digit would be read as part of the hex escape.
    for (std::string unknown : {"\x78\x05"s,
                                "\x79"
                                "12345678"s,
                                "\x7A\x02hi"s,
                                "\x7D"
                                "1234"s,
                                "\xB2\x01\x01x"s})
        EXPECT_EQ(protobuf.decode("all", unknown + "\x08\x01"), known);
}

TEST(Protobuf, BrokenBytesAreNoMessage) {
    // In order: no value, a varint too long for 32 bits, an array larger than its data, a text cut
    // short, an item broken inside, a float of one byte, another oversized array, and wire type 3.
    for (std::string broken :
         {"\x08"s, "\x08\xFF\xFF\xFF\xFF\xFF\x01"s, "\x10\xFF\xFF\xFF\xFF\x0F\x01"s, "\x32\x05hi"s,
          "\x42\x01\x08"s, "\x25\x01"s, "\xA8\x01\xFF\xFF\xFF\xFF\x0F"s, "\x7B"s})
        EXPECT_FALSE(protobuf.decode("all", broken)) << testing::PrintToString(broken);
}

TEST(Protobuf, NestingHasAnEnd) {
    std::string bytes;
    // Each round wraps the last result as the "inner" field, so every level is well formed and
    // only the depth can be refused.
    for (int depth = 0; depth < 300; ++depth) {
        pomelo::Encoder outer;
        outer.byte(0x0A);
        outer.text(bytes);
        bytes = outer.out;
    }
    EXPECT_FALSE(protobuf.decode("message Shared", bytes));
}
