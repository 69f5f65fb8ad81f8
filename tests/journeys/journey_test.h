#pragma once

#include "server/routes/events/event.h"
#include "tests/events/event_test.h"
#include "tests/tap_place.h"
#include "tests/watching_test.h"

// The game with an event that has a scene of its own, whose record on the server a test may set.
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
    // A box or a chest that waits: its button, or else the screen.
    static void tapAnything() {
        const Json buttons = state()["touchable"];
        if (ui().PopupCount() == 0) return;
        tap(buttons.empty() ? "320 200"
                            : fmt::format("{} {}", buttons.back()["x"].dump(), buttons.back()["y"].dump()));
    }
    [[nodiscard]] static bool opens(std::string_view popup) {
        return until([=] { return shows(popup); });
    }
    [[nodiscard]] static bool comesTo(const char* mode) {
        return until([=] { return state()["mode"] == mode && state()["touchLock"] == false; });
    }
    static void look(std::string_view name) {
        WatchingTest::picture(name);
        EXPECT_EQ(state()["blemishes"].dump(), "[]") << name;
    }
};
