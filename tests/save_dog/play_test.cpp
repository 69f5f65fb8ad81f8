/*
 * Plays save the dog from its entrance to the end of its path, and checks what the player sees
 * together with what is paid. A test first brings client and server to the same state, then acts
 * by taps and strokes and lets time pass for popups and flights. Faults are told to the server
 * before the tap whose request they shall meet; the tests then try again and check that nothing is
 * paid or charged twice.
 */
#include "game/activities/save_dog/level/drawn_line.h"
#include "game/activities/save_dog/level/map_tool.h"
#include "game/ui/guide/ui_guider.h"
#include "server/routes/events/event.h"
#include "tests/save_dog/dog_test.h"

namespace {

class DogPlay : public DogTest {
protected:
    // Set on both sides: the client shows and checks its own count, while the server books the
    // costs by its own.
    void setGems(int gems) {
        onServer([=](Player& player, Realm&) { player.gems = gems; });
        KProfileManager::Instance().SetGems(gems);
    }
    void setLevel(int reached) {
        onServer([=](Player& player, Realm&) { player.saveDogLevel = reached; });
        KProfileManager::Instance().SetSaveTheDogLevel(reached);
    }
    void fillBar() {
        // The first section takes 10, so 12 leaves 2 over and the next bar begins at 2/15. Only
        // the server is told; the client learns it by the login that follows.
        onServer([](Player& player, Realm& realm) {
            openEvents(player, realm).at(0)->record().collectCount = 12;
        });
        relogin();
    }
    static bool isShown(std::string_view name) { return Object::findShown(name) != nullptr; }
    // A stroke of 0.15 units off to the side, which shields no dog: the quick way to lose.
    static void dash() { draw({{3.1f, 3.2f}, {2.95f, 3.2f}}); }
};

TEST_F(DogPlay, TheFirstVisitLeadsThroughTheTutorialToAHandThatShowsTheLine) {
    picture("entrance");
    ASSERT_TRUE(tap("SaveTheDogEntranceController"));
    pass(4);
    for (const char* step : {"guide_bar", "guide_stage"}) {
        picture(step);
        ASSERT_TRUE(command("tap 320 700"));
        pass(1);
    }
    ASSERT_TRUE(command("tap 46 46"));
    pass(0.6);
    EXPECT_EQ(textOf("raidBetLabel"), "3");
    picture("info");
    pass(3);
    picture("main");
    EXPECT_EQ(state()["blemishes"], Json::array());

    ASSERT_TRUE(tapPlaceOf("marker"));
    pass(1);
    EXPECT_TRUE(isShown("guideHand"));
    picture("first_level");
    draw(hint());
    // Checked right after the stroke, with no time passed in between: drawing itself must take the
    // hand away.
    EXPECT_FALSE(isShown("guideHand"));
    pass(2.7);
    EXPECT_EQ(textOf("timeLabel"), "6");
    picture("bees");
}

TEST_F(DogPlay, OnAFirstVisitTheTutorialWaitsUntilTheBarHasPaid) {
    fillBar();
    ASSERT_TRUE(tap("SaveTheDogEntranceController"));
    pass(6);
    // The popup of the full bar still waits for its tap here, and the tutorial must not have begun
    // over it.
    EXPECT_FALSE(UIGuider::Instance().inGuide);
    ASSERT_TRUE(tap("btnCollect"));
    pass(6);
    EXPECT_EQ(ui().PopupCount(), 0);
    EXPECT_TRUE(UIGuider::Instance().inGuide);
}

TEST_F(DogPlay, AWinCountsOnceThroughAReconnectAndALostAnswerAndPaysItsPrize) {
    // With level 4 reached, stage 5 is the next one and so the one that counts.
    setLevel(4);
    enter();
    const int spins = profile().spins;
    scene().startGame(5);
    draw(hint());
    // The line is drawn but the level undecided: the new login must not interrupt it.
    relogin();
    ASSERT_TRUE(survives());
    // The level is won already, so this tap must not start it again; the win tip is still there
    // afterwards.
    ASSERT_TRUE(tap("btnAgain"));  // which waits for the popup
    pass(1.5);
    EXPECT_TRUE(isShown("winTip"));
    picture("won");

    // The first answer never arrives. The eleven seconds let the client give up on it and show its
    // notice, and the second tap on btnContinue has to settle the same win.
    server.misbehave({GameServer::Fault::Drop}, "completeSaveDogLevel");
    ASSERT_TRUE(tap("btnContinue"));
    pass(11);
    ASSERT_TRUE(confirmsNotice());
    pass(1);
    ASSERT_TRUE(tap("btnContinue"));
    pass(3);
    ASSERT_TRUE(tap("btnCollect"));
    pass(5);
    EXPECT_EQ(profile().saveDogLevel, 5);
    // One energy off the five of a new player, although btnContinue was tapped twice.
    EXPECT_EQ(textOf("energyLabel"), "4");
    EXPECT_EQ(profile().spins, spins + 15);
    expectTotalsOfServer();
    picture("path");

    ASSERT_TRUE(tap("btnClose"));
    pass(4);
    EXPECT_EQ(state()["mode"], "Player");
    EXPECT_FALSE(isShown("PlayUI"));
}

TEST_F(DogPlay, AWinIsPaidAlsoWhenTheEventEndsBehindItsPopup) {
    setLevel(4);
    enter();
    const int spins = profile().spins;
    scene().startGame(5);
    draw(hint());
    // The popup has to stand before the event ends, since the case is a win that is seen but not
    // yet collected.
    ASSERT_TRUE(survives() && sees("btnContinue"));
    // Thirty days lead past the event's end, and the login takes it from the client: from here on
    // event() is null and the popup has to manage without it.
    onServer([](Player&, Realm& realm) { realm.skip(30 * Realm::dayMs); });
    relogin();
    ASSERT_FALSE(event());
    ASSERT_TRUE(taps("btnContinue"));
    pass(3);
    ASSERT_TRUE(tap("btnCollect"));
    pass(5);
    EXPECT_EQ(profile().saveDogLevel, 5);
    EXPECT_EQ(profile().spins, spins + 15);
    expectTotalsOfServer();
}

TEST_F(DogPlay, LossesStartAgainAndPointAtHelpWhichCostsGems) {
    // Fourteen gems pay for the hint of 5 and leave 9, one short of the 10 that a skip costs.
    setGems(14);
    setLevel(13);
    enter();
    scene().startGame(14);
    for (int losses = 0; losses < 5; ++losses) {
        // Checked before each attempt: the hand at the hint is absent for the first three and
        // present from the fourth on. After the fifth loss the hand points at the skip instead.
        EXPECT_EQ(isShown("tipGuideHand"), losses >= 3) << losses;
        dash();
        ASSERT_FALSE(survives());
        if (losses == 0) pass(0.4), picture("lost");
        // Nothing is tapped after a loss; in this time the level starts again by itself.
        pass(1.5);
    }
    EXPECT_TRUE(isShown("skipGuideHand"));

    ASSERT_TRUE(tap("TipBtn"));
    pass(1.5);
    EXPECT_TRUE(isShown("tipLine"));
    EXPECT_EQ(textOf("gemLabel"), "9");
    picture("hint");
    ASSERT_TRUE(tap("SkipBtn"));
    pass(2);
    EXPECT_TRUE(shows("Gem"));
    // The one request is that of the hint. The skip that can't be paid opens the gem shop without
    // asking the server.
    EXPECT_EQ(server.requests("costItem").size(), 1u);
}

TEST_F(DogPlay, NothingElseCanBeTouchedWhileASkipIsPaid) {
    setGems(10);
    enter();
    scene().startGame(1);
    // The late answer leaves two seconds in which the payment is under way, and the tap on btnHome
    // must find nothing to touch.
    server.misbehave({GameServer::Fault::Delay, 2}, "costItem");
    ASSERT_TRUE(tap("SkipBtn"));
    EXPECT_FALSE(tap("btnHome"));
    // A paid skip leads to the same popup as a win.
    ASSERT_TRUE(command("until SaveTheDogWinController 10"));
    EXPECT_EQ(profile().gems, 0);
}

TEST_F(DogPlay, ALineThatShowsIsNotSoldAndAStrayTapTakesNoneAway) {
    setGems(30);
    setLevel(13);
    enter();
    const auto sells = []() -> bool { return Object::findShown("TipBtn")->get<Button>()->interactable; };
    // Two equal points make draw() press and release without a move, so no line comes of it.
    const auto strayTap = [] { draw({{3.1f, 3.2f}, {3.1f, 3.2f}}); };
    // Level 1 shows its line for nothing, whereas level 14 shows it only once it is bought.
    for (const int level : {1, 14}) {
        scene().startGame(level);
        if (level == 14) {
            EXPECT_TRUE(sells());
            ASSERT_TRUE(tap("TipBtn"));
            pass(1.5);
        }
        // The stray tap runs after each round, so the second round checks what the first tap has
        // left.
        for (int taps = 0; taps < 2; ++taps, strayTap()) {
            EXPECT_TRUE(isShown("tipLine")) << level;
            EXPECT_FALSE(sells()) << level;
        }
    }
}

TEST_F(DogPlay, AHintWhoseAnswerIsLostIsPaidOnce) {
    setGems(30);
    setLevel(13);
    enter();
    scene().startGame(14);
    server.misbehave({GameServer::Fault::Drop}, "costItem");
    ASSERT_TRUE(tap("TipBtn") && confirmsNotice());
    pass(1);
    ASSERT_TRUE(tap("TipBtn"));
    pass(1.5);
    EXPECT_TRUE(isShown("tipLine"));
    // Two taps on TipBtn, yet one request on the server's list; the next line compares the gems of
    // both sides.
    EXPECT_EQ(server.requests("costItem").size(), 1u);
    // The capture reads the client's gems here, before the lambda is handed to the server.
    onServer([gems = profile().gems](Player& player, Realm&) { EXPECT_EQ(player.gems, gems); });
}

TEST_F(DogPlay, AFullBarPaysEnergyAndARefusalLetsThePlayerGo) {
    fillBar();
    EXPECT_TRUE(isShown("redDotImage"));
    enter();
    pass(2);
    picture("claim");
    ASSERT_TRUE(tap("btnCollect"));
    pass(4);
    // Five energy at the start and 2 for the first section.
    EXPECT_EQ(textOf("energyLabel"), "7");
    EXPECT_EQ(textOf("progressLabel"), "2/15");

    // Changed in the client's record alone, which is enough for the popup to open.
    event()->getActivityData()->collectCount = 15;
    scene().showOver();
    pass(3);
    // The answer keeps its type, so the client still knows what it belongs to, but carries an
    // error instead of the reward.
    server.alter(
        [](Json& reply) {
            reply = {{"type", reply["type"]}, {"errorCode", 401}};
        },
        "claimActivityReward");
    ASSERT_TRUE(tap("btnCollect"));
    ASSERT_TRUE(confirmsNotice());
    pass(4);
    // A refusal must not hold the player in the popup: it closes, and the bar stays full because
    // nothing was paid.
    EXPECT_EQ(ui().PopupCount(), 0);
    EXPECT_EQ(textOf("progressLabel"), "15/15");
}

TEST_F(DogPlay, AFullBarWhoseAnswerIsLostWithTheLineIsPaidByTheNextTap) {
    fillBar();
    enter();
    pass(2);
    // The connection closes instead of an answer. The second tap has to bring the reward once: 7
    // energy on both sides, with the surplus of 2 kept.
    server.misbehave({GameServer::Fault::Close}, "claimActivityReward");
    ASSERT_TRUE(tap("btnCollect") && confirmsNotice());
    pass(1);
    ASSERT_TRUE(tap("btnCollect"));
    pass(4);
    EXPECT_EQ(textOf("energyLabel"), "7");
    EXPECT_EQ(textOf("progressLabel"), "2/15");
    onServer([](Player& player, Realm&) { EXPECT_EQ(player.saveDogEnergy, 7); });
}

TEST_F(DogPlay, WhatIsCollectedFliesToTheIconAndLightsItsDot) {
    // A copy, so that the event's own record keeps its old count until the update and there is a
    // change to show.
    const auto record = std::make_shared<ActivityData>(*event()->getActivityData());
    record->collectCount = record->collectMax;
    events().updateOneActivity(record, true);
    int callbacks = 0;
    event()->showValueChanged([&] { ++callbacks; });
    // Still in flight: the number shows, but the dot must wait until it has landed.
    pass(0.3);
    EXPECT_TRUE(isShown("numLabel"));
    EXPECT_FALSE(isShown("redDotImage"));
    pass(3);
    EXPECT_EQ(callbacks, 1);
    EXPECT_TRUE(isShown("redDotImage"));
}

TEST_F(DogPlay, ALevelThatIsMissingLeadsBackToThePath) {
    enter();
    scene().startGame(1);
    // The id stays and only the bundle's name changes, so the event goes on while the next load of
    // a level fails.
    event()->onInit({{"activityId", event()->getActivityId()}, {"activityName", "no_such_bundle"}});
    ASSERT_TRUE(tap("btnAgain"));
    ASSERT_TRUE(confirmsNotice());
    pass(10);
    EXPECT_TRUE(isShown("energyLabel"));
    // Going back to the path must not pass for a win.
    EXPECT_THAT(server.requests("completeSaveDogLevel"), IsEmpty());
}

TEST_F(DogPlay, ThePathGrowsByFiftiesAndDrawsOnlyWhatIsInView) {
    setLevel(49);
    enter();
    const Object& path = *Object::findShown("scrollView")->find("content");
    // The path has 65 units for each level and 130 besides: 50 * 65 + 130 = 3380, and with the
    // next fifty 100 * 65 + 130 = 6630.
    EXPECT_EQ(path.size().y, 3380);
    const auto dogIsInView = [] {
        const Object &dog = *Object::findShown("marker"), &view = *Object::findShown("scrollView");
        const float foot = view.toLocal(dog.worldPosition()).y;
        constexpr float hedge = 56;
        // The dog's foot must clear the lowest 56 units of the view, and the 105 above the foot
        // must fit below its top.
        return foot > view.rect().min.y + hedge && foot + 105 < view.rect().max.y;
    };
    EXPECT_TRUE(dogIsInView());
    setLevel(50);
    pass(0.1);
    EXPECT_EQ(path.size().y, 6630);
    for (const int level : {51, 55, 60, 66}) {
        setLevel(level);
        pass(0.1);
        EXPECT_TRUE(dogIsInView()) << level;
    }
    // However long the path has grown, no more than four of its pieces may be active at a time.
    EXPECT_LE(std::ranges::count_if(path.children(), &Object::isActive), 4);
    EXPECT_TRUE(isShown("marker"));
    // 550 is the last level, so there is no next one for the marker to stand at.
    setLevel(550);
    pass(0.1);
    EXPECT_FALSE(isShown("marker"));
    picture("path_end");
}

TEST_F(DogPlay, TheLineStopsAtWallsAndAtItsBudgetAndNoStrokeBreaksIt) {
    enter();
    scene().startGame(1);
    const DrawnLine& line = *Object::findFirst<DrawnLine>();
    // A press without a move must not leave even a first point.
    draw({{0, 2}});
    EXPECT_EQ(line.getPointCount(), 0u);

    // The stroke aims at y = -4 but has to end near -2, where something solid is in its way.
    draw({{2, 0}, {2, -4}});
    EXPECT_GT(line.getLastPoint().y, -2.02f);

    scene().startGame(1);
    // The way is about 23 units long; what is kept of it must stay below the length that the level
    // allows.
    draw({{-3, 3}, {2, 3}, {-3, 2.9f}, {9, 9}});
    EXPECT_LT(line.getLineLength(), event()->getTableLevel(1).length);

    scene().startGame(1);
    std::vector<Vec2> scribble;
    // Two hundred points in a patch of 0.011 by 0.008 units: pieces of almost no length, from
    // which a line must still come that the physics can play with.
    for (int i = 0; i < 200; ++i) scribble.emplace_back(2 + 0.011f * (i % 2), 0.004f * (i % 3));
    draw(scribble);
    EXPECT_FALSE(survives());
}

TEST_F(DogPlay, TheBuilderPlacesCellsAndSkipsWhatIsWrong) {
    const auto build = [](std::string_view file) {
        return MapTool::generateOneLevel(*event(), parseJson(file), *event()->getLevelTemplatePrefab(),
                                         Object::create("test"));
    };
    // A file whose only dog is at cell 255 gives no level at all.
    EXPECT_FALSE(build(R"({"map": {"5": 3}, "dog": {"255": 0}})"));

    // A row has 15 cells of 0.44 units: cell 49 is column 4 of row 3, at x = -3.10 + 4 * 0.44 =
    // -1.34 and y = -4 + 3 * 0.44 = -2.68. The keys "x" and "-1" and the kinds 43 and -1 are
    // skipped, and a tip that is no list does no harm.
    const LevelController* built =
        build(R"({"map": {"5": 3, "30": 17, "49": 3, "64": 9, "x": 3, "-1": 3, "7": 43, "8": -1},
                                            "dog": {"17": 0}, "tip": 3})");
    ASSERT_TRUE(built);
    Texts placed;
    for (const Object* item : built->mapNode->children())
        placed.push_back(
            fmt::format("{} {:.2f} {:.2f}", item->name(), item->position().x, item->position().y));
    // Four map items, the dog, and seven pieces of ground that continue the item of the lowest row
    // downwards, to -4 - 7 * 0.44 = -7.08.
    EXPECT_EQ(placed.size(), 12u);
    EXPECT_THAT(placed, testing::IsSupersetOf({"GroundSmooth2 -0.90 -4.00", "Plank -2.00 -3.12",
                                               "GroundSmooth_1 -1.34 -2.68", "Water2 -1.34 -2.24",
                                               "Dog -2.00 -3.34", "GroundSmooth_2 -0.90 -7.08"}));
}

}  // namespace
