/*
 * Asks the server's daily routes directly, without a client, and checks replies, error codes and
 * the player's state. Time passes only when a test skips it, which makes resets and waits exact.
 * Several tests repeat a request to show that a repeat pays nothing further.
 */
#include "server/routes/rewards/waiting_rewards.h"
#include "server/routes/store/sales.h"
#include "tests/server/realm_test.h"

class DailyRoutes : public RealmTest {
protected:
    DailyRoutes() : RealmTest(3, {{"events", "token_wheel"}}) {}

    Json logic(const std::string& name, Json body = Json::object()) {
        return ask("logic.logicHandler." + name, body);
    }
    Json activity(const std::string& name, Json body) { return ask("logic.activityHandler." + name, body); }
    // The sequence number goes up with each turn, so that two turns in a row count as separate
    // requests.
    Json turn(int type) { return logic("runWheel", {{"wheelType", type}, {"seq", ++seq}}); }
    // A reply without an error code counts as success, as 0.
    static int errorOf(const Json& reply) { return reply.value("errorCode", 0); }
};

TEST_F(DailyRoutes, TheCalendarBeginsAnewAfterDaySevenOrAMissedDayAndTheTrackAfterItsLastBox) {
    std::vector<int> places, boxes;
    for (int day = 1; day <= 31; ++day) {
        places.push_back(logic("getDailyBonus")["dayCount"]);
        const Json claim = logic("claimDailyBonus");
        // The track counts to 30 and begins again: day 30 gives 30, day 31 gives 1.
        EXPECT_EQ(claim["accumulativeDayCount"], (day - 1) % 30 + 1);
        if (errorOf(logic("claimAccumulativeBonus", {{"bonusDay", day}})) == 0) boxes.push_back(day);
        // After day 9 a day is left out. The calendar falls back to 1 on day 10, where it would
        // have reached 3, while the track goes on and still grants its box for 10.
        realm.skip(day == 9 ? 2 * Realm::dayMs : Realm::dayMs);
    }
    places.resize(11);
    EXPECT_THAT(places, testing::ElementsAre(1, 2, 3, 4, 5, 6, 7, 1, 2, 1, 2));
    EXPECT_THAT(boxes, testing::ElementsAre(3, 10, 20, 30));
}

TEST_F(DailyRoutes, ARepeatedClaimPaysOnceAndIsRefusedAfterANewStart) {
    const Json first = logic("claimDailyBonus");
    const auto coins = player.coins;
    // Until the next login the same claim gets the same reply again, without a second payment.
    EXPECT_EQ(logic("claimDailyBonus"), first);
    logIn();
    EXPECT_EQ(errorOf(logic("claimDailyBonus")), 20);
    EXPECT_EQ(player.coins, coins);
}

TEST_F(DailyRoutes, AClockThatWasAheadHoldsNeitherSpinsNorWheelBack) {
    realm.skip(5 * Realm::dayMs);
    logIn();
    turn(1);
    // The player now holds times that lie five days ahead. Taken literally, they would block spins
    // and wheel until the clock caught up.
    realm.skip(-5 * Realm::dayMs);
    logIn();
    player.spins = 0;
    realm.skip(Realm::hourMs);
    ask("logic.slotsHandler.refreshSpins");
    EXPECT_EQ(player.spins, 5);
    realm.skip(Realm::dayMs);
    EXPECT_EQ(errorOf(turn(1)), 0);
}

TEST_F(DailyRoutes, EachTurnOfTheWheelNeedsWhatPaysForIt) {
    EXPECT_EQ(errorOf(turn(1)), 0);
    const auto nextFree = player.dailyWheelCD;
    EXPECT_EQ(errorOf(turn(1)), 21);
    EXPECT_EQ(errorOf(turn(2)), 21);
    // Two turns of this kind are paid for per day and the third is refused. They leave the time of
    // the next free turn as it was.
    for (const int error : {0, 0, 21}) EXPECT_EQ(errorOf(turn(3)), error);
    EXPECT_EQ(player.dailyWheelCD, nextFree);

    player.state<Purchases>().goldenSpins = 1;
    const auto before = player.coins;
    const Json golden = turn(2);
    const std::int64_t field = logic("getDailyWheelConfig")["coins"]["coins_" + golden["gridIndex"].dump()];
    // A golden turn pays ten times the field that gridIndex names.
    EXPECT_EQ(golden["coins"], 10 * field);
    EXPECT_EQ(player.coins, before + 10 * field);
    EXPECT_EQ(errorOf(turn(2)), 21);

    realm.skip(Realm::dayMs);
    EXPECT_EQ(turn(1)["dailyWheel"]["buyCountDay"], 0);
}

TEST_F(DailyRoutes, ThreeDaysAwayBringAReward) {
    for (const int days : {2, 3}) {
        realm.skip(days * Realm::dayMs);
        realm.login({{"udid", "phone"}});
        logIn();
        // The wait counts from the last login: two days leave nothing, three more leave one
        // reward.
        EXPECT_EQ(player.state<WaitingRewards>().rewards.size(), days == 3 ? 1u : 0u);
    }
}

TEST_F(DailyRoutes, TheTokenWheelGivesEachSlotOnceALevelAndPaysAfterItsEnd) {
    const int id = std::stoi(logIn()["activityConfig"].begin().key());
    activity("joinActivity", {{"activityIds", {id}}});
    const auto draw = [&] { return activity("runTokenWheel", {{"activityId", id}, {"seq", ++seq}}); };
    EXPECT_EQ(errorOf(draw()), 32);

    // Three rounds of twelve use 36 tokens. The last one is kept so that the draw after the end
    // fails because the event is over, with 401, and not for want of a token, with 32.
    realm.give(player, Item(ItemType::Token, 37));
    // Level 2 is the highest, so emptying it leads to the same level again.
    for (const int nextLevel : {1, 2, 2}) {
        std::set<int> slots;
        Json last;
        for (int i = 0; i < 12; ++i) slots.insert((last = draw())["activityInfo"]["lastIndex"].get<int>());
        EXPECT_EQ(slots.size(), 12u);
        EXPECT_EQ(last["reset"], 1);
        EXPECT_EQ(last["rewards"].size(), 12u);
        EXPECT_EQ(last["activityInfo"]["level"], nextLevel);
    }

    realm.skip(2 * Realm::dayMs);
    EXPECT_EQ(errorOf(draw()), 401);
    // The event has ended but stays in the login data while its prizes are unclaimed.
    EXPECT_EQ(logIn()["activityData"].size(), 1u);
    const Json claim = activity("claimTokenWheel", {{"activityId", id}});
    const auto spins = player.spins;
    EXPECT_EQ(claim["items"].size(), 36u);
    EXPECT_EQ(activity("claimTokenWheel", {{"activityId", id}}), claim);
    EXPECT_EQ(player.spins, spins);
}
