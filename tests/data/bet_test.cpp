/*
 * Checks how the number of spins selects a section of bets, and how the current bet moves through
 * the list of that section. Spins, events and server tables can each change the section, and the
 * tests compare the highest bet, the announced events and the stored values. The player starts
 * with 50 spins on island 3, which allows bets up to 5.
 */
#include "game/data/local_storage.h"
#include "tests/data/player_test.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class Bets : public PlayerTest {
protected:
    // The highest bet tells the section.
    int32_t maxBetWith(int32_t spins) {
        player().RefreshSpins(spins, true);
        player().computeMaxBet(100, true);
        return player().getMaxBet();
    }
    void betUpTo(int32_t bet) {
        while (player().Bet() != bet) player().AddBet();
        heard();
    }
};

TEST_F(Bets, MoreSpinsAllowHigherBets) {
    // The pairs stand on both sides of a limit, such as 99 and 100 or 499 and 500.
    for (auto [spins, maxBet] : {std::pair(0, 5),
                                 {99, 5},
                                 {100, 20},
                                 {199, 20},
                                 {200, 40},
                                 {499, 40},
                                 {500, 100},
                                 {4'999, 100},
                                 {9'999, 100},
                                 {10'000, 200},
                                 {25'000, 400}})
        EXPECT_EQ(maxBetWith(spins), maxBet) << spins;
}

TEST_F(Bets, AGainOfSpinsRaisesTheSectionAndNeverLowersIt) {
    maxBetWith(90);
    betUpTo(5);
    // 90 + 4,910 makes 5,000 spins. That selects section 4, whose highest bet is 100.
    EXPECT_TRUE(player().AddSpins(4'910));
    EXPECT_THAT(heard(), ElementsAre("Spins", "SuperBet", "BetChanged"));
    EXPECT_EQ(player().Bet(), 1);  // the new list has no 5
    EXPECT_EQ(LocalStorage::GetInt("BetSection"), 4);
    EXPECT_EQ(LocalStorage::GetInt("Bet"), 1);

    player().CostSpins(4'990, "slot");
    // Leaves 5,000 - 4,990 + 20 = 30 spins, which would allow only 5 if the section were worked
    // out afresh.
    player().AddSpins(20);
    EXPECT_EQ(player().getMaxBet(), 100);
}

TEST_F(Bets, ASmallGainOrAnEarlyIslandChangesNothing) {
    player().RefreshSpins(95, true);
    // The total of 104 passes the limit of 100, but a gain of 9 is too small to raise the section.
    // Later, 604 spins do not help either, because of island 2.
    player().AddSpins(9);
    EXPECT_EQ(player().getMaxBet(), 5);
    player().SetIslandId(2);
    player().AddSpins(500);
    EXPECT_EQ(player().getMaxBet(), 5);
    EXPECT_FALSE(player().showSuperBet());
}

TEST_F(Bets, TheNextBetAfterTheLastIsTheFirst) {
    betUpTo(5);
    player().AddBet();
    EXPECT_EQ(player().Bet(), 1);
    EXPECT_THAT(heard(), ElementsAre("BetChanged"));
}

TEST_F(Bets, TheBetComesDownWhenTheSpinsRunOut) {
    maxBetWith(200);
    betUpTo(40);
    EXPECT_FALSE(player().checkMaxBet());
    // Leaves 20 spins, too few for a bet of 40. The result of `checkMaxBet` tells whether it had
    // to lower the bet.
    player().CostSpins(180, "slot");
    heard();
    EXPECT_TRUE(player().checkMaxBet());
    EXPECT_EQ(player().Bet(), 1);
    EXPECT_THAT(heard(), ElementsAre("BetChanged", "SuperBet"));
}

TEST_F(Bets, AnEventBringsHigherListsForAWhile) {
    betUpTo(5);
    player().enableBetCrazeSection(true);
    EXPECT_EQ(player().getMaxBet(), 40);
    EXPECT_THAT(heard(), IsEmpty());  // the bet stays
    betUpTo(40);
    player().enableBetCrazeSection(false);
    EXPECT_EQ(player().Bet(), 1);
    EXPECT_THAT(heard(), testing::Contains("BetChanged"));
}

TEST_F(Bets, TheServersTablesRestoreTheStoredBet) {
    using Tables = KProfileManager::BetTables;
    const List<int32_t> spins{-1, 10, 100};
    const List<List<int32_t>> bets{{1, 2}, {1, 40}}, craze{{1}, {1}};
    player().setBetSection({}, {}, {}, Tables::Login);
    player().setBetSection(spins, bets, craze, Tables::Reconnect);
    EXPECT_EQ(player().getMaxBet(), 5);

    // Written by hand as if left from an earlier session. Only tables that come with a login bring
    // them back, and no event is sent.
    LocalStorage::SetInt("BetSection", 1);
    LocalStorage::SetInt("Bet", 40);
    player().setBetSection(spins, bets, craze, Tables::Login);
    EXPECT_EQ(player().Bet(), 40);
    EXPECT_THAT(heard(), IsEmpty());

    player().setBetSection(spins, {{}, {}}, {},
                           Tables::NextIsland);  // broken ones cost no more than the bets
    EXPECT_EQ(player().Bet(), 1);
    // Has no expectation of its own: with empty lists the call merely has to return.
    player().AddBet();
}

}  // namespace
