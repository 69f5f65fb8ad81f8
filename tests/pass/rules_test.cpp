/*
 * Checks the rules of the battle pass and the boat race without any screen. The first tests call
 * the calculations directly: the track of the pass, the summary of its rewards, the goal of a race
 * and the pace of its robots. The `PassRoutes` tests send requests to the server's handlers and
 * read the player's record or the error code of the reply. Their fixture has logged in and joined
 * both events before a test begins, and time passes only through `realm.skip`.
 */
#include <gtest/gtest.h>

#include "game/activities/battle_pass/battle_pass_buy_controller.h"
#include "game/activities/boat_race/boat_race_activity.h"
#include "game/activities/boat_race/boat_race_robot.h"
#include "server/routes/events/battle_pass/pass_quests.h"
#include "server/routes/events/event.h"
#include "tests/server/realm_test.h"

TEST(PassTrack, TellsStageProgressAndBankOfATotal) {
    const PassTrack track(parseJson(R"({"collectCounts": [0, 10, 30, 60],
        "bonusBank": {"unitBadgeCount": 20, "unitRewardSpins": 50, "maxRewardSpins": 200}})"));
    using Standing = std::array<int, 4>;
    // Each row holds the stage, the progress in it, its length and the bank. A total of 25 has
    // reached the counts 0 and 10, so it is in stage 2 with 15 of 20. Past the last count of 60,
    // every 20 badges add a stage and 50 spins: 105 is 45 beyond, which makes two stages, 100
    // spins and 5 left over. At 250 nine units would give 450, but the bank stops at 200.
    const std::pair<int, Standing> cases[] = {{0, {1, 0, 10, 0}},     {25, {2, 15, 20, 0}},
                                              {59, {3, 29, 30, 0}},   {60, {4, 0, 20, 0}},
                                              {105, {6, 5, 20, 100}}, {250, {13, 10, 20, 200}}};
    for (const auto& [total, expected] : cases) {
        const int stage = track.stageOf(total);
        EXPECT_EQ((Standing{stage, track.progressOf(total), track.lengthOf(stage), track.bankOf(total)}),
                  expected)
            << total;
    }
    // A track without any counts must not fail: the whole total is progress in a stage 0 of no
    // length.
    const PassTrack empty(Json::object());
    EXPECT_EQ((Standing{empty.stageOf(70), empty.progressOf(70), empty.lengthOf(0), empty.bankOf(70)}),
              (Standing{0, 70, 0, 0}));
}

TEST(PassSummary, AddsUpByKindAndLeavesTheRewardsAlone) {
    Items rewards;
    for (ItemType type : {ItemType::Spins, ItemType::WoodenChest, ItemType::Coin, ItemType::Spins,
                          ItemType::Box, ItemType::WildCard})
        rewards.push_back(std::make_shared<Item>(type, 5));
    std::vector<std::pair<int, int64_t>> shown;
    for (const auto& item : BattlePassBuyController::summarize(rewards))
        shown.emplace_back(int(item->itemType), item->itemCount);
    // Only the spins came twice, so they alone add up to 10. The order is that of the summary, not
    // that of the rewards, which began with spins.
    EXPECT_EQ(shown, (decltype(shown){{12, 5}, {9, 5}, {0, 5}, {2, 10}, {100, 5}}));
    // The items are shared pointers, so adding up in place would change the rewards themselves.
    EXPECT_EQ(rewards[0]->itemCount, 5);
}

// 50 spins times 2.5 are 125, halfway between 12 and 13 tens, and go to the even 12; 54 make 135
// and go up to 14 tens. Larger goals fit coarser steps: 225 becomes 200, which is 4.5 fifties, and
// 1250 becomes 1200, which is 12.5 hundreds.
TEST(RaceGoal, IsRoundedWithTiesToTheEvenMultiple) {
    for (const auto& [spins, goal] :
         {std::pair{0, 0}, {50, 120}, {54, 140}, {90, 200}, {500, 1200}, {400, 1000}})
        EXPECT_EQ(BoatRaceActivity::goalFor(2.5f, spins), goal) << spins;
}

TEST(RaceRobot, KeepsToItsBand) {
    using Band = std::pair<int64_t, int64_t>;
    EXPECT_EQ(BoatRaceRobot::band(100, 4), Band(19, 39));
    EXPECT_EQ(BoatRaceRobot::band(100, 1), Band(80, 110));
    EXPECT_EQ(BoatRaceRobot::band(0, -1), Band(0, 50));
    EXPECT_EQ(BoatRaceRobot::band(10, -3), Band(14, 210));
}

TEST(RaceRobot, FinishesOnlyWhenPlacedAheadOfThePlayer) {
    constexpr int goal = 200, playerRank = 2, payouts[] = {1, 3, 10};
    for (int round = 0; round < 200; ++round) {
        BoatRaceRobot robot;
        // Place 2 belongs to the player, so the robots take the other four in turn, 50 rounds
        // each.
        robot.rank = std::array{0, 1, 3, 4}[round % 4];
        // The last update comes with the player at the goal, the moment by which the robots placed
        // ahead must have finished and the others must not.
        for (int score = 0; score <= goal; score += 10)
            robot.robotScoreUpdate(score, goal, playerRank, payouts);
        ASSERT_EQ(robot.score >= goal, robot.rank < playerRank) << "place " << robot.rank;
    }
}

class PassRoutes : public RealmTest {
protected:
    PassRoutes() : RealmTest(3, {{"events", "battle_pass:0:259200,boat_race"}}) {
        const Json entries = logIn()["activityConfig"];
        // The conditional yields the member itself, so the assignment stores the id in whichever
        // event the entry describes.
        for (const Json& entry : entries)
            (entry["activityType"] == 6 ? raceId : passId) = entry["activityId"];
        askEvent("joinActivity", {{"activityIds", {raceId, passId}}});
    }
    Json askEvent(const std::string& method, Json body) {
        return ask("logic.activityHandler." + method, std::move(body));
    }
    // Gives 0 for a request that was accepted.
    int refusal(const std::string& method, Json body) {
        return as<int>(member(askEvent(method, std::move(body)), "errorCode"));
    }
    int claim(int row, int golden) {
        return refusal("claimPassReward", {{"rewardIndex", row}, {"passActive", golden}});
    }
    // The server's own record, not a copy, so tests can also write to it to set up a state.
    ActivityData& pass() {
        for (const auto& event : joinedEvents(player, realm))
            if (event->id() == passId) return event->record();
        throw std::runtime_error("The pass is not joined.");
    }
    int raceId = 0, passId = 0;
};

TEST_F(PassRoutes, QuestsPayUpToTheirLimitAndAgainTheNextDay) {
    for (int deed = 0; deed < 7; ++deed) countForPass(player, realm, BattlePassQuestType::ATTACK);
    // Five attacks pay 2 badges each; the sixth and the seventh are over the limit.
    EXPECT_EQ(pass().collectCount, 5 * 2);
    countForPass(player, realm, BattlePassQuestType::COST_SPINS, 49);
    // 49 spent spins are still too few to pay. The spin below and the 500 after it bring this
    // quest to 10 badges.
    EXPECT_EQ(pass().collectCount, 10);
    spin();
    countForPass(player, realm, BattlePassQuestType::COST_SPINS, 500);
    EXPECT_EQ(pass().collectCount, 20);

    const Json today = askEvent("refreshPassQuests", {{"activityId", passId}})["activityInfo"];
    EXPECT_FALSE(today["passQuestInfoMap"].empty());
    realm.skip(Realm::dayMs);
    const Json tomorrow = askEvent("refreshPassQuests", {{"activityId", passId}})["activityInfo"];
    EXPECT_TRUE(tomorrow["passQuestInfoMap"].empty());
    EXPECT_GT(tomorrow["refreshTime"], realm.now());
    // The new day clears the progress of the quests but not the badges: sharing adds 5 to the 20.
    EXPECT_EQ(ask("logic.socialHandler.share")["activityData"][0]["collectCount"], 25);
}

TEST_F(PassRoutes, CardsAndTheDailyBonusCountWhereTheyAreGiven) {
    realm.give(player, Item(ItemType::MagicalChest, 1));
    EXPECT_EQ(pass().collectCount, 10);
    realm.settings["dailyBonus"] = "";
    EXPECT_EQ(ask("logic.logicHandler.claimDailyBonus")["activityData"][0]["collectCount"], 15);
}

TEST_F(PassRoutes, PetsBuildsAndIslandsEarnBadges) {
    const Json nothing;
    Request request{player, nothing, realm};
    Json attack{{"petAttackReward", 1}}, raid{{"petRaidReward", 1}};
    eventsAtAttack(request, {1, true, 0}, attack);
    eventsAtRaid(request, {1, true, 0}, raid);
    // The total runs on from the attack to the raid, so the reply to the raid holds the badges of
    // both, with those for the pet's part in each.
    EXPECT_EQ(raid["activityData"][0]["collectCount"], 2 + 3 + 3 + 4);
    for (int build = 1; build <= 5; ++build) {
        Json reply = Json::object();
        eventsAtBuild(request, {.newIsland = build == 5}, reply);
    }
    // The five builds, the last of which opens a new island, add 30 to the 12 from before.
    EXPECT_EQ(pass().collectCount, 12 + 10 + 20);
}

TEST_F(PassRoutes, ARowPaysOnceAndOnlyWhenReachedAndBought) {
    // Refused in turn: a row not reached yet, a row that doesn't exist, and the golden side of a
    // pass that isn't bought.
    EXPECT_EQ(claim(1, 0), 400);
    EXPECT_EQ(claim(-1, 0), 400);
    EXPECT_EQ(claim(0, 1), 400);
    EXPECT_EQ(claim(0, 0), 0);
    pass().passActive = 1;
    EXPECT_EQ(claim(0, 1), 0);
    const int spins = player.spins;
    // A second claim has a code of its own and must leave the spins alone.
    EXPECT_EQ(claim(0, 0), 402);
    EXPECT_EQ(player.spins, spins);

    pass().collectCount = 5000;
    // The rows go from 0 to 29, so no number of badges reaches this one.
    EXPECT_EQ(claim(30, 0), 400);
    for (int row = 1; row < 30; ++row) EXPECT_EQ(claim(row, 0) + claim(row, 1), 0) << row;
    EXPECT_EQ(pass().dynamicCardIds.size(), 1u);
}

TEST_F(PassRoutes, TheBankOfABoughtPassPaysOnceAfterItsEnd) {
    pass().passActive = 1;
    pass().bonusBankSpins = 50;
    const Json bank{{"activityId", passId}};
    EXPECT_NE(refusal("claimPassBonusBank", bank), 0);
    realm.skip(4 * Realm::dayMs);
    // The pass stays listed past its end because its bank is still owed. The race, which was never
    // started, is gone.
    EXPECT_EQ(logIn()["activityData"].size(), 1u);
    const int spins = player.spins;
    // The repeated request is accepted like the first, as after a lost answer, but pays nothing
    // more.
    for (int sent = 0; sent < 2; ++sent) {
        EXPECT_EQ(refusal("claimPassBonusBank", bank), 0);
        EXPECT_EQ(player.spins, spins + 50);
    }
    EXPECT_TRUE(logIn()["activityData"].empty());
}

TEST_F(PassRoutes, ARaceIsStartedOnceAndOwedPastTheEnd) {
    const Json event{{"activityId", raceId}};
    const auto end = [&](int race, int rank) {
        return Json{{"activityId", raceId}, {"raceId", race}, {"rank", rank}};
    };
    EXPECT_EQ(refusal("endRace", end(0, 0)), 920);
    const Json race = askEvent("startRace", event)["activityInfo"];
    EXPECT_EQ(race["names"].size(), 4u);
    // Starting again during a race returns the same race instead of drawing new rivals.
    EXPECT_EQ(askEvent("startRace", event)["activityInfo"], race);
    // The races of a player are numbered from 1, and a result for another number is refused.
    EXPECT_EQ(refusal("endRace", end(7, 0)), 921);
    // A place of -1 closes the race without a prize, which frees the way for race 2.
    EXPECT_TRUE(askEvent("endRace", end(1, -1))["items"].empty());

    askEvent("startRace", event);
    realm.skip(2 * Realm::dayMs);
    EXPECT_TRUE(logIn()["activityConfig"].contains(std::to_string(raceId)));
    const int spins = player.spins;
    // Race 2 was started in time, so it is still paid after the end, and once only. A new start is
    // refused by then.
    for (int sent = 0; sent < 2; ++sent) askEvent("endRace", end(2, 1));
    EXPECT_EQ(player.spins, spins + 20);
    EXPECT_EQ(refusal("startRace", event), 401);
}
