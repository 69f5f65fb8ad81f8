/*
 * Gives the analytics tests a clean start and turns the sink's files into short texts to compare.
 * A test starts the services, logs a player in, acts, and then reads with told() or events(),
 * which both go through calls(). Reading uses the lines up, so a test often reads once just to
 * drop what the start has written.
 */
#pragma once

#include <gmock/gmock.h>

#include <sstream>

#include "game/analytics/ab_test_manager.h"
#include "game/analytics/adjust_manager.h"
#include "game/analytics/firebase_manager.h"
#include "game/analytics/log_manager.h"
#include "game/core/release_order.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "tests/app_test.h"

using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::Not;

// A test that reads what the outside services have been told.
class AnalyticsTest : public AppTest {
protected:
    using Texts = std::vector<std::string>;

    AnalyticsTest() { LocalStorage::DeleteAll(); }
    // Runs before AppTest's own destructor. The managers outlive a test unless they are released
    // here, and AdjustManager needs its own call.
    ~AnalyticsTest() override {
        ReleasedAtRestart::releaseAll();
        AdjustManager::Release();
    }

    // Init() alone writes no events; the short play lets the answers that wait on the timer
    // arrive.
    static void startServices() {
        bridge().Init();
        play(0.1);
    }
    static void login(std::string_view profile) {
        KProfileManager::Instance().SetProfile(KProfile::Parse(parseJson(profile)));
    }

    // The calls to a service since the last look at it
    static std::vector<Json> calls(const std::string& service) {
        const Files::Path file = App::options().data + "/services/" + service + ".jsonl";
        std::istringstream lines(Files::exists(file) ? *Files::read(file) : "");
        // The sink appends from its second call on and makes the file again, so the next look
        // finds only newer calls. With no file the list is empty.
        Files::remove(file);
        std::vector<Json> all;
        for (std::string line; std::getline(lines, line);) all.push_back(parseJson(line));
        return all;
    }
    // Each as its texts: "setUserProperty edition release"
    static Texts told(const std::string& service) {
        Texts all;
        for (const Json& call : calls(service)) {
            std::string line;
            // Numbers are left out, so an amount in a call can't be checked through this text.
            for (const Json& value : call)
                if (value.is_string()) line += (line.empty() ? "" : " ") + value.get<std::string>();
            all.push_back(line);
        }
        return all;
    }
    // Each with its parameters but for the stamp: "reconnect type='start' value='0'"
    static Texts events() {
        Texts all;
        for (const Json& call : calls("analytics")) {
            if (call["call"] != "logEvent") continue;
            std::string line = call["name"];
            for (const auto& [name, value] : call["parameters"].items())
                if (name != "islandId" && name != "coins" && name != "spins" && name != "gems")
                    line += " " + name + "=" +
                            (value.is_string() ? "'" + value.get<std::string>() + "'" : writeJson(value));
            all.push_back(line);
        }
        return all;
    }

    static LogManager& log() { return LogManager::Instance(); }
    static FirebaseManager& bridge() { return FirebaseManager::Instance(); }
};
