/*
 * Gives event tests a running game on island 3 and the steps they share. A test usually begins
 * with startsWith, which puts the events into the server's settings, logs in and clears the
 * screen. From there, pass moves the game's time, and the small readers tell what is on the
 * screen. Work on the server's side goes through server.with or onServer.
 */
#pragma once

#include "game/activities/activity_manager.h"
#include "game/activities/entrances/activity_entrance_base.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"
#include "game/flow/popup_order.h"
#include "game/flow/popup_turn.h"
#include "tests/game/game_test.h"
#include "tests/other_threads.h"

// The game on island 3 with the events that a test asks for.
class EventTest : public GameTest {
protected:
    EventTest() : GameTest(3) {}

    static ActivityManager& events() { return ActivityManager::Instance(); }
    static UIManager& ui() { return UIManager::Instance(); }

    void setEvents(const std::string& setting) {
        server.with([&](Realm& realm) { realm.settings["events"] = setting; });
    }
    // What the login itself shows is closed.
    [[nodiscard]] bool startsWith(const std::string& setting) {
        // The setting must be in place before the login, which is when the game hears of the
        // events.
        setEvents(setting);
        if (!logsIn()) return false;
        pass(2);
        // Closes the topmost popup first and gives the next a second to appear. The limit of 20
        // keeps a popup that returns each time from hanging the test.
        for (int most = 20; most > 0 && ui().PopupCount() > 0; --most) {
            ui().object().allInChildren<UIPopupBase>(false).back()->Close();
            pass(1);
        }
        return true;
    }
    // Game time, in which no answer of the servers comes late.
    static void pass(double seconds) {
        // Twenty steps of 0.05 make a second, so pass(2.5) runs 50. A rest below one step is cut
        // off.
        for (int steps = static_cast<int>(seconds * 20); steps > 0; --steps) App::step(0.05);
    }
    void relogin() {
        // Counted before the connections drop, so that the new login cannot be mistaken for an
        // earlier one.
        const std::size_t before = logins().size();
        server.dropConnections();
        ASSERT_TRUE(hearsLogins(before + 1));
        pass(3);
    }
    void expectTotalsOfServer() {
        // The game's totals are copied as the callback is made, before it runs on the server's
        // side.
        onServer([&, coins = profile().coins, spins = profile().spins](Player& player, Realm&) {
            EXPECT_EQ(coins, player.coins);
            EXPECT_EQ(spins, player.spins);
        });
    }

    // One step of a queue of popups, without those of other features.
    template <class Check>
    static Routine runStep(Check place) {
        // The step is a parameter, not a capture: parameters are kept in the coroutine's frame,
        // while the lambda itself is a temporary that is gone before the routine ends.
        return run(nobody, [](CheckStep step) -> Flow<> {
            const Turn turn;  // as the queue has it
            CheckRun run;
            co_await step(run);
        }(CheckSteps::of(place).steps[static_cast<std::size_t>(place)]));
    }

    static std::vector<ActivityEntranceBase*> icons() {
        return ui().object().allInChildren<ActivityEntranceBase>(false);
    }
    static bool tap(const std::string& name) { return command("tap " + name); }
    // Searches the popups' text for a part, so a short name also matches longer ones that contain
    // it.
    static bool shows(std::string_view popupClass) {
        return state()["popups"].dump().find(popupClass) != std::string::npos;
    }
    static std::string textOf(std::string_view name) {
        const Object* node = Object::findShown(name);
        // A text in place of null lets a comparison fail with a readable message.
        return node ? node->get<Text>()->text.get() : "(not shown)";
    }
};
