/*
 * Gives the island tests a logged-in player, a way to name objects on the screen and waits that
 * run in game time. A test first calls arrivesWith, then acts through taps or command, and lets
 * the work finish with workEnds before it checks results. The waits step the game themselves, so
 * nothing moves between two calls unless a helper plays it.
 */
#pragma once

#include "game/core/device_helper.h"
#include "game/core/event_params.h"
#include "game/data/local_storage.h"
#include "game/island/player_island_manager.h"
#include "game/island/view/building_controller.h"
#include "game/ui/guide/guide_util.h"
#include "tests/watching_test.h"

// The whole game, with a player who is past the tutorial and looks at their island.
class IslandTest : public GameTest {
protected:
    explicit IslandTest(int startIsland = 2) : GameTest(startIsland) {}

    // Logs in with that island and so many coins.
    [[nodiscard]] bool arrivesWith(std::vector<int32_t> buildings, int64_t coins = 1'000'000) {
        if (!logsIn()) return false;
        GuideUtil::SetGuideFinished(GuideStep::AvatarAndName);
        // Server and client each hold their own copy of the island and the coins. Both are set to
        // the same values, or the first build would be answered from a different state than the
        // screen shows.
        onServer([&](Player& player) {
            player.island->buildings = buildings;
            player.coins = coins;
        });
        profile().island->buildings = buildings;
        KProfileManager::Instance().SetCoins(coins);
        fire(EventKeys::OnReconnectSuccess);
        play(2);
        game().SwitchToIsland();
        play(2);
        return state()["showing"] == "island";
    }

    static PlayerIslandManager& island() { return *PlayerIslandManager::Current(); }
    static std::vector<int32_t> levels() { return profile().island->buildings; }
    std::vector<Json> builds() { return server.requests("buildOrFix"); }

    // "house/quickBuildButton": the second anywhere below the first.
    static Object* find(std::string_view path) {
        // Without a slash the first substr takes the whole path and the outer object is the
        // result. Only the first slash splits; whatever follows it goes to findBelow in one piece.
        const auto slash = path.find('/');
        Object* outer = Object::findShown(path.substr(0, slash));
        return outer && slash != path.npos ? outer->findBelow(path.substr(slash + 1)) : outer;
    }
    static bool shows(std::string_view path) { return find(path) && find(path)->isShown(); }
    // A label that is hidden or absent gives the same empty string as one without text.
    static std::string textOf(std::string_view path) {
        return shows(path) ? find(path)->get<Text>()->text.get() : "";
    }

    // In the game's time, with servers that answer at once.
    static bool holdsWithin(double seconds, const std::function<bool()>& condition) {
        // The condition is tested before each step and once more at the end, so it takes no game
        // time if it holds already, and it must bear being called repeatedly.
        for (int step = 0; step < seconds / Clock::fixedStep && !condition(); ++step)
            App::step(Clock::fixedStep);
        return condition();
    }
    [[nodiscard]] static bool soon(const std::function<bool()>& condition) {
        return holdsWithin(60, condition);
    }
    [[nodiscard]] static bool taps(const std::string& path) {
        // Unlike a bare tap command, this waits up to 60 seconds of game time for the object to
        // show and for input to be unlocked.
        if (!soon([&] { return shows(path) && !isLocked(); })) return false;
        play(0.6);
        return command("tap " + path);
    }
    // Returns at once, apart from the closing 1.2 seconds, if no build is under way, so call it
    // after the tap that starts one.
    [[nodiscard]] static bool workEnds() {
        const bool ended = soon([] { return !island().IsBuildIng(); });
        play(1.2);
        return ended;
    }
    [[nodiscard]] static bool restarts() {
        DeviceHelper::Instance().RestartApplication();
        return comesBack();
    }
    [[nodiscard]] static bool comesBack() {
        // The old scene has to be gone first; otherwise it would pass for the restarted game.
        // After that the game either stops at the login, where the guest button is tapped, or goes
        // straight on.
        return soon([] { return Scenes::active() != "GameScene"; }) &&
               soon([] { return shows("btnGuestLogin") || Scenes::active() == "GameScene"; }) &&
               (Scenes::active() == "GameScene" || tapsGuest()) && reachesGame();
    }
    static bool isLocked() { return UIManager::Instance().interactMask->IsHeld(); }

    static void screenshot(std::string_view name) { WatchingTest::picture(name); }
};
