/*
 * Gives tests a pomelo client and records what it reports: its states, exception codes and the
 * types of its replies. A test calls connect() first and then usually login(), which wait by
 * stepping the game until the answer is there.
 */
#pragma once

#include <gmock/gmock.h>

#include "game/net/pomelo/client.h"
#include "server/link/game_server.h"
#include "tests/app_test.h"
#include "tests/until.h"

// A client in a running game, and what it reports.
class ClientTest : public AppTest {
protected:
    // Returns without waiting, for tests where no handshake is expected. It replaces the client
    // and clears the states, but errors and replies stay.
    void connect(int port, pomelo::ConnectionOptions options = {}) {
        states.clear();
        accepted = false;
        client = std::make_shared<pomelo::PomeloClient>("test-client");
        // Listens before InitClient, so that the first CONNECTING is recorded too.
        client->NetWorkStateChangedEvent.listen(
            nobody, [this](pomelo::NetWorkState state) { states.push_back(state); });
        client->OnExceptionEvent.listen(nobody,
                                        [this](int code, const std::string&) { errors.push_back(code); });
        client->InitClient(
            "127.0.0.1", port, [this] { client->connect([this](const Json&) { accepted = true; }); },
            std::move(options));
    }
    void connect(GameServer& server) {
        connect(server.port());
        // A failed ASSERT leaves only this helper, not the test that called it.
        ASSERT_TRUE(until([this] { return accepted; }));
    }

    // Needs `replies` to be empty, or the wait ends at once. It uses up one request id.
    void login() {
        client->request("connector.entryHandler.login", {{"udid", "device"}},
                        [this](std::uint32_t, const Json& reply) { replies.push_back(reply["type"]); });
        ASSERT_TRUE(until([this] { return !replies.empty(); }));
        replies.clear();
    }
    std::uint32_t ask(const std::string& route) {
        return client->request(route, Json::object(), [this](std::uint32_t, const Json& reply) {
            replies.push_back(reply["type"]);
        });
    }

    std::shared_ptr<pomelo::PomeloClient> client;
    std::vector<pomelo::NetWorkState> states;
    std::vector<int> errors;
    std::vector<std::string> replies;
    bool accepted = false;
};
