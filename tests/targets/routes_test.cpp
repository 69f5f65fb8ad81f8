/*
 * Calls the server's routes for raids and random targets directly, without a running game. The
 * raid is repeated because its outcome varies, and its sums are checked against the treasure the
 * server announced beforehand.
 */
#include "server/routes/targets.h"
#include "tests/server/realm_test.h"

class TargetRoutesTest : public RealmTest {
protected:
    TargetRoutesTest() : RealmTest(3) {}
};

TEST_F(TargetRoutesTest, ARaidPaysTheDugHolesWithTheShovelsShareAndIsNotAlwaysPerfect) {
    int perfect = 0;
    for (int raid = 0; raid < 40; ++raid) {
        const int64_t treasure = nextRaidTarget(player, realm)["raidCoins"], before = player.coins;
        player.raidBet = 2;
        // The request claims a huge treasure; the limit checked below shows that the server goes
        // by its own figure.
        const Json reply = ask("logic.islandHandler.raid", {{"raidTarget", {{"raidCoins", 1'000'000'000}}}});
        const auto holes = as<Items>(reply["raidRewards"]), extras = as<Items>(reply["raidRewardsExtra"]);
        ASSERT_EQ(holes.size(), 3u);
        int64_t dug = 0, extra = 0;
        for (int hole = 0; hole < 3; ++hole) {
            if (holes[hole]->itemType != ItemType::Coin) continue;
            // Whole-number division rounds down: 150 coins give 750 / 100 = 7 extra.
            EXPECT_EQ(extras[hole]->itemCount, holes[hole]->itemCount * 5 / 100);
            dug += holes[hole]->itemCount, extra += extras[hole]->itemCount;
        }
        EXPECT_LE(dug, treasure);
        EXPECT_EQ(player.coins - before, 2 * (dug + extra));
        perfect += dug == treasure;
    }
    // Between 1 and 24 of the 40 raids may empty the treasure, so a perfect raid must be possible
    // without being the rule.
    EXPECT_TRUE(perfect > 0 && perfect < 25) << perfect;
}

TEST_F(TargetRoutesTest, ARandomTargetIsNoneOfTheExcludedWhileSomebodyIsLeft) {
    Json excluded = Json::array();
    // With just one player left to choose, the random draw has a certain result.
    for (const auto& [id, other] : realm.players())
        if (id != "bot10") excluded.push_back(id);
    const auto draw = [&] {
        return ask("logic.islandHandler.randomAttackTargetInfo",
                   {{"excludeIds", excluded}})["targetInfo"]["target"]["_id"];
    };
    EXPECT_EQ(draw(), "bot10");
    excluded.push_back("bot10");
    // Once that one is excluded too, the route must still name somebody instead of failing.
    EXPECT_TRUE(draw().is_string());
    EXPECT_EQ(ask("logic.logicHandler.getEnemies")["enemies"].size(), 3u);
}
