#include "engine/object.h"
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
    EXPECT_EQ(ask("logic.socialHandler.getGifts"), 2u);
    EXPECT_EQ(ask(std::string(300, 'r')), 0u);
    EXPECT_EQ(ask("logic.socialHandler.getFriends"), 3u);
    EXPECT_TRUE(until([this] { return replies.size() == 2; }));
    EXPECT_THAT(replies, ElementsAre("S2CGetGifts", "S2CGetFriends"));
}

TEST_F(ClientTest, TakesOnePackageInEachFixedStep) {
    GameServer server;
    connect(server);
    login();
    for (int i = 0; i < 3; ++i) ask("logic.socialHandler.getGifts");
    std::this_thread::sleep_for(50ms);
    for (std::size_t step = 1; step <= 3; ++step) {
        App::step(0.02);
        EXPECT_EQ(replies.size(), step);
    }
}

TEST_F(ClientTest, PushesGoToWhoeverListens) {
    GameServer server;
    connect(server);
    std::vector<std::string> heard;
    for (std::string name : {"first", "second"})
        client->on("onProtocol", nobody,
                   [&heard, name](const Json& push) { heard.push_back(name + push["type"].dump()); });
    login();
    server.with([](Realm& realm) { realm.push("p1", {{"type", "S2CPush"}}); });
    EXPECT_TRUE(until([&] { return heard.size() == 2; }));
    EXPECT_THAT(heard, ElementsAre("first\"S2CPush\"", "second\"S2CPush\""));
}

TEST_F(ClientTest, MessagesBeforeTheHandshakeAreDropped) {
    GameServer server;
    server.misbehave({Fault::Delay, 0.05}, "handshake");
    connect(server.port());
    ASSERT_TRUE(until([this] { return states.size() == 2; }));
    EXPECT_EQ(ask("connector.entryHandler.login"), 1u);
    ASSERT_TRUE(until([this] { return accepted; }));
    frames(10);
    EXPECT_TRUE(replies.empty());
}

TEST_F(ClientTest, ALossIsReportedOnce) {
    GameServer server;
    connect(server);
    login();
    server.misbehave({Fault::Close}, "getGifts");
    ask("logic.socialHandler.getGifts");
    ASSERT_TRUE(until([this] { return states.size() == 3; }));
    frames(10);
    EXPECT_THAT(states,
                ElementsAre(NetWorkState::CONNECTING, NetWorkState::CONNECTED, NetWorkState::DISCONNECTED));
    EXPECT_FALSE(client->IsConnect());
    EXPECT_TRUE(replies.empty());
    EXPECT_FALSE(Object::findShown("Socket"));
}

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
    client->request("logic.socialHandler.getGifts", Json::object(), [this](std::uint32_t, const Json&) {
        client->disconnect();
        client.reset();
    });
    EXPECT_TRUE(until([this] { return !client; }));
    frames(3);
}

TEST_F(ClientTest, HeartbeatsKeepTheLinkAliveAndFindItsEnd) {
    GameServer::Options options;
    options.sys = {{"heartbeat", 1}};
    GameServer server(options);
    connect(server);
    std::this_thread::sleep_for(2500ms);  // the game stands still, the link doesn't
    frames(3);
    EXPECT_TRUE(client->IsConnect());

    login();
    server.misbehave({Fault::Silence}, "getGifts");
    ask("logic.socialHandler.getGifts");
    std::this_thread::sleep_for(3500ms);
    frames(3);
    EXPECT_EQ(states.back(), NetWorkState::DISCONNECTED);
}

TEST_F(ClientTest, NobodyListens) {
    connect(1);
    EXPECT_TRUE(until([this] { return !errors.empty(); }));
    EXPECT_THAT(errors, ElementsAre(103));
    EXPECT_THAT(states, ElementsAre(NetWorkState::CONNECTING, NetWorkState::ERROR));
}

// A peer that takes the connection and says nothing must not hold up a single frame.
TEST_F(ClientTest, ASilentPeerTimesOut) {
    Listener silent({0}, [](asio::ip::tcp::socket socket) -> asio::awaitable<void> {
        co_await pause(60);
        socket.close();
    });
    ConnectionOptions tls;
    tls.UseTLS = true;
    connect(silent.port(), tls);
    auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < 10; ++i) App::step(0.9);
    EXPECT_THAT(states, ElementsAre(NetWorkState::CONNECTING));
    for (int i = 0; i < 3; ++i) App::step(0.9);
    EXPECT_LT(std::chrono::steady_clock::now() - start, 500ms);
    EXPECT_THAT(states, ElementsAre(NetWorkState::CONNECTING, NetWorkState::TIMEOUT));
}
