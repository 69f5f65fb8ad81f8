/*
 * Sets up the game against a server of its own, with the log captured for tests to search. Tests
 * log in, push messages through the server's realm and use catchUp() to wait until the game has
 * handled them. The log is shared between threads and is touched only under its lock.
 */
#pragma once

#include <gmock/gmock.h>

#include <mutex>

#include "engine/base/log.h"
#include "game/core/release_order.h"
#include "game/login/login_manager.h"
#include "game/net/messages/social.h"
#include "game/net/request.h"
#include "server/link/game_server.h"
#include "tests/ui/ui_test.h"
#include "tests/until.h"

// The game's side of the link, a server to talk to, and all that is logged meanwhile.
class NetTest : public UiTest {
protected:
    using Reason = NetManager::TimeoutReason;
    using Fault = GameServer::Fault;
    struct Feature : Entity {};

    NetTest() {
        Options::set("server.port", server.port());
        usualLog = captureLog([this](LogLevel, std::string_view line) {
            std::lock_guard guard(logLock);
            (log += line) += '\n';
        });
    }
    ~NetTest() override {
        // Comes before the log is handed back, so lines written during the release still reach
        // members that exist.
        ReleasedAtRestart::releaseAll();
        captureLog(usualLog);
    }

    static NetManager& net() { return NetManager::Instance(); }
    static bool spinnerShows() { return ui().netWaitController->isNetWaitingShow(); }

    void logIn() {
        LoginManager::Instance().Login({});
        ASSERT_TRUE(until([] { return LoginManager::Instance().IsLogin(); }));
        catchUp();
    }

    // Returns when all that the server has sent so far is handled.
    void catchUp() {
        // Declared before the asker, which therefore dies first and ends the request before this
        // variable goes.
        bool answered = false;
        Feature asker;
        // Works as a marker: its answer comes after everything sent earlier on the same
        // connection.
        request<S2CGetFriends>(asker, C2SGetFriends(), [&](auto& answer) { answered = bool(answer); });
        ASSERT_TRUE(until([&] { return answered; }));
    }

    void push(const Json& message) {
        server.with([&](Realm& realm) { realm.push("p1", message); });
        catchUp();
    }

    std::string logged() {
        std::lock_guard guard(logLock);
        return log;
    }

    std::function<void(LogLevel, std::string_view)> usualLog;
    std::mutex logLock;
    std::string log;
    GameServer server;
    Feature feature;
};
