/*
 * Plays boat races through the game's own screens against a test server, from the poster to a
 * prize, a loss or the end of the event. The fixture logs in and opens the poster, from which
 * `races` starts a race with the wanted weights; `scores` then feeds points to the client and runs
 * their display. The tests restart, relogin or move the server's clock in between, and many end by
 * comparing the client with the server's books. Places count from 0, so 4 is the last of five.
 */
#include "game/activities/activity_checks.h"
#include "game/activities/boat_race/boat_race_activity.h"
#include "game/activities/boat_race/boat_race_main_controller.h"
#include "game/activities/boat_race/boat_race_robot.h"
#include "game/data/local_storage.h"
#include "game/slot/reels/spin_button.h"
#include "game/slot/slot_manager.h"
#include "game/slot/spin_layer.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/ui_guider.h"
#include "tests/pass/competing_test.h"
#include "tests/tap_place.h"

class BoatRaceTest : public CompetingTest {
protected:
    static constexpr auto poster = "BoatRaceIntroduceController", course = "BoatRaceMainController";

    void SetUp() override {
        CompetingTest::SetUp();
        ASSERT_TRUE(startsWith("boat_race"));
        ASSERT_TRUE(command("until BoatRaceEntranceController 10"));
        ASSERT_TRUE(taps("BoatRaceEntranceController"));
    }
    // Looked up at each call, so that a test can go on using it after a restart or a relogin.
    static BoatRaceActivity& event() { return *ActivityManager::getAll<BoatRaceActivity>().at(0); }

    // Starts a race whose place is drawn with these weights, and leaves its screen.
    [[nodiscard]] bool races(const Json& weights) {
        // Without this the first start would stop at the guide, which only the first test wants to
        // see.
        GuideUtil::SetGuideFinished(GuideStep::BoatRaceStart);
        Json entry;
        onServer([&](Player& player, Realm& realm) { entry = joinedEvents(player, realm)[0]->entry(); });
        // The weights change in this copy, which goes to the client alone; the server's own entry
        // stays as it was.
        entry["ranksGroupRule"][0]["weights"] = weights;
        event().onInit(entry);
        // Needs the open poster. The chain stops at the first tap that fails, and its last
        // condition makes sure that no popup covers the game when the test goes on.
        return taps("btnGo", 2) && tapPlace({0, -4, 0}) && taps("btnClose") && ui().PopupCount() == 0;
    }
    // An attack brings 5 points: 13 of them make the 65 expected below. The returned routine tells
    // whether the display of the change has ended.
    Routine scores(int attacks) {
        BoatRaceActivity::checkRaceAttackRaidResult(true, true, attacks);
        return run(nobody, showChangedValues());
    }
};

TEST_F(BoatRaceTest, TheFirstStartPointsAtTheRulesAndThenShowsTheFirstPrize) {
    picture("race_poster");
    ASSERT_TRUE(taps("btnGo"));
    EXPECT_TRUE(UIGuider::Instance().inGuide);
    ASSERT_TRUE(tapPlaceOf("infoNode"));  // into the hole of the guide
    pass(1);
    picture("race_rules");
    ASSERT_TRUE(taps("BoatRaceInfoController"));
    picture("race_start");
    EXPECT_EQ(textOf("tipLabel"), "First place!");
    EXPECT_EQ(event().getGoalScore(), 120);
}

TEST_F(BoatRaceTest, ARestartedGameResumesItsRaceAndAPrizeLeadsToTheNext) {
    // All the weight lies on index 1, so the second place is certain. It pays 20 spins.
    ASSERT_TRUE(races({0, 1, 0, 0, 0}));
    scores(13);
    pass(3);
    picture("race_icon");
    EXPECT_EQ(textOf("rankLabel"), std::to_string(event().getShowRank() + 1));
    ASSERT_TRUE(restarts());
    EXPECT_EQ(event().getPlayerScore(), 65);
    ASSERT_TRUE(taps("BoatRaceEntranceController", 2));
    picture("race_course");
    ASSERT_TRUE(taps("btnClose"));

    const Routine waiting = scores(100);
    ASSERT_TRUE(opens(course));
    pass(1.6);
    picture("race_won");
    const int spins = profile().spins;
    ASSERT_TRUE(taps("btnClaim", 3));
    ASSERT_TRUE(taps("btnCollect"));
    ASSERT_TRUE(opens(poster));
    EXPECT_EQ(profile().spins, spins + 20);
    EXPECT_FALSE(LocalStorage::HasKey("BoatRace"));
    // The display of the change also waits for the poster of the next race, and ends when that is
    // closed.
    EXPECT_TRUE(waiting.isRunning());
    ASSERT_TRUE(taps("btnClose"));
    EXPECT_FALSE(waiting.isRunning());
    expectAllOfServer();
}

TEST_F(BoatRaceTest, WeightsThatAreNotFiveGiveTheLastPlaceAndNoPrize) {
    // Two weights can't be matched to five places, so the draw falls back to index 4.
    ASSERT_TRUE(races({1, 1}));
    EXPECT_EQ(event().getPlayerRank(), 4);
    const int spins = profile().spins;
    scores(100);
    ASSERT_TRUE(opens(course));
    pass(2);
    picture("race_lost");
    EXPECT_FALSE(Object::findShown("claimNode"));
    ASSERT_TRUE(taps("btnClose"));
    // The event still runs, so even a lost race leads on to the poster.
    EXPECT_TRUE(shows(poster));
    EXPECT_EQ(profile().spins, spins);
    expectAllOfServer();
}

TEST_F(BoatRaceTest, ARaceWhoseTimeRunsOutPaysNothingBelowTheGoal) {
    // The first place is certain, but the score stays at 0, and a place without the goal pays
    // nothing.
    ASSERT_TRUE(races({1, 0, 0, 0, 0}));
    // A negative number lies past the end: this moves the clock to one second after it.
    skipUntil(-1);
    ASSERT_TRUE(restarts());
    ASSERT_TRUE(opens(course));
    const int spins = profile().spins;
    ASSERT_TRUE(taps("btnClose"));
    EXPECT_EQ(ui().PopupCount(), 0);
    EXPECT_FALSE(event().isRacing());
    EXPECT_EQ(profile().spins, spins);
    expectAllOfServer();
}

TEST_F(BoatRaceTest, APrizeThatWasWonInTimeIsPaidAfterTheEnd) {
    ASSERT_TRUE(races({0, 1, 0, 0, 0}));
    // Unlike `scores`, this adds the points without running their display. The course is then
    // opened by hand and closed without a claim, so the prize is still owed when the time runs
    // out.
    BoatRaceActivity::checkRaceAttackRaidResult(true, true, 100);
    ASSERT_TRUE(taps("BoatRaceEntranceController", 2) && taps("btnClose"));
    skipUntil(-1);
    ASSERT_TRUE(restarts() && opens(course));
    const int spins = profile().spins;
    pass(1.1);
    picture("race_won_again");
    EXPECT_FALSE(Object::findFirst<BoatRacePlayer>()->shipNode->isActive()) << "it lies across the prize";
    ASSERT_TRUE(taps("btnClaim", 3) && taps("btnCollect", 6));
    EXPECT_GT(profile().spins, spins);
    EXPECT_EQ(ui().PopupCount(), 0);
    expectAllOfServer();
}

TEST_F(BoatRaceTest, ADamagedSaveCountsAsNone) {
    ASSERT_TRUE(races({1, 0, 0, 0, 0}));
    Json strayRobot = parseJson(LocalStorage::GetString("BoatRace"));
    // If only the robot were thrown out, these 50 points would survive. The 0 expected below shows
    // that the whole save is dropped.
    strayRobot["score"] = 50;
    // There are five seats, so 9 is out of range.
    strayRobot["robot"][0]["seat"] = 9;
    for (const std::string& damaged : {writeJson(strayRobot), std::string("{\"activ")}) {
        LocalStorage::SetString("BoatRace", damaged);
        relogin();
        EXPECT_EQ(event().getPlayerScore(), 0);
        EXPECT_EQ(event().getSortPlayerSeat().size(), 5u);
    }
}

TEST_F(BoatRaceTest, ARefusedStartOpensNoRace) {
    // The poster is already open, so the client still offers a start that the server now refuses.
    setEvents("none");
    ASSERT_TRUE(taps("btnGo"));
    ASSERT_TRUE(taps("btnYes"));
    EXPECT_EQ(ui().PopupCount(), 0);
}

TEST_F(BoatRaceTest, ARaceThatEndsInPlayOpensByItself) {
    ASSERT_TRUE(races({1, 0, 0, 0, 0}));
    endsWhilePlaying();
    ASSERT_TRUE(opens(course));
    ASSERT_TRUE(taps("btnClose"));
    EXPECT_EQ(ui().PopupCount(), 0);
    EXPECT_FALSE(event().isRacing());
}

TEST_F(BoatRaceTest, SymbolsOnTheReelsMoveTheBoat) {
    ASSERT_TRUE(races({1, 0, 0, 0, 0}));
    onServer([](Player& player, Realm& realm) {
        // The order goes straight to the server's handler, past the client, so the next spin
        // brings known symbols.
        realm.settings["testers"] = true;
        const Json order{{"itemType", "slot2Symbol"}};
        Request request{player, order, realm};
        Route::answer("gm.gmHandler.debugSpinResult", request);
    });
    ASSERT_TRUE(tapPlaceOf(Object::findFirst<SpinButton>()->object()));
    pass(8);
    EXPECT_EQ(event().getPlayerScore(), 3);
    // The 3 points have been shown, so none are left to display and the screen takes input again.
    EXPECT_EQ(event().getChangedValue(), 0);
    EXPECT_FALSE(isLocked());
}

// Runs on the base fixture, which opens no poster, so the entrance and the guide are dealt with
// here.
TEST_F(CompetingTest, AutoSpinEndsARaceAmongAllOtherContests) {
    ASSERT_TRUE(startsWith("boat_race,tournament,battle_pass,match_betting"));
    GuideUtil::SetGuideFinished(GuideStep::BoatRaceStart);
    LocalStorage::SetInt("isRatedUs", 1);
    const auto record = [] { return ActivityManager::getAll<BoatRaceActivity>().at(0)->getActivityData(); };
    // Goes on until the condition holds or 400 rounds are over. Each round orders the symbols anew
    // and, under an open popup, taps at most one button. Those of a prize come before the closing
    // one, so that no prize is closed unclaimed.
    const auto tapsOn = [&](const auto& isDone) {
        for (int most = 400; most > 0 && !isDone(); --most, pass(1)) {
            onServer([](Player& player, Realm& realm) {
                realm.settings["testers"] = true;
                const Json order{{"itemType", "slot3Symbol"}};
                Request request{player, order, realm};
                Route::answer("gm.gmHandler.debugSpinResult", request);
            });
            if (ui().PopupCount() > 0 && !tap("btnCollect") && !tap("btnClaim") && !tap("btnClose"))
                tapPlace({0, -2, 0});
        }
        return isDone();
    };
    ASSERT_TRUE(taps("BoatRaceEntranceController") && taps("btnGo", 2));
    ASSERT_TRUE(tapsOn([] { return ui().PopupCount() == 0; }));

    game().slotManager->spinController->AutoSpin();
    ASSERT_TRUE(tapsOn([&] { return record()->raceStatus == 0; })) << state();
    game().slotManager->spinController->StopAutoSpin();
    ASSERT_TRUE(tapsOn([] {
        return game().slotManager->canLeaveSlotUI(true) && ui().PopupCount() == 0 && !isLocked();
    })) << state();
    // The other popups and the running spins must not make the client report the same race twice.
    EXPECT_EQ(server.requests("endRace").size(), 1u);
    EXPECT_THAT(events().getValueChangedActivityList(), IsEmpty());
    expectAllOfServer();
}
