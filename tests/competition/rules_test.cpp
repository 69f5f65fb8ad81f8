/*
 * Checks the arithmetic of the tournament bar and of bet returns, then the server's answers for
 * both competitions, all without screens. The route tests share one fixture: join() opens an event
 * and keeps its id, which call() puts into every later request, so join() has to come first. Time
 * moves on through realm.skip(), which ends events and decides matches. A request repeated after a
 * lost answer gets the same answer without a second payment; clearing player.answered makes the
 * repetition count as a new request.
 */
#include <fmt/format.h>

#include "game/activities/tournament/tournament_progress_controller.h"
#include "game/data/records/bet_rules.h"
#include "game/data/records/collect_item.h"
#include "server/routes/events/event.h"
#include "server/tick.h"
#include "tests/server/realm_test.h"

TEST(TournamentBar, FillsUpToTheBoxOfItsSectionAndDividesByNothing) {
    Json rows = Json::array();
    for (int points : {10, 20, 40, 60, 80, 120, 120}) rows.push_back({{"collectCount", points}});
    const auto sections = CollectItem::ParseList(rows);
    const auto fill = [&](int points, int index) {
        return TournamentStage::holding(index, {3, 3, 3}, sections).fillFor(points, index);
    };
    // Sections 0 to 2 form the first stage, which ends at 40 points: 15 / 40 = 0.375.
    EXPECT_FLOAT_EQ(fill(15, 1), 0.375f);
    // Section 0 ends at 10 points, so the bar stops there although the player has 15: 10 / 40 =
    // 0.25.
    EXPECT_FLOAT_EQ(fill(15, 0), 0.25f);
    // The second stage runs from 40 to 120 points: (70 - 40) / (120 - 40) = 0.375.
    EXPECT_FLOAT_EQ(fill(70, 4), 0.375f);
    // The last stage starts and ends at 120, a span of 0, which has to give an empty bar and not a
    // division by zero.
    EXPECT_FLOAT_EQ(fill(120, 6), 0);
    // With a single stage of three, section 3 lies beyond the stages and gets no sections at all.
    EXPECT_TRUE(TournamentStage::holding(3, {3}, sections).sections.empty());
    EXPECT_EQ(TournamentStage::holding(4, {-2, 9}, sections).boxOf(4), 1);
}

TEST(BetReturn, IsRoundedDownButForAHundredth) {
    // 333 * 3 / 100 is 9.99, a hundredth short of 10, and counts as 10, whereas 185 * 50 / 100 =
    // 92.5 drops to 92.
    EXPECT_EQ(Bets::returnOf(333, 3), 10);
    EXPECT_EQ(Bets::returnOf(210, 50), 105);
    EXPECT_EQ(Bets::returnOf(185, 50), 92);
}

class CompetitionRoutes : public RealmTest {
protected:
    CompetitionRoutes() : RealmTest(3) {}

    Json join(const std::string& event) {
        realm.settings["events"] = event;
        const Json entry = logIn()["activityConfig"].front();
        id = entry["activityId"];
        call("joinActivity", {{"activityIds", {id}}});
        return entry;
    }
    Json call(const std::string& method, Json body = Json::object()) {
        body["activityId"] = id;
        return ask("logic.activityHandler." + method, body);
    }
    // A reply without an error code counts as 0, so 0 stands for success in these tests.
    int errorOf(const std::string& method, Json body = Json::object()) {
        return call(method, body).value("errorCode", 0);
    }
    Json record() { return call("queryActivityInfo")["activityInfo"]; }
    // Takes the last of the joined events, which matters where a test joins several in a row.
    void setPoints(int points) { joinedEvents(player, realm).back()->record().collectCount = points; }

    int id = 0;
};

TEST_F(CompetitionRoutes, ATournamentPaysEachSectionAndTheRankOnce) {
    join("tournament");
    EXPECT_EQ(record()["activityRank"], -1);
    EXPECT_EQ(errorOf("claimActivityReward"), 400);
    player.spins = 100'000;
    // Spins until 1000 points are reached; the limit of 5000 makes a tournament that gives no
    // points fail instead of running forever.
    for (int most = 5000; most > 0 && record()["collectCount"] < 1000; --most) {
        player.attackBet = player.raidBet = 0;
        spin(3);
    }
    for (int section = 0; section < 9; ++section) EXPECT_EQ(errorOf("claimActivityReward"), 0) << section;
    player.answered.clear();  // or it would pass for one whose answer was lost
    EXPECT_EQ(errorOf("claimActivityReward"), 405);
    EXPECT_EQ(errorOf("claimActivityRankReward"), 406);

    realm.skip(2 * Realm::dayMs);
    EXPECT_EQ(logIn()["activityData"][0]["awardClaimStatus"], 1);
    const Json ranking = call("getActivityRank")["rankInfoList"];
    EXPECT_EQ(ranking.size(), 21u);
    // With at least 1000 points the player holds the first place, so the second entry is the best
    // rival, with 950.
    EXPECT_EQ(ranking[1]["collectCount"], 950);
    const int spins = player.spins;
    EXPECT_EQ(errorOf("claimActivityRankReward"), 0);
    EXPECT_GE(player.spins, spins + 250);
    const int paid = player.spins;
    EXPECT_EQ(errorOf("claimActivityRankReward"), 0);  // its answer was lost
    EXPECT_EQ(player.spins, paid);
    player.answered.clear();
    EXPECT_EQ(errorOf("claimActivityRankReward"), 402);
    EXPECT_TRUE(logIn()["activityData"].empty());
}

TEST_F(CompetitionRoutes, ASectionPaysAtItsPointsAndEachPlaceItsOwnPrize) {
    join("tournament");
    // Each success moves on to the next section: 14 is too little for the first, 15 pays it, 39 is
    // too little for the second and 40 pays that.
    for (const auto& [points, error] : {std::pair{14, 400}, {15, 0}, {39, 400}, {40, 0}}) {
        setPoints(points);
        player.answered.clear();  // or the refused one would pass for the one before
        EXPECT_EQ(errorOf("claimActivityReward"), error) << points;
    }

    // As the first, second, third, fourth, tenth and eleventh
    for (int start = 0; const auto& [points, spins] :
                        {std::pair{951, 250}, {949, 100}, {641, 100}, {639, 40}, {166, 40}, {164, 5}}) {
        // Every round has a tournament of its own, one day long. The skip ends it, and start grows
        // by the same 86,400 seconds, so the next one begins where this one stopped. The points
        // lie just beside a border between places, such as 951 and 949 around the best rival's
        // 950.
        join(fmt::format("tournament:{}:{}", start, start + 86'400));
        setPoints(points);
        realm.skip(Realm::dayMs);
        EXPECT_EQ(call("claimActivityRankReward")["items"].back()["itemCount"], spins) << points;
        start += 86'400;
    }
}

TEST_F(CompetitionRoutes, AnUnrankedPlayerWinsNothing) {
    join("tournament");
    realm.skip(2 * Realm::dayMs);
    EXPECT_EQ(errorOf("claimActivityRankReward"), 403);
}

TEST_F(CompetitionRoutes, BetsAreCheckedSettledAndPaidOnceAlsoAfterTheEnd) {
    const Json matches = join("match_betting")["matches"];
    EXPECT_EQ(matches.size(), 32u);
    EXPECT_EQ(matches["2"]["result"], -1);
    // Enough for three stakes of 50 with 10 left over, which is why the bet on match 3 fails with
    // 31 and why the final sum starts from 10.
    player.gems = 160;
    const auto bet = [&](int match, int result, int stake) {
        return errorOf("placeBet", {{"matchId", match}, {"result", result}, {"bet", stake}});
    };
    // The refusals come before any stake is taken: a match beyond the 32, a draw in a match that
    // allows none, a result outside 0 to 2 and a negative stake.
    EXPECT_EQ(bet(33, 0, 10), 440);
    EXPECT_EQ(bet(25, Bets::Draw, 10), 441);
    EXPECT_EQ(bet(2, 3, 10), 441);
    EXPECT_EQ(bet(2, 0, -10), 441);
    for (int result : {0, 1, 2}) EXPECT_EQ(bet(2, result, 50), 0);
    EXPECT_EQ(bet(2, 2, 50), 0);  // its answer was lost
    EXPECT_EQ(bet(2, 0, 10), 442);
    EXPECT_EQ(bet(3, 0, 50), 31);
    EXPECT_EQ(errorOf("claimWorldCupWin", {{"matchId", 2}, {"result", 0}}), 443);

    std::vector<Json> pushes;
    realm.onPush = [&](const std::string&, const Json& message) { pushes.push_back(message); };
    const auto kickOff = as<int64_t>(matches["1"]["startTime"]);
    realm.skip(kickOff - realm.now() - Realm::minuteMs);
    // Error 31 shows that the time was still accepted. At kick-off the same bet gives 441, so the
    // time is checked before the gems.
    EXPECT_EQ(bet(1, 0, 50), 31) << "only gems are missing";
    realm.skip(Realm::minuteMs);
    EXPECT_EQ(bet(1, 0, 50), 441);

    realm.skip(2 * Realm::hourMs);
    // Two rounds with a save each, yet one push is expected: a result is announced once.
    for (int second = 0; second < 2; ++second) EverySecond::run(player, realm), realm.save();
    ASSERT_EQ(pushes.size(), 1u);
    const auto match = OddsInfo::Parse(pushes[0]["updatedMatches"]["2"]);

    realm.skip(2 * Realm::dayMs);
    EXPECT_EQ(logIn()["activityData"].size(), 1u);
    // Adding 1 modulo 3 names another result than the real one; the player has bet on it too, but
    // it lost.
    EXPECT_EQ(errorOf("claimWorldCupWin", {{"matchId", 2}, {"result", (match->result + 1) % 3}}), 443);
    for (int tries = 0; tries < 2; ++tries)
        EXPECT_EQ(errorOf("claimWorldCupWin", {{"matchId", 2}, {"result", match->result}}), 0);
    player.answered.clear();
    EXPECT_EQ(errorOf("claimWorldCupWin", {{"matchId", 2}, {"result", match->result}}), 444);
    EXPECT_EQ(player.gems, 10 + Bets::returnOf(Bets::oddsOf(*match, match->result), 50));
}
