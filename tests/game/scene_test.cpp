/*
 * Moves the game between its scenes and checks what shows, which events are heard and where the
 * camera ends. Most tests begin at the slot, ask for a switch through the game or the
 * SceneManager, let time pass and read the screen. SwitchTest puts a scene of its own into the
 * factory, so that the steps of a switch can be told apart. The touch lock is checked again and
 * again, because a switch that was finished, refused or given up must not leave the player unable
 * to tap.
 */
#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine/platform/input.h"
#include "game/activities/activity_manager.h"
#include "game/app/camera/main_camera_controller.h"
#include "game/app/scenes/player_scene.h"
#include "game/app/scenes/scene_manager.h"
#include "game/content/download/download_helper.h"
#include "game/core/event_params.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"
#include "game/data/records/island_message.h"
#include "game/data/records/target_info.h"
#include "game/hud/effects/effect_manager.h"
#include "game/slot/slot_manager.h"
#include "tests/game/game_test.h"

namespace {

class SceneTest : public PlayingTest {
protected:
    using PlayingTest::PlayingTest;

    static SceneManager& scenes() { return SceneManager::Instance(); }
    static std::string showing() { return std::string(scenes().getShowSceneName()); }
    static float cameraHeight() { return Camera::main()->object().worldPosition().y; }
    static bool topBarShows() { return Object::findShown("currencyController"); }

    // The id stays 3 whatever the name; the name picks the island's files, such as
    // norway_island.ab. One of the five buildings is 0, which matters where pictures are counted.
    static Shared<TargetInfo> target(std::string_view island) {
        return TargetInfo::Parse(
            Json{{"target", {{"_id", "bot3"}}},
                 {"island", {{"id", 3}, {"name", island}, {"buildings", {1, 13, 0, 5, 2}}}}});
    }
    [[nodiscard]] static bool arrivesIn(SceneType type) {
        const bool arrived = until([&] { return scenes().CurrSceneType() == type; });
        // The type changes before the switch is over. The extra second lets the curtain open and
        // the touch lock go, so callers can act at once.
        play(1);
        return arrived;
    }
    // Distances are in command coordinates, where y grows downwards: a negative byY is a swipe up.
    // The 1.7 seconds cover the camera's way or a change of scene.
    static std::string swipe(int byX, int byY, int fromX = 100, int fromY = 400) {
        command(fmt::format("drag {} {} {} {} 0.1", fromX, fromY, fromX + byX, fromY + byY));
        play(1.7);
        return showing();
    }
};

// A scene that tells what is asked of it, and is ready when the test says so.
struct ToldScene : SceneBase {
    // The list is held by reference and is the fixture's heard, so the scene's steps and the
    // game's events stand in one order. The scene must therefore not be called once the fixture is
    // gone.
    ToldScene(SceneType type, std::vector<std::string>& told) : SceneBase(type), told(told) {}
    void tell(std::string_view step) { told.push_back(fmt::format("{} {}", sceneTypeName(Type), step)); }
    void OnPrepareEnter(const SceneArgs&) override { tell("prepares"); }
    void OnEnter() override { tell("enters"); }
    void OnEnterOver(SceneType from) override { tell(fmt::format("came from {}", sceneTypeName(from))); }
    void OnLeave() override { tell("leaves"); }
    void Release() override { tell("is released"); }
    std::vector<std::string>& told;
};

class SwitchTest : public SceneTest {
protected:
    // In place of the type that has no class.
    std::shared_ptr<ToldScene> scene = std::make_shared<ToldScene>(SceneType::Loading, heard);
    // Registers the scene for as long as the fixture lives. The function captures the fixture, so
    // it has to be replaced before that ends.
    SceneFactory factory{SceneType::Loading, [this] { return scene; }};
    ~SwitchTest() override {
        // The manager goes first, while heard still exists for the scene to write its release
        // into. Then a factory without a capture takes the place of the one that points to this
        // fixture.
        SceneManager::Release();
        SceneFactory(SceneType::Loading, [] { return nullptr; });
    }
};

TEST_F(SwitchTest, ScenesChangePlacesBehindTheCurtain) {
    listenTo({EventKeys::StartSwitchIsland, EventKeys::ExitPlayerScene});
    scenes().SwitchTo(SceneType::Loading);
    play(3);
    // Until the new scene reports that it is ready, the old one stays in use and taps still work,
    // however long that takes.
    EXPECT_EQ(state()["touchLock"], false);
    scene->OnEnterReady();
    // The curtain needs about 0.7 seconds to close: after 0.68 the player's scene has not been
    // left, and after 0.73 it has been left and the new one entered. Moving these numbers means
    // measuring the animation again.
    play(0.68);
    EXPECT_THAT(std::exchange(heard, {}), ElementsAre("Loading prepares", "StartSwitchIsland"));

    // A second request during the switch is refused with a log line. It adds no new "prepares" to
    // the list, and the first switch goes on.
    scenes().SwitchTo(SceneType::Loading);
    EXPECT_THAT(
        log,
        Contains(HasSubstr("SwitchSceneError: _prevScene : None, _currScene : Player, nextScene : Loading")));
    play(0.05);
    EXPECT_THAT(std::exchange(heard, {}), ElementsAre("ExitPlayerScene", "Loading enters"));
    // The curtain opens for roughly 0.9 seconds. OnEnterOver and the release of the touch lock
    // come together at its end, not when the new scene is entered.
    play(0.85);
    EXPECT_THAT(heard, IsEmpty());
    EXPECT_EQ(state()["touchLock"], true);
    play(0.07);
    EXPECT_THAT(heard, ElementsAre("Loading came from Player"));
    EXPECT_EQ(state()["touchLock"], false);
}

TEST_F(SwitchTest, ALateReportOfAReplacedSceneMovesNothing) {
    scenes().SwitchTo(SceneType::Loading);
    // The visit stays unfinished, so the only thing that could move the player now is the late
    // report of the replaced scene.
    files.misbehave(ContentServer::Fault::Silence, "", 9);
    game().SwitchToVisit(target("japan"));
    // The scene was released when the visit took its place. Its report must neither close the
    // curtain nor enter it, so no "enters" is in the list.
    scene->OnEnterReady();
    play(3);
    EXPECT_THAT(heard, ElementsAre("Loading prepares", "Loading is released"));
    EXPECT_EQ(showing(), "slot");
}

TEST_F(SceneTest, WhatIsNoSceneIsRefused) {
    scenes().SwitchTo(SceneType::None);
    // SwitchTest's scene is not registered here, so there is nothing to create for this type.
    scenes().SwitchTo(SceneType::Loading);
    // There is no earlier scene to go back to, so this has to leave the player where he is.
    scenes().SwitchBack();
    EXPECT_THAT(log, Contains(HasSubstr("SwitchSceneError_none")));
    EXPECT_THAT(log, Contains(HasSubstr("SceneCreateError: sceneType : Loading")));
    EXPECT_EQ(state()["touchLock"], false);
}

TEST_F(SceneTest, SwipesLeadBetweenSlotAndIsland) {
    // 79 is too short here and 81 is enough below, which puts the limit between them.
    EXPECT_EQ(swipe(0, -79), "slot") << "too short";
    EXPECT_EQ(swipe(200, -200), "slot") << "as much to the side as up";
    // Even a button that takes no clicks keeps the swipe that begins on it.
    game().slotManager->spinBtn->setClickEnabled(false);
    EXPECT_EQ(swipe(0, -300, 320, 1000), "slot") << "from the spin button";
    EXPECT_EQ(swipe(0, -300, 564, 1058), "slot") << "from a button of the top bar";
    // With this count the wheel is closed and a swipe down leads nowhere. The old count is put
    // back for the last part, which needs the wheel open.
    const int spinCount = std::exchange(profile().spinCount, 17);
    EXPECT_EQ(swipe(0, 200), "slot") << "the daily wheel is not open";
    profile().spinCount = spinCount;

    listenTo({EventKeys::OnEnterPlayerIsland, EventKeys::OnExitPlayerIsland, EventKeys::OnEnterSlot});
    EXPECT_EQ(swipe(0, -81), "island");
    EXPECT_EQ(cameraHeight(), -15);
    // Already on the island, a further swipe up changes nothing and fires nothing, as the list of
    // events below confirms.
    EXPECT_EQ(swipe(0, -200), "island");
    EXPECT_EQ(swipe(0, 200), "slot");
    EXPECT_EQ(cameraHeight(), 0);
    EXPECT_THAT(heard, ElementsAre("OnEnterPlayerIsland", "OnExitPlayerIsland", "OnEnterSlot"));

    EXPECT_EQ(swipe(0, 200), "daily_wheel");
    EXPECT_TRUE(topBarShows());
    EXPECT_EQ(swipe(0, -200), "slot");
}

TEST_F(SceneTest, AFlickBeginsWhereTheFingerWentDown) {
    const Vec2 button = Camera::main()->toScreen(Object::findShown("spinBtn")->worldPosition());
    Input::injectPointer({button.x, 5}, true);
    // Both positions arrive before the game sees a frame. If only the last one counted, the swipe
    // would seem to begin on the spin button and be refused. Here y grows upwards, unlike in
    // swipe, so 5 is near the lower edge.
    Input::injectPointer(button, true);  // in the same frame
    play(0.1);
    Input::injectPointer(button, false);
    play(1.7);
    EXPECT_EQ(showing(), "island");
}

// The 1 passed to the fixture gives a player who starts on the island and has no spin button yet.
struct NewcomerTest : SceneTest {
    NewcomerTest() : SceneTest(1) {}
};

TEST_F(NewcomerTest, BeginsOnTheIslandWhereSwipesDoNothingAndComesBackToIt) {
    EXPECT_EQ(showing(), "island");
    EXPECT_EQ(swipe(0, 200), "island");
    game().SwitchToPet();
    ASSERT_TRUE(arrivesIn(SceneType::Pet));
    // Going back leads to the player's scene as he left it: the island with the camera at -15, not
    // the slot.
    scenes().SwitchBack();
    ASSERT_TRUE(arrivesIn(SceneType::Player));
    EXPECT_EQ(showing(), "island");
    EXPECT_EQ(cameraHeight(), -15);
    EXPECT_FALSE(Object::findShown("spinBtn"));
}

TEST_F(SceneTest, OtherPlayersIslandsAreEnteredAndLeftWithoutTrace) {
    EffectManager::Instance();  // which stays from its first use on
    const std::size_t roots = Object::roots().size();
    listenTo({EventKeys::OnReturnToSlot, EventKeys::ReturnToPlayerScene});
    // SwitchToRaid takes no argument and finds its island here, so this has to be set before the
    // loop.
    game().RaidTarget = target("norway");
    const std::pair<SceneType, std::function<void()>> ways[] = {
        {SceneType::Attack, [] { game().SwitchToAttack(target("norway")); }},
        {SceneType::Raid, [] { game().SwitchToRaid(); }},
        {SceneType::Visit, [] { game().SwitchToVisit(target("egypt")); }},
    };
    for (const auto& [type, go] : ways) {
        go();
        ASSERT_TRUE(arrivesIn(type));
        EXPECT_FALSE(topBarShows());
        Object& island = *Object::findShown(fmt::format("{}IslandManager", sceneTypeName(type)));
        // Of the five buildings in target one is 0, so four pictures without a name are expected.
        EXPECT_EQ(std::ranges::count_if(island.allInChildren<SpriteView>(false),
                                        [](auto* view) { return view->sprite.get()->name.empty(); }),
                  4);
        // The slot can't be reached straight from another player's island. The request has to end
        // without holding the touch lock, or SwitchBack would find the screen blocked.
        game().SwitchToSlot();
        EXPECT_EQ(state()["touchLock"], false) << "that is no way out";

        scenes().SwitchBack();
        ASSERT_TRUE(arrivesIn(SceneType::Player));
        EXPECT_TRUE(topBarShows());
        // Compared after each way, so that an object left at the root is blamed on the scene that
        // left it.
        EXPECT_EQ(Object::roots().size(), roots);
    }
    // Coming back from an attack or a raid fires OnReturnToSlot first; coming back from a visit
    // fires only the second event.
    EXPECT_THAT(heard, ElementsAre("OnReturnToSlot", "ReturnToPlayerScene", "OnReturnToSlot",
                                   "ReturnToPlayerScene", "ReturnToPlayerScene"));
    // The last visit was to egypt, which is the player's own island too. Letting go of the visited
    // one must not take away pictures that are still in use.
    EXPECT_TRUE(Object::findShown("PlayerIslandManager")->findBelow("ground")->get<Image>()->sprite.get())
        << "a visit to an island like the player's own leaves its pictures alone";
}

TEST_F(SceneTest, ATargetThatWasReplacedOrAskedForTwiceIsStillReached) {
    const auto same = target("norway");
    game().SwitchToAttack(same);
    game().SwitchToVisit(target("japan"));
    // The same object is passed again on purpose. The replaced request must not pass for one that
    // is still loading, and the repeat below must not start a second loader, so one loader is left
    // at the root.
    game().SwitchToAttack(same);
    game().SwitchToAttack(same);
    ASSERT_TRUE(arrivesIn(SceneType::Attack));
    EXPECT_EQ(state()["touchLock"], false);
    EXPECT_EQ(std::ranges::count(Object::roots(), "TargetIslandLoader", &Object::name), 1);
}

TEST_F(SceneTest, ASlowTargetShowsItsProgressAndOneThatCannotBeHadIsTold) {
    files.misbehave(ContentServer::Fault::Silence, "norway_island.ab");
    game().SwitchToAttack(target("norway"));
    EXPECT_EQ(state()["touchLock"], true);
    // The progress bar shows up only after a wait of about a second; the touch lock is taken at
    // once.
    play(1.1);
    EXPECT_TRUE(Object::findShown("progressBar"));

    const auto nobodys = target("egypt");
    nobodys->target = nullptr;
    // Three targets that cannot be reached: a name that leads out of the folder, an island without
    // its player, and no target at all. The first also replaces the attack that is still waiting
    // for norway.
    for (const auto& lost : {target("../up"), nobodys, Shared<TargetInfo>()}) {
        game().SwitchToAttack(lost);
        ASSERT_TRUE(seesNotice() && command("wait 0.5"));
        // Not every notice offers a "no", so the button that is there is tapped.
        ASSERT_TRUE(command(Object::findShown("btnNo") ? "tap btnNo" : "tap btnYes"));
        play(1);
        EXPECT_EQ(showing(), "slot");
        EXPECT_TRUE(UIManager::Instance().canTouchPanel());
    }
}

TEST_F(SceneTest, AVisitHidesThePopupThatLedThere) {
    const auto popup = NoticeController::Show("", "friends");
    game().SwitchToVisit(target("norway"), popup);
    ASSERT_TRUE(arrivesIn(SceneType::Visit));
    // The popup is only hidden during the visit: it shows again after the way back without being
    // opened anew.
    EXPECT_EQ(notice(), "");
    scenes().SwitchBack();
    ASSERT_TRUE(arrivesIn(SceneType::Player));
    EXPECT_EQ(notice(), "friends");
}

TEST_F(SceneTest, AnEventThatIsNotOpenSendsThePlayerBack) {
    const std::pair<SceneType, std::string> events[] = {{SceneType::Zezizo, "zezizo"},
                                                        {SceneType::SaveTheDog, "save_the_dog"},
                                                        {SceneType::WestRush, "west_rush"},
                                                        {SceneType::Voyage, "voyage"}};
    for (const auto& [type, name] : events) {
        scenes().SwitchTo(type);
        // A change takes about 1.6 seconds once its scene is ready, so this leaves room for going
        // there and coming back.
        play(3.5);
        EXPECT_THAT(
            log, Contains(HasSubstr("ActivityError_" + name + ": can not enter scene : activity is null")));
        EXPECT_EQ(showing(), "slot");
        EXPECT_EQ(state()["touchLock"], false);
    }
}

TEST_F(SceneTest, TheNextIslandTakesThePlaceOfTheLastAndAfterAllComesNoMore) {
    const auto moveOn = [] {
        // The coroutine goes on after this line, when the lambda that started it is gone. That
        // works because the lambda captures nothing. The event is fired only if loading succeeded.
        run(game(), []() -> Flow<> {
            if (co_await game().LoadIslandAndSlot(false)) fire(EventKeys::OnShowNextIsland);
        }());
    };
    // LoadIslandAndSlot is not told the island, so the profile has to name it before the move.
    profile().island->id = 3, profile().island->name = "norway";
    moveOn();
    ASSERT_TRUE(sees("norway_island") && sees("norway_slot"));
    play(2);
    EXPECT_FALSE(Object::findShown("egypt_island") || Object::findShown("egypt_slot"));
    EXPECT_EQ(state()["touchLock"], false);

    // Past the last island the placeholder is shown, and it too has to clear away the island
    // before it.
    KProfileManager::Instance().SetReachedMaxIsland(1);
    moveOn();
    EXPECT_TRUE(sees("coming_soon_island"));
    EXPECT_FALSE(Object::findShown("norway_island"));
}

TEST_F(SceneTest, AMoveDuringAShakeCounts) {
    const auto report = [](IslandMessage::MessageType type) {
        ReceivedRealTimeIslandMessageParam param;
        param.Msg = std::make_shared<IslandMessage>();
        param.Msg->type = type;
        EventManager::Instance().TriggerEvent(EventKeys::OnReceivedRealTimeIslandMessage, param);
        play(0.1);
        // Drops the depth and returns how far the camera stands from its place at the slot, a
        // tenth of a second after the message.
        return Vec2(Camera::main()->object().worldPosition());
    };
    EXPECT_EQ(report(IslandMessage::MessageType::FriendJoined), Vec2(0));
    EXPECT_NE(report(IslandMessage::MessageType::Raid), Vec2(0));
    // Comes while the raid still shakes the camera. If the shake put back the place it started
    // from, the camera would end at 0 and not at -15.
    PlayerScene::Current()->ShowIsland(false);
    play(0.5);
    EXPECT_EQ(Vec2(Camera::main()->object().worldPosition()), Vec2(0, -15));
}

TEST_F(SceneTest, TheCameraFinishesOneMoveBeforeItTakesAnother) {
    auto& camera = *Camera::main()->object().get<MainCameraController>();
    camera.MoveToIsland([&] { heard.push_back("island"); }, true);
    // Asks for the opposite move while the first is running. It is dropped together with its
    // callback, so only "island" is heard.
    camera.MoveToSlot([&] { heard.push_back("slot"); }, false);
    play(0.25);
    // The way of 15 takes half a second. At an even pace 0.6 is what the camera covers in a
    // fiftieth of a second, which allows for the frame in which it is read.
    EXPECT_NEAR(cameraHeight(), -7.5, 0.6);
    play(0.3);
    EXPECT_EQ(cameraHeight(), -15);
    EXPECT_THAT(heard, ElementsAre("island"));
}

TEST_F(SceneTest, TheCameraShowsTheWholeDesignOnEveryScreen) {
    // Half the width is kept at 3.2 as long as the height allows: 3.2 * 1920 / 1080 = 5.689. The
    // half height stays between 5.68 and 6.929. At 1080 by 2520 it would be 7.467, so the picture
    // covers 6.929 / 7.467 of the screen and leaves about 91 pixels below and as many above.
    const struct {
        int width, height;
        float halfHeight, band;
    } screens[] = {
        {1080, 1920, 5.689f, 0}, {1125, 2436, 6.929f, 0}, {1080, 2520, 6.929f, 91}, {1536, 2048, 5.68f, 0}};
    for (const auto& screen : screens) {
        Screen::resize(screen.width, screen.height);
        play(0.1);
        EXPECT_NEAR(Camera::main()->halfHeight, screen.halfHeight, 0.001) << screen.height;
        // view holds parts of the screen, so its lower edge is turned into pixels before it is
        // compared.
        EXPECT_NEAR(Camera::main()->view->min.y * screen.height, screen.band, 0.5) << screen.height;
    }
}

}  // namespace
