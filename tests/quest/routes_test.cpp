/*
 * Sends quest requests as a logged-in player and checks the replies, the coins and the protection
 * from raids. The constructor logs in and then joins the activity, so a test body starts with the
 * quest already open. Refusals are told by error code.
 */
#include "server/routes/events/quest_slot/quest_slot.h"
#include "tests/server/realm_test.h"

namespace {

class QuestRoutes : public RealmTest {
protected:
    QuestRoutes() : RealmTest(3, {{"events", "skerrin_quest"}}) {
        const Json id = logIn()["activityConfig"].begin().value()["activityId"];
        ask("logic.activityHandler.joinActivity", {{"activityIds", {id}}});
    }
    Json questSpin(int64_t bet, int questIndex = 0) {
        // The number goes up before it is sent, so two spins of a test don't share one.
        return ask("logic.activityHandler.questSpin",
                   {{"bet", bet}, {"questIndex", questIndex}, {"seq", ++seq}});
    }
    int64_t lowestBet() { return realm.unitPrice(player) / 10; }
};

TEST_F(QuestRoutes, RefusesWhatTheRecordDoesNotAllow) {
    EXPECT_EQ(questSpin(lowestBet() + 1)["errorCode"], 420);
    EXPECT_EQ(questSpin(lowestBet(), 1)["errorCode"], 420);
    EXPECT_EQ(ask("logic.activityHandler.claimQuestReward", {{"questIndex", 0}})["errorCode"], 421);
    // One coin short of the bet. The refusal still has to report the balance.
    player.coins = lowestBet() - 1;
    const Json poor = questSpin(lowestBet());
    EXPECT_EQ(poor["errorCode"], 30);
    EXPECT_EQ(poor["coins"], player.coins);

    ask("logic.activityHandler.claimQuestFreeItems");
    // Read after the first claim, so the test holds whatever that one paid.
    const int64_t coins = player.coins;
    ask("logic.activityHandler.claimQuestFreeItems");
    EXPECT_EQ(player.coins, coins);
}

TEST_F(QuestRoutes, AMissionOfFifteenSpinsIsDoneWithTheFifteenth) {
    player.coins = 100 * lowestBet();
    const auto claim = [&] {
        return as<int>(
            member(ask("logic.activityHandler.claimQuestReward", {{"questIndex", 0}}), "errorCode"));
    };
    for (int spins = 0; spins < 15; ++spins) {
        // Asked after 0 to 14 spins, which also shows that a refused claim doesn't spoil the later
        // one.
        EXPECT_EQ(claim(), 421) << spins;
        questSpin(lowestBet());
    }
    EXPECT_EQ(claim(), 0);
}

TEST_F(QuestRoutes, ASpinKeepsRaidersAwayForTenMinutes) {
    EXPECT_FALSE(isProtectedByQuest(player, realm));
    questSpin(lowestBet());
    // 9 and then 11 minutes after the spin, on both sides of the limit.
    realm.skip(9 * Realm::minuteMs);
    EXPECT_TRUE(isProtectedByQuest(player, realm));
    realm.skip(2 * Realm::minuteMs);
    EXPECT_FALSE(isProtectedByQuest(player, realm));
}

}  // namespace
