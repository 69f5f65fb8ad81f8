/*
 * Checks the road race from its bare arithmetic up to the played screen. The RoadPlan cases need
 * no game: they give numbers to the layout, the progress bar and Stretch::plan(). The others go
 * through RoadRaceTest, where entersAt() writes a position into the server's record, logs in anew
 * and opens the road, and nextMove() overwrites what the next reply to a spin will say. Such a
 * move stands only in the reply, while the server's record keeps its own draw, so a case that
 * compares totals has to square the two first.
 */
#include "game/activities/road_race/road/player_controller.h"
#include "game/activities/road_race/road/west_rush_road_controller.h"
#include "game/activities/road_race/road/west_rush_scene_manager.h"
#include "game/activities/road_race/screen/west_rush_ui_controller.h"
#include "game/ui/guide/guide_util.h"
#include "tests/journeys/journey_test.h"

namespace {

TEST(RoadPlan, TilesLieOnTheWindingAndTheBarSpreadsTheWay) {
    EXPECT_NEAR(RoadLayout::placeOf(23).x, -0.397, 0.001);
    EXPECT_NEAR(RoadLayout::placeOf(23).z, 14.985, 0.001);
    EXPECT_EQ(RoadLayout::firstSectionAt(57), 0);
    EXPECT_EQ(RoadLayout::firstSectionAt(60), 1);

    const int milestones[] = {100, 200, 300, 400, 500, 600, 700, 800, 900, 1000};
    // From the first milestone on the bar fills evenly here: 150 lies halfway from 100 to 200 and
    // gives 0.15. The stretch before it follows another curve, as 50 of its 100 steps fill 0.041
    // and not 0.05.
    for (const auto& [step, fill] : {std::pair{0, 0.0}, {50, 0.041}, {100, 0.1}, {150, 0.15}, {1000, 1.0}})
        EXPECT_NEAR(WestRushProgressController::standingAt(step, milestones).fill, fill, 0.001) << step;
}

TEST(RoadPlan, AMoveIsCutIntoHopsAndAJump) {
    const struct {
        int steps, bet;
        Gait gait;
        bool marked;
        std::size_t hops;
        double hopTime;
    } moves[] = {{15, 3, Gait::Run, false, 5, 0.3},
                 {80, 20, Gait::Run, false, 8, 0.5},
                 {100, 2, Gait::MegaMove, false, 100, 0.08},
                 {6, 2, Gait::Dash, false, 6, 0.15},
                 {1, 1, Gait::Run, true, 0, 0.3}};
    for (const auto& move : moves) {
        // A run's hop is as long as the bet, up to a cap: 15 steps at bet 3 make 5 hops of three,
        // but 80 at bet 20 make 8 hops of ten, not 4 of twenty. The mega move and the dash go tile
        // by tile in spite of their bet of 2, so 100 steps are 100 hops.
        const Stretch stretch = Stretch::plan(10, 10 + move.steps, move.bet, move.gait, move.marked, {});
        EXPECT_EQ(stretch.hops.size(), move.hops);
        EXPECT_EQ(stretch.hopTime, move.hopTime);
        // The jump onto a marked tile is not counted among the hops: one step from 10 leaves no
        // hop and a jump to 11. Without a mark or a box there is no jump, which is told by -1.
        EXPECT_EQ(stretch.jumpTo, move.marked ? 11 : -1);
    }
    const int box[] = {14};
    // A box on the way cuts the stretch short. From 10 at bet 2 the first hop reaches 12, the next
    // is shortened to 13, the tile before the box, and the jump ends on 14; the way on to 18 is
    // not part of this stretch.
    const Stretch toBox = Stretch::plan(10, 18, 2, Gait::Run, false, box);
    EXPECT_THAT(toBox.hops, ElementsAre(12, 13));
    EXPECT_EQ(toBox.jumpTo, 14);
}

class RoadRaceTest : public JourneyTest {
protected:
    // The guide is marked as finished first, or it would lie over the road. The record has to be
    // changed before relogin(), which brings it to the client. With 100 tokens and a bet of 1, a
    // test can count from there: two taps on the bet button and a spin leave 97.
    [[nodiscard]] bool entersAt(int step, int claimed = 0, int nextBox = 30) {
        if (!startsWith("west_rush")) return false;
        GuideUtil::SetGuideFinished(GuideStep::WestRushStart);
        onRecord([=](ActivityData& race) {
            race.collectCount = 100, race.trailCount = step, race.stageIndex = step / 50;
            race.collectRewardIndex = claimed, race.collectMax = nextBox;
        });
        relogin();
        ActivityManager::getOpen<WestRushActivity>(ActivityType::WEST_RUSH)->setCurrentBet(1);
        return tap("WestRushEntranceController000") && comesTo("WestRush");
    }
    // The next reply says so, whatever the server has drawn.
    void nextMove(int gridIndex, int to, bool dash = false, int spinsFound = 0) {
        server.alter(
            [=](Json& reply) {
                reply["gridIndex"] = gridIndex, reply["hasDash"] = int{dash};
                Json& race = reply["activityInfo"];
                race["trailCount"] = to;
                // The map is keyed by stages of 50 steps, and an entry holds the place within the
                // stage times ten plus the kind of the tile. A find on step 43 is thus 431 under
                // "0". The braces make a list of one entry; without a find the stage is told as
                // empty.
                race["stageMap"][std::to_string(to / 50)] =
                    spinsFound ? Json{to % 50 * 10 + 1} : Json::array();
                // What the server drew by itself must go, or a move meant to find nothing would
                // still be paid.
                reply.erase("trailItem");
                if (spinsFound) reply["trailItem"] = Item(ItemType::Spins, spinsFound).ToJson();
            },
            "runTrailWheel2");
    }
    static WestRushSceneManager& road() { return *Object::findFirst<WestRushSceneManager>(); }
    [[nodiscard]] static bool rests() {
        return until([] { return !road().getUIController().isBusy(); });
    }
    // The wait comes first, since a tap during a move would not start a new spin.
    [[nodiscard]] static bool spins() { return rests() && tap("btnWheel"); }
    static void expectRunnerOn(int step) {
        EXPECT_EQ(road().getStep(), step);
        EXPECT_NEAR(Object::findFirst<PlayerController>()->object().position().z, RoadLayout::placeOf(step).z,
                    0.001);
    }
    [[nodiscard]] static bool opensBox() {
        return taps("tapLabel") && taps("closeLabel") && until([] { return ui().PopupCount() == 0; });
    }
};

TEST_F(RoadRaceTest, TheRunnerStopsForTheBoxAndRunsOn) {
    ASSERT_TRUE(entersAt(29) && rests());
    look("road");
    ASSERT_TRUE(tap("btnTrailBet") && tap("btnTrailBet") && spins());
    ASSERT_TRUE(sees("tapLabel"));
    look("road_box");
    ASSERT_TRUE(opensBox() && rests());
    pass(4);
    // The draw is the server's own here, so the step to expect is read from its record and not
    // written down.
    onRecord([](ActivityData& race) { expectRunnerOn(race.trailCount); });
    EXPECT_EQ(textOf("tokenLabel"), "97");
    EXPECT_EQ(textOf("giftLabel"), "1/10");
    expectTotalsOfServer();
    ASSERT_TRUE(tap("btnBack") && comesTo("Player"));
}

TEST_F(RoadRaceTest, AReconnectOnTheWayToATilePaysItOnce) {
    ASSERT_TRUE(entersAt(0) && rests());
    nextMove(10, 15, false, 8);
    ASSERT_TRUE(spins() && until([] { return textOf("tokenLabel") == "99"; }));
    // The eight spins stood only in the altered reply. They are booked by hand, as if the server
    // had paid them, so that the login brings them along; if the runner's arrival paid them again,
    // the client would be eight ahead.
    onServer([spins = profile().spins](Player& player, Realm&) { player.spins = spins + 8; });
    relogin();
    ASSERT_TRUE(road().getUIController().isBusy() && rests());
    pass(4);
    expectTotalsOfServer();
}

TEST_F(RoadRaceTest, OfTwoBoxesThatAreDueALostAnswerOpensOnlyTheFirst) {
    server.misbehave({GameServer::Fault::Drop}, "claimTrailActivityReward");
    // On 300 the boxes at 30 and 230 are both due. The first claim is booked but its answer is
    // lost, so the second tap has to get that same box again: the index stands at 1 afterwards,
    // not at 2.
    ASSERT_TRUE(entersAt(300) && taps("tapLabel") && confirmsNotice());
    ASSERT_TRUE(taps("tapLabel") && sees("closeLabel"));
    onRecord([](ActivityData& race) { EXPECT_EQ(race.collectRewardIndex, 1); });
    ASSERT_TRUE(taps("closeLabel") && sees("tapLabel") && opensBox() && rests());
    EXPECT_EQ(textOf("giftLabel"), "2/10");
    expectTotalsOfServer();
}

TEST_F(RoadRaceTest, TheFirstVisitIsGuidedAndTokensCanBeBoughtOnTheRoad) {
    // entersAt() is no use here, because it ends the guide and hands out tokens.
    ASSERT_TRUE(startsWith("west_rush") && tap("WestRushEntranceController000") && comesTo("WestRush"));
    for (const char* step : {"road_guide_1", "road_guide_2", "road_guide_3"}) {
        pass(1.5);
        WatchingTest::picture(step);
        ASSERT_TRUE(tap("320 500"));
    }
    ASSERT_TRUE(rests() && taps("btnRules"));
    EXPECT_TRUE(GuideUtil::IsGuideFinished(GuideStep::WestRushStart));
    pass(1.5);
    look("road_rules");
    Options::set("billing.answer", "pay");
    ASSERT_TRUE(tap("40 500") && taps("btnWheel") && taps("buyButton") && taps("collectButton"));
    ASSERT_TRUE(until([] { return ui().PopupCount() == 0; })) << state();
    pass(3);
    onRecord([](ActivityData& race) { EXPECT_EQ(textOf("tokenLabel"), std::to_string(race.collectCount)); });
    ASSERT_TRUE(spins() && until([] { return road().getStep() > 0; }));
}

TEST_F(RoadRaceTest, ASkipAtAnyMomentPaysTheTileOnce) {
    ASSERT_TRUE(entersAt(40, 1, 230));
    // Three steps: two hops and a jump, which ends at 1.9 s and is paid 0.2 s later.
    for (int step = 40; const double moment : {0.1, 1.0, 2.0}) {
        // The moments fall into the first hop, the middle of the move, and the gap between landing
        // and pay. The steps 43, 46 and 49 stay within stage 0 and short of the box at 230. The
        // four seconds after the skip give a second payment time to show.
        const auto before = profile().spins;
        nextMove(2, step += 3, false, 4);
        ASSERT_TRUE(spins() && sees("btnSkip"));
        pass(moment);
        ASSERT_TRUE(tap("btnSkip") && rests());
        pass(4);
        EXPECT_EQ(profile().spins, before + 4) << moment;
        expectRunnerOn(step);
    }
}

TEST_F(RoadRaceTest, AMegaMoveAndADashUseTheSameTilesAgain) {
    ASSERT_TRUE(entersAt(460, 3, 700) && rests());
    const auto tiles = road().object().allInChildren<WestRushStageController>();
    nextMove(11, 660, true);
    ASSERT_TRUE(tap("btnTrailBet") && spins() && sees("megaMoveImage"));
    pass(1);
    look("road_banner");
    ASSERT_TRUE(sees("megaMoveEffect"));
    pass(2);
    look("road_mega");
    ASSERT_TRUE(sees("dashTip"));
    pass(1);
    look("road_dash");
    ASSERT_TRUE(rests());
    expectRunnerOn(660);
    // The same objects in the same order: 200 steps were covered by moving tiles ahead, not by
    // making new ones. The hindmost now begins at 600, behind the runner on 660.
    EXPECT_EQ(road().object().allInChildren<WestRushStageController>(), tiles);
    EXPECT_EQ(std::ranges::min(tiles, {}, &WestRushStageController::getStep)->getStep(), 600);
}

TEST_F(RoadRaceTest, TheRoadEndsAtItsFinalBox) {
    ASSERT_TRUE(entersAt(2999, 9, 3000) && rests());
    look("road_end");
    // The last box comes without items, and must still open, close and be counted. From 2999 any
    // spin reaches it.
    server.alter([](Json& reply) { reply["items"] = Json::array(); }, "claimTrailActivityReward");
    ASSERT_TRUE(spins() && opensBox() && spins() && seesNotice());
    EXPECT_THAT(notice(), HasSubstr("end of the road"));
    EXPECT_EQ(textOf("giftLabel"), "10/10");
}

TEST_F(RoadRaceTest, BadRepliesLeaveTheButtonsFree) {
    ASSERT_TRUE(entersAt(40, 1, 230));
    // The runner goes by trailCount, so he lands on 44 whatever the index says.
    nextMove(99, 44);
    ASSERT_TRUE(spins() && rests());
    expectRunnerOn(44);

    // A step behind the runner, and then a reply without its activityInfo: neither may move him
    // from 44 or leave the screen busy.
    nextMove(1, 20);
    ASSERT_TRUE(spins() && rests());
    server.alter([](Json& reply) { reply.erase("activityInfo"); }, "runTrailWheel2");
    ASSERT_TRUE(spins() && rests());
    expectRunnerOn(44);

    // The way to 232 crosses the box at 230, whose claim is refused. After the notice he still has
    // to run the last two steps.
    nextMove(99, 232);
    server.alter([](Json& reply) { reply["errorCode"] = 400; }, "claimTrailActivityReward");
    ASSERT_TRUE(spins() && taps("btnSkip"));
    look("road_storm");
    ASSERT_TRUE(taps("tapLabel") && confirmsNotice() && rests());
    expectRunnerOn(232);
}

}  // namespace
