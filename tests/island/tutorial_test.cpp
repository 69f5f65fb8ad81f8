/*
 * Plays the newcomer's tutorial from the first login to its end, with a helper that reads the next
 * move off the screen. A test states where it wants to be through playsUntil, which alternates
 * between waiting and taking a step, and then interferes there with a restart, a lost answer or an
 * odd name. The finished run is also compared with the step numbers in the analytics log.
 */
#include <sstream>

#include "game/data/avatar_and_name_helper.h"
#include "game/ui/guide/guide_views.h"
#include "game/ui/guide/ui_guider.h"
#include "tests/island/island_test.h"
#include "tests/obliging_player.h"

// A newcomer who does what the screen asks for, by taps and swipes alone.
class Tutorial : public IslandTest {
protected:
    Tutorial() : IslandTest(1) {}

    void takeAStep() {
        // What the tutorial asks for comes first. If it asks for nothing, the house is built or
        // the slot is spun, but not beyond 18 spins, so the count stays where the tutorial needs
        // it.
        if (const std::string asked = finger.nextMove(); !asked.empty()) command(asked);
        else if (state()["showing"] == "island") command("tap house/quickBuildButton");
        else if (GuideUtil::GetSpinCount() < 18) command("tap spinBtn");
    }
    template <class Condition>
    [[nodiscard]] bool playsUntil(Condition condition) {
        // Each round watches the condition for 0.8 seconds of game time before it acts, so a state
        // that shows briefly is not missed. After 400 rounds, 320 seconds of waiting, it gives up.
        for (int step = 0; step < 400; ++step) {
            if (holdsWithin(0.8, condition)) return true;
            takeAStep();
        }
        return false;
    }
    static bool isOver() { return GuideUtil::IsNewbieGuideFinished(); }

    // The numbers of the steps that the event log holds.
    static std::vector<int> loggedSteps() {
        // The log holds one JSON object per line. A name such as nb_12 yields 12, other events are
        // skipped, and a log that can't be read gives no steps.
        std::istringstream lines(Files::read(App::options().data + "/services/analytics.jsonl").value_or(""));
        std::vector<int> steps;
        for (std::string line; std::getline(lines, line);)
            if (const std::string name = parseJson(line).value("name", ""); name.starts_with("nb_"))
                steps.push_back(std::stoi(name.substr(3)));
        return steps;
    }

    ObligingPlayer finger;
};

TEST_F(Tutorial, LeadsFromTheFlagThroughEighteenSpinsBackToTheIsland) {
    ASSERT_TRUE(logsIn() && soon([] { return shows("okButton"); }));
    EXPECT_TRUE(shows("new_island_flag") && !shows("statue/quickBuildButtonGray") && !shows("menuBtnObj"));
    play(1);
    screenshot("welcome");
    takeAStep();
    play(1);
    screenshot("first_house");

    ASSERT_TRUE(playsUntil([] { return shows("okButton"); }));
    EXPECT_EQ(profile().coins, 0);
    play(1);
    screenshot("star");
    ASSERT_TRUE(taps("okButton") && taps("avatar4") && taps("nameInput") && command("type Ann"));
    screenshot("name");
    ASSERT_TRUE(playsUntil([] { return shows("guideSwipeDown"); }));
    EXPECT_EQ(AvatarAndNameHelper::Instance().GetSelfName(), "Ann");
    EXPECT_EQ(AvatarAndNameHelper::Instance().GetAvatarId(), 4);
    play(1);
    screenshot("swipe_down");

    // The result is kept and asserted after the screenshot, so there is a picture of a tutorial
    // that got stuck too.
    const bool over = playsUntil(isOver);
    play(2);
    screenshot("tutorial_over");
    ASSERT_TRUE(over) << state();
    std::vector<int> expected;
    // The comparison is exact, so a step that is logged twice, late or not at all fails the test.
    // Step 34 is not part of this run.
    for (int step = 3; step <= 35; ++step)
        if (step != 34) expected.push_back(step);
    EXPECT_EQ(loggedSteps(), expected);
    EXPECT_TRUE(shows("menuBtnObj") && shows("statue/quickBuildButton"));
    EXPECT_FALSE(isLocked() || UIGuider::Instance().inGuide);
}

TEST_F(Tutorial, EndsWithoutAHintForWhoIsBackOnTheIslandAlready) {
    ASSERT_TRUE(logsIn() && playsUntil([] { return GuideUtil::GetSpinCount() == 18; }));
    listenTo({EventKeys::OnFinishGuide});
    // The delay leaves a gap between the end of the guide and the rewards, in which the player
    // goes back to the island. The hint to swipe up would then have no purpose.
    server.misbehave({GameServer::Fault::Delay, 0.3}, "getRewards");
    ASSERT_TRUE(soon([this] { return !heard.empty(); }));
    game().SwitchToIsland();
    ASSERT_TRUE(playsUntil(isOver)) << state();
    EXPECT_FALSE(shows("guideSwipeUp"));
}

TEST_F(Tutorial, GoesOnAfterARestartAtAnyStep) {
    ASSERT_TRUE(logsIn());
    // The steps stand in the order the tutorial reaches them. After each restart it must go on far
    // enough to show the next one.
    for (const char* step :
         {"okButton", "BuildAnimObj", "spinArea", "attack_house", "hole0", "guideSwipeUp"}) {
        SCOPED_TRACE(step);
        ASSERT_TRUE(playsUntil([=] { return shows(step); })) << state();
        ASSERT_TRUE(restarts());
    }
    play(3);
    // An upward drag, as y grows downwards, leads back to the island, where an ordinary build must
    // now work.
    ASSERT_TRUE(command("drag 320 800 320 400 0.2") && taps("statue/quickBuildButton") && workEnds())
        << state();
    ASSERT_TRUE(playsUntil([] { return GuideUtil::IsGuideFinished(GuideStep::Star); }));
    EXPECT_EQ(levels()[1], 1);
}

TEST_F(Tutorial, ANameIsTrimmedAndChecked) {
    ASSERT_TRUE(logsIn() && playsUntil([] { return shows("nameInput"); }));
    const std::string given = AvatarAndNameHelper::Instance().GetSelfName();
    TextInput& input = *find("nameInput")->get<TextInput>();
    input.setText("Ann!");
    ASSERT_TRUE(taps("btnSave") && confirmsNotice());
    // Blanks are trimmed to nothing, and an empty name is no error: the player keeps the given one
    // and the tutorial goes on.
    input.setText("   ");
    ASSERT_TRUE(taps("btnSave") && soon([] { return shows("guideSwipeDown"); }));
    EXPECT_EQ(AvatarAndNameHelper::Instance().GetSelfName(), given);
}

TEST_F(Tutorial, AFirstBuildWithoutAnswerIsAskedForAgain) {
    server.alter([](Json& reply) { reply["type"] = "S2CGetRank"; }, "buildOrFix");
    ASSERT_TRUE(logsIn() && playsUntil([] { return !notice().empty(); }));
    ASSERT_TRUE(playsUntil([] { return shows("guideSwipeDown"); }));
    // The house is asked for twice but must stand at level 1, not 2.
    EXPECT_THAT(levels(), ElementsAre(1, 0, 0, 0, 0));
}
