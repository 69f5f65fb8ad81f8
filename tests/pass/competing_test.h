#pragma once

#include "server/routes/events/event.h"
#include "tests/store/store_test.h"
#include "tests/watching_test.h"

// A player in a pass or a race, whose time a test can end.
class CompetingTest : public StoreTest {
protected:
    CompetingTest() {
        server.with([](Realm& realm) { realm.settings["offers"] = "none"; });
    }

    static void picture(std::string_view name) { WatchingTest::picture(name); }
    static bool isLocked() { return ui().interactMask->IsHeld(); }
    static bool within(double seconds, const std::function<bool()>& condition) {
        for (; seconds > 0 && !condition(); seconds -= 0.1) pass(0.1);
        return condition();
    }
    static bool opens(std::string_view popupClass) {
        return within(15, [=] { return shows(popupClass); });
    }
    // The login of a reconnect brings the server's time.
    void skipUntil(int secondsBeforeTheEnd) {
        onServer([=](Player& player, Realm& realm) {
            realm.skip(joinedEvents(player, realm)[0]->record().endTime - realm.now() -
                       secondsBeforeTheEnd * 1000);
        });
        relogin();
    }
    void endsWhilePlaying() {
        skipUntil(6);
        onServer([](Player&, Realm& realm) { realm.skip(7000); });
        ASSERT_TRUE(command("minimise 7"));
    }
};
