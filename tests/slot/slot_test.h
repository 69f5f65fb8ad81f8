/*
 * The base for tests that play the slot machine in the whole game against a test server. A test
 * chooses the outcome with nextIs, taps the button and plays on until a condition holds. player()
 * is the client's view of the totals, while the Player handed out by onServer is what the server
 * has booked; expectTheServersTotals compares the two.
 */
#pragma once

#include "engine/platform/input.h"
#include "game/core/util.h"
#include "game/slot/reels/spinning_reels.h"
#include "game/slot/slot_manager.h"
#include "tests/game/game_test.h"

// The player before the machine of the third island.
class SlotTest : public PlayingTest {
protected:
    // Spins of a newcomer's table, by their numbers.
    enum Outcome {
        ThreeCoins = 1,
        ThreeBags = 3,
        Attack = 21,
        Shield = 7,
        Nothing = 22,
        Spins = 27,
        Raid = 36
    };

    SlotTest() : PlayingTest(3) {}
    void SetUp() override {
        PlayingTest::SetUp();
        // The machine does not take a spin at once, so the tests begin when it is free to be left.
        ASSERT_TRUE(until([] { return slot().canLeaveSlotUI(false); }));
    }

    static KProfileManager& player() { return KProfileManager::Instance(); }
    static SlotManager& slot() { return *game().slotManager; }
    static KSkerrinSpinLayer& layer() { return *slot().spinController; }
    static bool isReady() { return layer().getSlotState() == KSlotState::ready; }
    static std::string text(std::string_view node) {
        return slot().object().findBelow(node)->get<Text>()->text;
    }
    static std::string counter() {
        return slot().object().findBelow("spinsCounter")->inChildren<Text>()->text;
    }
    static std::string line() {
        const SpinningReels& reels = *layer().object().get<SpinningReels>();
        return fmt::format("{} {} {}", reels.GetSpinSymbol(0, 2).name(), reels.GetSpinSymbol(1, 2).name(),
                           reels.GetSpinSymbol(2, 2).name());
    }

    void nextIs(Outcome outcome) {
        // The result depends on the number of the spin, so the count is set to one less: 20 booked
        // spins make the next one number 21, an attack. It has to happen before the spin is asked
        // for.
        onServer([&](Player& booked) { booked.spinCount = outcome - 1; });
    }
    // Sets both sides, or the totals would differ from the start.
    void holdSpins(int spins) {
        onServer([&](Player& booked) { booked.spins = spins; });
        player().RefreshSpins(spins);
    }
    void expectTheServersTotals() {
        onServer([](Player& booked) {
            EXPECT_EQ(player().Coins(), booked.coins);
            EXPECT_EQ(player().Spins(), booked.spins);
            EXPECT_EQ(player().Shields(), booked.shields);
        });
    }

    static void press(bool down) {
        // The point lies on the spin button. The frame after it lets the game notice the press
        // before the release follows.
        Input::injectPointer({320, 132}, down);
        App::step(1.0 / 60);
    }
    static void tapSpin() { press(true), press(false); }

    [[nodiscard]] static bool plays(const std::function<bool()>& end) { return until(end); }
    // Earlier than isReady: the reels stand, but the winnings may still be on their way.
    [[nodiscard]] static bool reelsStop() {
        return plays([] { return layer().getSlotState() != KSlotState::spinning; });
    }
    [[nodiscard]] bool spins(Outcome outcome) {
        nextIs(outcome);
        tapSpin();
        return plays(isReady);
    }
};
