#pragma once

#include <ranges>

#include "tests/island/island_test.h"
#include "tests/obliging_player.h"

// A new player of the game as it is shipped, who has nothing but a finger. Whatever pops up between the things that
// they set out to do is dealt with. Each step is false when it doesn't come to its end.
class LifeTest : public IslandTest {
protected:
    using Condition = std::function<bool()>;

    LifeTest() : IslandTest(1) {
        beAsShipped();
        server.with([](Realm& realm) { realm.settings = serverSettings(); });
        Options::set("ads.answer", "watch");
    }
    ~LifeTest() override {
        if (HasFailure()) ADD_FAILURE() << "The life ended at " << state();
        screenshot("life_end");
    }

    // Getting along

    // Does what the screen asks for, and else what `ownMove` does, until it holds: for half an hour at most.
    [[nodiscard]] bool goesOnUntil(const Condition& holds, const std::function<void()>& ownMove = {}) {
        for (const double end = Clock::realTime() + 1800; !holds(); waits(0.3)) {
            if (Clock::realTime() > end) return false;
            if (const std::string asked = finger_.nextMove(); !asked.empty()) does(asked);
            else if (ownMove) ownMove();
        }
        return true;
    }
    // Until nothing has popped up for a while; by then all that was won has landed.
    [[nodiscard]] testing::AssertionResult rests() {
        double disturbed = Clock::realTime();
        const bool rested = goesOnUntil([&] {
            if (!Onlooker::isAtHome()) disturbed = Clock::realTime();
            return Clock::realTime() > disturbed + 6;
        });
        const std::string wrong = rested ? Onlooker::differences(server) : "the game never comes to rest";
        return wrong.empty() ? testing::AssertionSuccess() : testing::AssertionFailure() << wrong;
    }
    // As soon as a finger reaches it.
    [[nodiscard]] bool taps(const std::string& name) {
        for (int tries = 0; tries < 20; ++tries)
            if (waits(0.8); !isLocked() && does("tap " + name)) return true;
        return false;
    }
    bool hasAsked(std::string_view route) { return !server.requests(route).empty(); }

    // The slot and the island

    [[nodiscard]] bool spinsUntil(const Condition& holds) {
        return goesOnUntil(holds, [this] { spinsOnce(); });
    }
    // Spins, and builds whenever the coins are worth the way.
    [[nodiscard]] bool playsUntil(const Condition& holds) {
        return goesOnUntil(holds, [this] {
            if (!Onlooker::isAtHome()) return;
            if (isAtSlot() && ++tapsSinceIsland_ < 60) spinsOnce();
            else buildsOnce();
        });
    }
    [[nodiscard]] testing::AssertionResult playsOnTo(int island) {
        if (!playsUntil([=] { return profile().island->id >= island; }))
            return testing::AssertionFailure() << "the island is not finished";
        return rests();
    }

    // The store

    [[nodiscard]] bool buysSpins() {
        return buysInStore("buyButton") && taps("Alert/thirdButton") && rests();
    }
    // Scrolls to the first card with such a button, which is the cheapest of its shelf.
    [[nodiscard]] bool buysInStore(const std::string& button) {
        if (!taps("currencyController") || !does("until StoreController 9")) return false;
        for (int swipes = 0; swipes < 20; ++swipes, does("drag 320 900 320 600 1")) {
            waits(1);
            for (const auto spots = findTouchSpots(); const TouchSpot& spot : spots | std::views::reverse)
                if (spot.object->name() == button) return does(Onlooker::tapCommand(spot.at));
        }
        return false;
    }

    // The phone

    [[nodiscard]] bool restartsAfter(int hours) {
        does(fmt::format("clock {}", hours * 3600));
        return restarts();
    }

    // At ten frames a second, to be quick.
    static bool does(const std::string& line) { return command(line, 0.1); }
    static void waits(double seconds) { does(fmt::format("wait {}", seconds)); }

private:
    static bool isAtSlot() { return SceneManager::Instance().getShowSceneName() == "slot"; }

    // Who has run out of spins buys more.
    void spinsOnce() {
        const auto isDry = [] { return profile().spins < KProfileManager::Instance().Bet(); };
        if (isDry()) std::ignore = rests() && isDry() && buysSpins();
        else does(isAtSlot() ? "tap spinBtn" : ObligingPlayer::swipeToSlot);
    }
    void buildsOnce() {
        if (isAtSlot()) {
            does(ObligingPlayer::swipeToIsland);
            return waits(1);
        }
        tapsSinceIsland_ = 0;
        if (!does("tap quickFixButton") && !does("tap quickBuildButton") && !island().IsBuildIng()) {
            does(ObligingPlayer::swipeToSlot);
            waits(1);
        }
    }

    ObligingPlayer finger_;
    int tapsSinceIsland_ = 0;
};
