/*
 * Follows a newcomer's spins on the server through the routes, without a client. The table of the
 * first spins is fixed, so the tests can name spins by their number and add up what they bring.
 */
#include "tests/server/realm_test.h"

namespace {

using SlotRouteTest = RealmTest;

TEST_F(SlotRouteTest, ANewcomerMeetsEverythingInOrderAndEarnsTheFirstIsland) {
    EXPECT_EQ(logIn()["raidTarget"]["island"]["id"], 1);
    const int64_t coinsAtFirst = player.coins;
    std::map<int, std::vector<int>> spinsOf;
    for (int number = 1; number <= 53; ++number) {
        const Json result = spin()["spinResult"];
        spinsOf[result["item"]["itemType"]].push_back(number);
        // Spins 4 and 11 are the first two attacks. Their targets are on the first island and have
        // no shields, so both are sure to hit.
        if (number != 4 && number != 11) continue;
        EXPECT_EQ(result["targetInfo"]["island"]["id"], 1);
        EXPECT_EQ(realm.find(result["targetInfo"]["target"]["_id"].get<std::string>())->shields, 0);
    }
    EXPECT_THAT(spinsOf[4], testing::ElementsAre(4, 11, 21, 41, 48));
    EXPECT_THAT(spinsOf[1], testing::ElementsAre(7));
    EXPECT_THAT(spinsOf[5], testing::ElementsAre(14, 36, 53));
    EXPECT_THAT(spinsOf[2], testing::ElementsAre(27));

    int64_t island = 0;
    for (const auto& building : realm.islandOf(player).buildings)
        for (int64_t price : building->prices) island += price;
    // Counts cautiously, 6 + 3 + 15 = 24 unit prices: the two sure hits, the other three attacks
    // as blocked, and a single raid. Even then the coins must suffice for every building of the
    // island.
    const int64_t leastOfTargets =
        (2 * 3 + 3 * 1 + 15) * realm.unitPrice(player);  // two hits, three blocks, one raid
    EXPECT_GE(player.coins - coinsAtFirst + leastOfTargets, island);
}

TEST_F(SlotRouteTest, AnAttackOrRaidThatCouldNotBeginCountsWithTheNext) {
    logIn();
    for (int number = 1; number <= 36; ++number) spin();
    // Nobody carried out an attack or raid, so the bets of 1 add up: attacks at spins 4, 11 and 21
    // make 3, raids at 14 and 36 make 2.
    EXPECT_EQ(player.attackBet, 3);
    EXPECT_EQ(player.raidBet, 2);
}

TEST_F(SlotRouteTest, TheLoginNamesTheBets) {
    const Json reply = logIn();
    EXPECT_EQ(reply["recoverSpinThreshold"], 50);
    EXPECT_EQ(reply["betList"]["bet_section"].size() + 1, reply["betList"]["spin_section"].size());
}

}  // namespace
