/*
 * Plays the app through commands and compares what the client shows with what the server holds.
 * Tests adjust the server first, then log in and move from screen to screen with taps() and
 * opens(), which wait for a state instead of a fixed time. Both return false when it doesn't come,
 * so steps can be chained with && and stop at the first that fails.
 */
#pragma once

#include "server/route.h"
#include "tests/watching_test.h"

// A player on the third island who hasn't logged in yet.
class DailyTest : public WatchingTest {
protected:
    // Left empty so that a test can change the server before its login.
    void SetUp() override {}

    void setOnServer(const std::string& setting, const std::string& value) {
        server.with([&](Realm& realm) { realm.settings[setting] = value; });
    }
    void expectTotalsOfServer() {
        // The profile is copied before the server's turn, so the comparison uses one fixed state
        // of the client.
        onServer([mine = profile()](Player& player, Realm&) {
            EXPECT_EQ(mine.coins, player.coins);
            EXPECT_EQ(mine.spins, player.spins);
            EXPECT_EQ(mine.gems, player.gems);
            EXPECT_EQ(mine.tokens, player.tokens);
        });
    }

    static UIManager& ui() { return UIManager::Instance(); }
    static void pass(double seconds) {
        const double end = Clock::time() + seconds;
        secondsUntil([=] { return Clock::time() >= end; });
    }
    // As soon as it shows and takes touches.
    [[nodiscard]] static bool taps(const std::string& name) {
        if (!comes([&] { return Object::findShown(name) && !ui().interactMask->IsHeld(); })) return false;
        pass(0.5);
        return command("tap " + name);
    }
    // A screen's object is named after its class, with a number.
    static std::string classOf(const UIBase& screen) {
        // A name without a digit is kept whole.
        return screen.object().name().substr(0, screen.object().name().find_first_of("0123456789"));
    }
    [[nodiscard]] static bool opens(const std::string& screenClass) {
        return comes([&] {
            return std::ranges::any_of(ui().object().allInChildren<UIBase>(false),
                                       [&](const UIBase* screen) { return classOf(*screen) == screenClass; });
        });
    }
    [[nodiscard]] static bool popupsEnd() {
        return comes([] { return ui().PopupCount() == 0; });
    }
};
