/*
 * Logs a newcomer in with the events a test names and gives the test hands on both the client and
 * the server. Tests call startsWith first, because the events are read at login and SetUp does
 * nothing. Then they set records, advance the app in small steps, tap by name or place, and at the
 * end compare the client's totals with the booked ones.
 */
#pragma once

#include "game/activities/activity_manager.h"
#include "game/slot/reels/spin_button.h"
#include "game/slot/slot_manager.h"
#include "server/routes/events/event.h"
#include "tests/tap_place.h"
#include "tests/watching_test.h"

// A player in the events that a test asks for, whose records it can set.
class Collections : public WatchingTest {
protected:
    void SetUp() override {}
    [[nodiscard]] bool startsWith(const std::string& events) {
        server.with([&](Realm& realm) { realm.settings["events"] = events; });
        if (!logsIn()) return false;
        // Closing one popup can let the next come up, so the sweep is repeated after a pause.
        for (int round = 0; round < 4; ++round) {
            pause(1);
            for (UIPopupBase* popup : ui().object().allInChildren<UIPopupBase>(false)) popup->Close();
        }
        LocalStorage::SetInt("isRatedUs", 1);
        return true;
    }
    static UIManager& ui() { return UIManager::Instance(); }
    static void pause(double time) {
        for (; time > 0; time -= 0.05) App::step(0.05);
    }
    template <class T>
    static T& event() {
        // Throws if the event was not among those the test started with.
        return *ActivityManager::getAll<T>().at(0);
    }
    [[nodiscard]] static bool taps(const std::string& name, double after = 1.2) {
        if (!shows(name)) return false;
        pause(after);
        return command("tap " + name);
    }
    static void tapThroughGuide(int steps) {
        while (steps-- > 0) pause(1.2), tapPlace({0, 2.7f, 0});
    }
    template <class Screen>
    [[nodiscard]] static bool tapsInto() {
        if (!comes([] { return ui().ExistsUI<Screen>(); })) return false;
        pause(1);
        return tapPlace({0, -1.3f, 0});
    }
    static bool isFree() { return state()["touchLock"] == false; }
    [[nodiscard]] static bool comesToRest() {
        return comes(
            [] { return ui().PopupCount() == 0 && isFree() && game().slotManager->canLeaveSlotUI(false); });
    }
    // Whatever wants to be collected or opened, until only so many popups are left.
    [[nodiscard]] static bool collectsAll(int popupsLeft = 0) {
        // The pause comes before the check, so that a popup set off by the last tap is still
        // counted; a hundred rounds bound the wait.
        for (int most = 100; most > 0; --most) {
            pause(1.2);
            if (ui().PopupCount() <= popupsLeft && isFree()) return true;
            if (!command("tap btnCollect")) tapPlace({0, -3.3f, 0});
        }
        return false;
    }

    // Changes the event's record on both sides.
    void setRecord(const ActivityBase& activity, const std::function<void(ActivityData&)>& change) {
        // The change runs twice, first on the server's record and then on the client's, so it
        // should set values rather than depend on what it finds.
        onServer([&, id = activity.getActivityId()](Player& booked, Realm& realm) {
            for (const auto& joined : joinedEvents(booked, realm))
                if (joined->id() == id) change(joined->record()), joined->tell();
        });
        change(*activity.getActivityData());
    }
    void spinThreeBolts() {
        onServer([](Player& booked, Realm&) { booked.spinCount = 26; });  // by the newcomer's table
        tapPlaceOf(Object::findFirst<SpinButton>()->object());
    }
    void expectTheServersTotals() {
        onServer([](Player& booked, Realm&) {
            EXPECT_EQ(player().Coins(), booked.coins);
            EXPECT_EQ(player().Spins(), booked.spins);
            EXPECT_EQ(player().Tokens2(), booked.tokens2);
        });
    }
};
