/*
 * Checks the bytes of the link at three levels: packages cut out of a stream, messages read from
 * package bodies, and the JSON of the handshake. Expected bytes are written out by hand, so an
 * encoder and decoder that are wrong in the same way still fail. A MessageProtocol keeps state
 * between calls: encoding a request stores its route under its id, and decoding the response uses
 * that up.
 */
#include <gmock/gmock.h>

#include "game/net/pomelo/handshake.h"
#include "game/net/pomelo/message.h"
#include "game/net/pomelo/package.h"

using namespace pomelo;
using namespace std::string_literals;
using testing::ElementsAre;

namespace {

// Takes int, since a list of char would refuse values such as 0xAC as narrowing.
std::string text(std::initializer_list<int> bytes) { return {bytes.begin(), bytes.end()}; }

std::vector<std::string> bodies(const std::string& stream, std::size_t pieceSize) {
    std::vector<std::string> whole;
    // One decoder serves all the pieces, because the start of a cut package has to be kept until
    // the next piece.
    PackageProtocol framing;
    for (std::size_t at = 0; at < stream.size(); at += pieceSize)
        framing.decode(std::string_view(stream).substr(at, pieceSize),
                       [&](Package package) { whole.push_back(std::move(package.body)); });
    return whole;
}

}  // namespace

TEST(Framing, PackagesAreWholeWhereverTheStreamIsCut) {
    EXPECT_EQ(PackageProtocol::encode(PKG_HEARTBEAT), text({3, 0, 0, 0}));
    // 70,000 is more than two bytes can count, so the third length byte is used as well. The
    // stream ends in three of the four header bytes, which must give no package.
    std::string large(70'000, 'x');
    std::string stream = PackageProtocol::encode(PKG_DATA, "one") + PackageProtocol::encode(PKG_HEARTBEAT) +
                         PackageProtocol::encode(PKG_DATA, large) + "\4\0\0"s;
    for (std::size_t pieceSize : {1, 2, 3, 5, 1024, 100'000})
        EXPECT_THAT(bodies(stream, pieceSize), ElementsAre("one", "", large)) << pieceSize;
}

TEST(Framing, RequestsAndNotifies) {
    MessageProtocol plain({}, {}, {});
    const std::string guide = "logic.logicHandler.setGuideFinish";
    // Id 0 makes a notify, which carries no id: 2 is the kind 1 shifted left by one, and 33 is the
    // length of the route. That length has a single byte, hence the limit of 255 below.
    EXPECT_EQ(plain.encode(guide, 0, Json::object()), text({2, 33}) + guide + "{}");
    EXPECT_TRUE(plain.encode(std::string(255, 'r'), 1, {}));
    EXPECT_FALSE(plain.encode(std::string(256, 'r'), 1, {}));

    MessageProtocol coded({{"short", 1}, {"wrong", "code"}, {"high", 70000}}, {}, {});
    // The low bit of the first byte says that the route is a two-byte code, here 0 1. The id goes
    // out seven bits at a time, lowest first: 300 = 2 * 128 + 44, so 44 + 128 = 0xAC, then 2. A
    // code that is no number is ignored, and "wrong" travels as text.
    EXPECT_EQ(coded.encode("short", 300, Json::object()), text({1, 0xAC, 2, 0, 1}) + "{}");
    EXPECT_EQ(coded.encode("wrong", 1, Json::object()), text({0, 1, 5}) + "wrong{}");
}

TEST(Framing, OneResponseForEachRequest) {
    MessageProtocol protocol({{"onProtocol", 1}}, {}, {});
    // A response carries only the id, so its route comes from this call. The second response with
    // id 300 finds nothing and is refused.
    protocol.encode("a.b.c", 300, {});
    auto response = protocol.decode(text({4, 0xAC, 2}) + R"({"type":"X"})");
    ASSERT_TRUE(response);
    EXPECT_EQ(response->id, 300u);
    EXPECT_EQ(response->route, "a.b.c");
    EXPECT_EQ(response->data["type"], "X");
    EXPECT_FALSE(protocol.decode(text({4, 0xAC, 2}) + "{}"));

    EXPECT_EQ(protocol.decode(text({7, 0, 1}) + "{}")->route, "onProtocol");
    EXPECT_EQ(protocol.decode(text({6, 2}) + "hi{}")->route, "hi");
}

TEST(Framing, WhatIsNoMessageIsNone) {
    MessageProtocol protocol({{"a", 1}}, {}, {});
    // In order: nothing, no id, id 0, an id never asked, an unknown code, half a code, a route
    // longer than the rest, four bodies that are no JSON object, a request, a notify, an unknown
    // kind, an id without end, and very deep nesting.
    for (std::string body :
         {""s, text({4}), text({4, 0}) + "{}", text({4, 9}) + "{}", text({7, 0, 2}) + "{}", text({7, 0}),
          text({6, 9}) + "a{}", text({6, 1}) + "a{", text({6, 1}) + "a[]", text({6, 1}) + "a",
          text({0, 1, 1}) + "a{}", text({2, 1}) + "a{}", text({14, 1}) + "a{}",
          text({4, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF}), text({6, 1}) + "a" + std::string(100'000, '[')})
        EXPECT_FALSE(protocol.decode(body)) << testing::PrintToString(body.substr(0, 20));
}

// Reading it would hold up the game for minutes.
TEST(Framing, AnObjectOfEndlessMembersIsNoMessage) {
    auto push = [](int members) {
        std::string body = text({6, 1}) + "a{";
        for (int i = 0; i < members; ++i) body += '"' + std::to_string(i) + "\":0,";
        // Turns the last comma into the closing brace, so the size is all that can be refused.
        body.back() = '}';
        return MessageProtocol({}, {}, {}).decode(body);
    };
    EXPECT_TRUE(push(3'000));
    EXPECT_FALSE(push(1'000'000));
}

TEST(HandShake, SaysWhatTheClientIs) {
    EXPECT_EQ(HandShakeService::request("some-client", {}),
              R"({"sys":{"version":"0.3.0","type":"some-client"},"user":{}})");
}

// Acceptance takes both the code 200 and a "sys" key. The key may hold null, as the next case
// shows, and then the defaults apply.
TEST(HandShake, TakesOnlyAnAcceptingAnswer) {
    for (const char* refused :
         {"", "{}", "[200]", R"({"code":200})", R"({"code":500,"sys":{}})", R"({"sys":{}})"})
        EXPECT_FALSE(HandShakeService::parse(refused)) << refused;

    auto odd = HandShakeService::parse(R"({"code":200,"sys":null,"user":3})");
    ASSERT_TRUE(odd);
    EXPECT_EQ(odd->heartbeat, 0);
    EXPECT_EQ(odd->user, Json::object());

    // The heartbeat is held between 0 and 86400 seconds, and what is no number counts as 0.
    for (auto [sent, seconds] : {std::pair{"5", 5}, {"-1", 0}, {"1e99", 86400}, {"\"x\"", 0}})
        EXPECT_EQ(HandShakeService::parse(R"({"code":200,"sys":{"heartbeat":)"s + sent + "}}")->heartbeat,
                  seconds);
}
