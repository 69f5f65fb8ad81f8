#include "services/local_server.h"

#include "tests/net/client_fixture.h"

using LocalServerTest = ClientTest;

TEST_F(LocalServerTest, RunsAsLongAsTheGameAndKeepsItsPlayersInTheDataFolder) {
    Options::set("server.alternate.host", "far.example");
    Options::set("content.url", "https://content.example");
    std::optional<LocalServer> server(std::in_place);
    EXPECT_EQ(Options::text("server.alternate.host"), "");
    EXPECT_EQ(Options::text("content.url"), "https://content.example");

    connect(static_cast<int>(Options::number("server.port")));
    ASSERT_TRUE(until([this] { return accepted; }));
    login();
    server.reset();
    EXPECT_TRUE(until([this] { return !client->IsConnect(); }));
    Realm kept(Files::Path(Options::text("data")) / "server/players.json", "assets/tables");
    ASSERT_TRUE(kept.find("p1"));
    EXPECT_EQ(kept.find("p1")->udid, "device");
}

TEST_F(LocalServerTest, LeavesANamedServerAlone) {
    Options::set("server.host", "far.example");
    LocalServer server;
    EXPECT_EQ(Options::text("server.host"), "far.example");
    EXPECT_TRUE(Options::get("server.port").is_null());
    EXPECT_THAT(Options::text("content.url"), testing::StartsWith("http://127.0.0.1:"));
}

TEST_F(LocalServerTest, TheGameStartsWithoutIt) {
    for (const char* program : {"/nowhere/morwick-server", "/bin/false"}) LocalServer server(program);
    EXPECT_EQ(Options::text("server.host"), "");
}
