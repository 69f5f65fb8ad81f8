#pragma once

#include "server/routes/events/event.h"
#include "tests/events/event_test.h"
#include "tests/watching_test.h"

// The game with a voyage or the road race, whose record on the server a test may set.
class JourneyTest : public EventTest {
protected:
    void onRecord(const std::function<void(ActivityData&)>& change) {
        onServer([&](Player& player, Realm& realm) { change(openEvents(player, realm).front()->record()); });
    }
    [[nodiscard]] static bool taps(const std::string& name) {
        if (!sees(name)) return false;
        pass(0.6);
        return tap(name);
    }
    [[nodiscard]] static bool comesTo(const char* mode) {
        return until([=] { return state()["mode"] == mode && state()["touchLock"] == false; });
    }
    static void look(std::string_view name) {
        WatchingTest::picture(name);
        EXPECT_EQ(state()["blemishes"].dump(), "[]") << name;
    }
};
