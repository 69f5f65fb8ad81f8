/*
 * A test base with a realm that has no file, a fixed random seed and one player who is already
 * logged in.
 */
#pragma once

#include <gmock/gmock.h>

#include "server/realm.h"
#include "server/route.h"
#include "tests/same_day.h"

// Asks the server's routes as a logged-in player, without the network between.
class RealmTest : public testing::Test, private SameDay {
protected:
    explicit RealmTest(int startIsland = 1, Json settings = Json::object())
        : player(firstLogin(startIsland, std::move(settings))) {
        logIn();
    }

    Json ask(std::string_view route, Json body = Json::object()) {
        Request request{player, body, realm};
        return Route::answer(route, request);
    }
    Json logIn(Json body = Json::object()) { return ask("connector.entryHandler.login", std::move(body)); }
    // Counts seq up, so that no spin is taken for a repeat of the one before.
    Json spin(int bet = 1) { return ask("logic.slotsHandler.spin", {{"bet", bet}, {"seq", ++seq}}); }

    // Must stay declared before player, whose initializer calls firstLogin and already uses the
    // realm.
    Realm realm{"", "assets/tables"};
    Player& player;
    int seq = 0;

private:
    Player& firstLogin(int startIsland, Json settings) {
        realm.startIsland = startIsland;
        realm.settings = {{"events", "none"}, {"rivals", false}};
        // Applied last, so a test can bring back the events and rivals that are off by default.
        realm.settings.update(settings);
        realm.seed(1);
        return realm.login({{"udid", "phone"}});
    }
};
