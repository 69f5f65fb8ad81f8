/*
 * Runs the client against a game server in the same process, or against bare listeners that
 * misbehave on the wire. A test connects through the fixture, makes the server do something and
 * steps the game until the client has reported it. The server works on while the game stands
 * still, so some tests wait without stepping to let data pile up. What is compared is the recorded
 * states, errors and replies, usually as whole lists, so that a report too many fails as well.
 */
#include "engine/world/object.h"
#include "server/link/listener.h"
#include "tests/net/client_fixture.h"

using namespace pomelo;
using namespace std::chrono_literals;
using testing::ElementsAre;
using Fault = GameServer::Fault;

TEST_F(ClientTest, AsksAndIsAnswered) {
    GameServer server;
    connect(server);
    EXPECT_TRUE(client->IsConnect());
    EXPECT_THAT(states, ElementsAre(NetWorkState::CONNECTING, NetWorkState::CONNECTED));
    login();
    // The login took id 1. The route of 300 characters is refused with 0 and uses up no id, so the
    // next request gets 3.
    EXPECT_EQ(ask("logic.socialHandler.getGifts"), 2u);
    EXPECT_EQ(ask(std::string(300, 'r')), 0u);
    EXPECT_EQ(ask("logic.socialHandler.getFriends"), 3u);
    EXPECT_TRUE(until([this] { return replies.size() == 2; }));
    EXPECT_THAT(replies, ElementsAre("S2CGetGifts", "S2CGetFriends"));
}

// Replies are matched to requests by id, not by order: the second request is answered while the
// first still waits.
TEST_F(ClientTest, ALateReplyFindsItsRequest) {
    GameServer server;
    connect(server);
    login();
    server.misbehave({Fault::Delay, 0.2}, "getGifts");
    Json late;
    client->request("logic.socialHandler.getGifts", Json::object(),
                    [&](std::uint32_t, const Json& reply) { late = reply; });
    ask("logic.socialHandler.getFriends");
    ASSERT_TRUE(until([&] { return !replies.empty(); }));
    EXPECT_TRUE(late.is_null());
    // Lets the server's own time go by, which releases the delayed reply.
    server.pass(0.2);
    ASSERT_TRUE(until([&] { return !late.is_null(); }));
    EXPECT_EQ(late["type"], "S2CGetGifts");
    EXPECT_THAT(replies, ElementsAre("S2CGetFriends"));
}

TEST_F(ClientTest, TheServerKnowsNobodyWithoutADevice) {
    GameServer server;
    connect(server);
    Json refusal;
    client->request("connector.entryHandler.login", {{"udid", ""}},
                    [&](std::uint32_t, const Json& reply) { refusal = reply; });
    Json early;
    client->request("logic.socialHandler.getGifts", Json::object(),
                    [&](std::uint32_t, const Json& reply) { early = reply; });
    // The two requests above have callbacks of their own and add nothing to `replies`, so this
    // waits for the login's answer. The checks below count on the earlier answers having arrived
    // by then.
    login();
    EXPECT_EQ(refusal["errorCode"], 6);
    EXPECT_EQ(early["errorCode"], 1);
}

TEST_F(ClientTest, TakesOnePackageInEachFixedStep) {
    GameServer server;
    connect(server);
    login();
    // The loop after this sleeps without stepping the game, so the three answers can gather before
    // the client takes the first.
    for (int i = 0; i < 3; ++i) ask("logic.socialHandler.getGifts");
    while (server.requests("getGifts").size() < 3) std::this_thread::sleep_for(1ms);
    // Holds the number of replies at the last look. The condition allows at most one more each
    // time, then stores the new number and compares it with 3.
    std::size_t before = 0;
    EXPECT_TRUE(until([&] {
        EXPECT_LE(replies.size(), before + 1);
        return (before = replies.size()) == 3;
    }));
}

TEST_F(ClientTest, PushesGoToWhoeverListens) {
    GameServer server;
    connect(server);
    std::vector<std::string> heard;
    // Both listeners stay registered for the same route and are called in that order. `name` is
    // captured by value because it ends with its round of the loop.
    for (std::string name : {"first", "second"})
        client->on("onProtocol", nobody,
                   [&heard, name](const Json& push) { heard.push_back(name + push["type"].dump()); });
    login();
    server.with([](Realm& realm) { realm.push("p1", {{"type", "S2CPush"}}); });
    EXPECT_TRUE(until([&] { return heard.size() == 2; }));
    EXPECT_THAT(heard, ElementsAre("first\"S2CPush\"", "second\"S2CPush\""));
}

// CONNECTED comes before the handshake is answered, so even a request made from that event is too
// early. Dropped requests still use up ids: 1 and 2 are lost, the login takes 3 and the next
// request gets 4.
TEST_F(ClientTest, MessagesBeforeTheHandshakeAreDropped) {
    GameServer server;
    connect(server.port());
    EXPECT_EQ(ask("too.early"), 1u);
    client->NetWorkStateChangedEvent.listen(nobody, [this](NetWorkState state) {
        if (state == NetWorkState::CONNECTED) ask("still.too.early");
    });
    ASSERT_TRUE(until([this] { return accepted; }));
    login();
    EXPECT_THAT(server.requests("early"), testing::IsEmpty());
    EXPECT_EQ(ask("logic.socialHandler.getGifts"), 4u);
}

TEST_F(ClientTest, ALossIsReportedOnce) {
    for (Fault::Kind loss : {Fault::Close, Fault::Kick}) {
        GameServer server;
        connect(server);
        login();
        server.misbehave({loss}, "getGifts");
        ask("logic.socialHandler.getGifts");
        ASSERT_TRUE(until([this] { return states.size() == 3; }));
        // Gives a second report of the same loss the time to appear.
        frames(10);
        EXPECT_THAT(states, ElementsAre(NetWorkState::CONNECTING, NetWorkState::CONNECTED,
                                        NetWorkState::DISCONNECTED));
        EXPECT_FALSE(client->IsConnect());
        // The request that was open is dropped without a call to its callback.
        EXPECT_TRUE(replies.empty());
        EXPECT_FALSE(Object::findShown("Socket"));
    }
}

TEST_F(ClientTest, AServerMayGoAwayAndComeBack) {
    GameServer server;
    connect(server);
    server.goAway();
    ASSERT_TRUE(until([this] { return states.back() == NetWorkState::DISCONNECTED; }));
    // Takes the port rather than the server, as the other connect() would wait for a handshake
    // that can't come now.
    connect(server.port());
    ASSERT_TRUE(until([this] { return !errors.empty(); }));
    server.comeBack();
    connect(server);
    login();
}

// Only a loss that the game did not ask for shows up as DISCONNECTED.
TEST_F(ClientTest, ADeliberateEndIsNotReported) {
    GameServer server;
    connect(server);
    client->disconnect();
    frames(10);
    EXPECT_THAT(states, ElementsAre(NetWorkState::CONNECTING, NetWorkState::CONNECTED));
}

TEST_F(ClientTest, AReplyMayEndTheClient) {
    GameServer server;
    connect(server);
    login();
    // Drops the fixture's reference while the client is still delivering this reply, so the client
    // must not depend on that reference until the callback has returned. The frames afterwards run
    // without it.
    client->request("logic.socialHandler.getGifts", Json::object(), [this](std::uint32_t, const Json&) {
        client->disconnect();
        client.reset();
    });
    EXPECT_TRUE(until([this] { return !client; }));
    frames(3);
}

TEST_F(ClientTest, HeartbeatsKeepTheLinkAliveAndFindItsEnd) {
    GameServer::Options options;
    // One beat a second, so the sleep below spans more than two of them. Beats that depended on
    // frames would be missed.
    options.sys = {{"heartbeat", 1}};
    GameServer server(options);
    connect(server);
    std::this_thread::sleep_for(2500ms);  // the game stands still, the link doesn't
    frames(3);
    EXPECT_TRUE(client->IsConnect());

    login();
    // The connection stays open but the server says nothing more, so only the missing heartbeats
    // can reveal the end.
    server.misbehave({Fault::Silence}, "getGifts");
    ask("logic.socialHandler.getGifts");
    EXPECT_TRUE(until([this] { return states.back() == NetWorkState::DISCONNECTED; }));
}

// A refused connection ends in ERROR with a single exception code, unlike the silent peer below,
// which ends in TIMEOUT.
TEST_F(ClientTest, NobodyListens) {
    connect(1);
    EXPECT_TRUE(until([this] { return !errors.empty(); }));
    EXPECT_THAT(errors, ElementsAre(103));
    EXPECT_THAT(states, ElementsAre(NetWorkState::CONNECTING, NetWorkState::ERROR));
}

// A peer that takes the connection and says nothing must not hold up a single frame.
TEST_F(ClientTest, ASilentPeerTimesOut) {
    Listener silent({0}, [](asio::ip::tcp::socket socket) -> asio::awaitable<void> {
        co_await pause(3600);
        socket.close();
    });
    ConnectionOptions tls;
    // With TLS the client has to wait for the peer's part of the TLS handshake, which never comes.
    tls.UseTLS = true;
    connect(silent.port(), tls);
    // Ten steps of 0.9 make 9 seconds, besides the single frames, and the client is still trying.
    // Three more make 11.7, and it has given up.
    for (int i = 0; i < 10; ++i) frames(1), App::step(0.9);
    EXPECT_THAT(states, ElementsAre(NetWorkState::CONNECTING));
    for (int i = 0; i < 3; ++i) App::step(0.9);
    EXPECT_THAT(states, ElementsAre(NetWorkState::CONNECTING, NetWorkState::TIMEOUT));
}

namespace {

// A peer that sends these bytes one by one, whatever it is told, and then keeps the connection open.
Listener reciting(std::string script) {
    // The coroutine reads `script` from the closure, not from its own frame, so the handler must
    // live as long as the connection.
    return Listener({0}, [script](asio::ip::tcp::socket socket) -> asio::awaitable<void> {
        // Single bytes make the client put each package together from pieces.
        for (char byte : script) co_await socket.async_send(asio::buffer(&byte, 1), asio::use_awaitable);
        co_await pause(3600);
    });
}

std::string package(PackageType type, std::string_view body) { return PackageProtocol::encode(type, body); }

}  // namespace

TEST_F(ClientTest, SpeaksAsTheHandshakeSaysAndPassesOverNonsense) {
    const std::string push = "\7\1\2\x08\x96\1";
    // Only the push after the good handshake may be heard. It is understood through the
    // dictionary, where 258 is "news", and the schema with its uInt32 id. If the second handshake
    // with its empty sys replaced them, the push would be lost. In between come an unknown type,
    // an empty message and one that breaks off early. The kick at the end gives the third state to
    // wait for.
    Listener peer =
        reciting(package(PKG_DATA, push) +  // before the handshake
                 package(PKG_HANDSHAKE, R"({"code":500,"sys":{}})") +
                 package(PKG_HANDSHAKE, R"({"code":200,"sys":{"dict":{"news":258},"protos":{"server":{"news":
            {"id":{"option":"required","type":"uInt32","tag":1},"__tags":{"1":"id"}}}}}})") +
                 package(PKG_HANDSHAKE, R"({"code":200,"sys":{}})") +  // a second one changes nothing
                 package(PackageType(99), "?") + package(PKG_DATA, "") + package(PKG_DATA, "\7\1\2\x08") +
                 package(PKG_DATA, push) + package(PKG_KICK, ""));
    connect(peer.port());
    std::vector<std::string> heard;
    client->on("news", nobody, [&](const Json& news) { heard.push_back(news.dump()); });
    ASSERT_TRUE(until([this] { return states.size() == 3; }));
    EXPECT_THAT(heard, ElementsAre(R"({"id":150})"));
}

TEST_F(ClientTest, APeerThatFloodsIsCutOff) {
    // Atomic, as the peer may run on another thread than the test. Declared before the peer, so
    // that it outlives it.
    std::atomic<bool> cutOff = false;
    Listener peer({0}, [&](asio::ip::tcp::socket socket) -> asio::awaitable<void> {
        const std::string large = package(PKG_DATA, std::string(1 << 20, 'x'));
        asio::error_code failure;
        // Up to 200 packages of 1 MiB. The error goes into `failure` instead of being thrown, so
        // cutOff becomes true only if a write failed.
        for (int sent = 0; sent < 200 && !failure; ++sent)
            co_await asio::async_write(socket, asio::buffer(large),
                                       asio::redirect_error(asio::use_awaitable, failure));
        cutOff = bool(failure);
    });
    connect(peer.port());
    ASSERT_TRUE(until([this] { return states.size() >= 2; }));
    // The game isn't stepped here, so nothing takes packages out of the queue, and the link itself
    // has to stop the flood.
    EXPECT_TRUE(until([&] { return cutOff.load(); }, /*stepping=*/false));
}
