/*
 * Tries the server that the game runs for itself on the same machine. A LocalServer reads the
 * options when it is constructed and sets the port to connect to, so the tests set their options
 * first and connect afterwards. What the server did is then read from its players.db in the data
 * folder.
 */
#include "services/local_server.h"

#include <ctime>

#include "tests/net/client_fixture.h"

using LocalServerTest = ClientTest;

TEST_F(LocalServerTest, RunsAsLongAsTheGameAndKeepsItsPlayersInTheDataFolder) {
    Options::set("server.alternate.host", "far.example");
    Options::set("content.url", "https://content.example");
    // Held in an optional so that the test can end the server while the client is still connected.
    std::optional<LocalServer> server(std::in_place);
    EXPECT_EQ(Options::text("server.alternate.host"), "");
    EXPECT_EQ(Options::text("content.url"), "https://content.example");

    connect(static_cast<int>(Options::number("server.port")));
    ASSERT_TRUE(until([this] { return accepted; }));
    login();
    server.reset();
    EXPECT_TRUE(until([this] { return !client->IsConnect(); }));
    // Opened after the server has ended, so what it finds was left in the file and not just in the
    // server's memory.
    Realm kept(Files::Path(Options::text("data")) / "server/players.db", "assets/tables");
    ASSERT_TRUE(kept.find("p1"));
    EXPECT_EQ(kept.find("p1")->udid, "device");
}

TEST_F(LocalServerTest, HasTheSettingsAndTheClockOfTheGame) {
    Options::set("island", 7);
    LocalServer server;
    // Before the login, so that the player is created ten days ahead.
    server.shiftClock(10 * 24 * 3600);
    connect(static_cast<int>(Options::number("server.port")));
    ASSERT_TRUE(until([this] { return accepted; }));
    login();
    Realm kept(Files::Path(Options::text("data")) / "server/players.db", "assets/tables");
    EXPECT_EQ(kept.find("p1")->island->id, 7);
    // creationTime is in milliseconds, std::time in seconds. Asking for more than 9 of the 10 days
    // leaves a day for the time the test takes.
    EXPECT_GT(kept.find("p1")->creationTime, std::time(nullptr) * 1000 + 9 * Realm::dayMs);
}

TEST_F(LocalServerTest, LeavesANamedServerAlone) {
    Options::set("server.host", "far.example");
    LocalServer server;
    EXPECT_EQ(Options::text("server.host"), "far.example");
    // No port means that no game server was started, yet the content still comes from this
    // machine.
    EXPECT_TRUE(Options::get("server.port").is_null());
    EXPECT_THAT(Options::text("content.url"), testing::StartsWith("http://127.0.0.1:"));
}

TEST_F(LocalServerTest, TheGameStartsWithoutIt) {
    // One program does not exist and the other ends at once with an error; neither may stop the
    // constructor or leave a host behind.
    for (const char* program : {"/nowhere/morwick-server", "/bin/false"}) LocalServer server(program);
    EXPECT_EQ(Options::text("server.host"), "");
}
