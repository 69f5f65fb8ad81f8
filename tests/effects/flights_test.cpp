/*
 * Checks where the reward effects fly, how long they last and what they leave behind. A test
 * starts an effect through EffectManager, looks at the youngest view under it while it runs, and
 * lets frames pass until the returned Finish is ready. Bursts are judged by working out the end of
 * their particles from speed and life, trails by following an icon until it disappears. The
 * durations have a tolerance of 3.5 frames, as time moves on in frames. The last fixture repeats
 * this with bundles left out, where effects must still end and rewards still count.
 */
#include <glm/geometric.hpp>

#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine/drawing/stage.h"
#include "engine/widgets/animator.h"
#include "game/activities/activity_manager.h"
#include "game/content/res_manager.h"
#include "game/core/util.h"
#include "game/data/records/activity_type.h"
#include "game/hud/effects/fly_controllers.h"
#include "game/hud/effects/landing_places.h"
#include "tests/effects/effects_test.h"

namespace {

struct Flights : EffectsTest {
    // The newest view is the last child, so this has to be asked right after the effect has
    // started and before another one does.
    static Particles& lastBurst() { return *inTheAir().back()->find("particle")->get<Particles>(); }

    // Where the particles of the last burst end.
    static Vec2 landing() {
        const Particles& burst = lastBurst();
        // Particles fly down their own y axis, so the turn of the burst is the aim. They get as
        // far as speed times the mean life: with a speed of 500 and lives from 0.9 to 1.1 seconds
        // that is 500 / 100 * 1 = 5 units.
        return burst.object().toWorld({0, -burst.speed / 100 * (burst.lifeMin + burst.lifeMax) / 2, 0});
    }
};

TEST_F(Flights, EveryBurstEndsOnItsTargetOnEitherSide) {
    Object& target = Object::create("target", &UIManager::Instance().Layer(UILayer::Popup));
    // The places lie left, right and below, so a burst turned to the wrong side or too short for
    // its way misses by far more than the tolerance.
    for (ItemType type :
         {ItemType::Coin, ItemType::Spins, ItemType::Gem, ItemType::PetExp, ItemType::PetFoodComm})
        for (Vec2 place : {Vec2(-3, 4), Vec2(3, 4), Vec2(2, -5)}) {
            target.setWorldPosition({place, 0});
            effects().DoPlayFlyEffect(item(type, 1), &target, {0.5f, -1, 0});
            EXPECT_LT(glm::distance(landing(), place), 0.02f) << itemKind(type).name << " " << place.x;
        }
}

TEST_F(Flights, ACounterInTheWorldIsAimedAtWhereTheCameraShowsIt) {
    Object& counter = Object::create("counter");
    counter.setWorldPosition({1, -13, 0});
    Camera::main()->object().setWorldPosition({0, -15, -10});
    effects().DoPlayFlyEffect(item(ItemType::Spins, 1), &counter);
    // The counter is 2 above the camera, and effects fly in front of the camera's picture, not in
    // the world. So (1, -13) is to be met at (1, 2).
    EXPECT_LT(glm::distance(landing(), Vec2(1, 2)), 0.02f);

    counter.setWorldPosition({1, 0, 0});  // a screen further up
    effects().DoPlayFlyEffect(item(ItemType::Spins, 1), &counter);
    // Now it is 15 above the camera and out of sight. The aim is held at the upper edge, 5.68 from
    // the middle or half of 1136 points, and keeps its x.
    EXPECT_LT(glm::distance(landing(), Vec2(1, 5.68f)), 0.02f);
}

TEST_F(Flights, CoinsFindTheBarOverSlotAndIslandOnEveryScreen) {
    for (const Vec2 size : {Vec2(640, 1136), Vec2(640, 1400), Vec2(768, 1024)})
        for (const bool overIsland : {true, false}) {
            Screen::resize(int(size.x), int(size.y));
            overIsland ? game().SwitchToIsland() : game().SwitchToSlot();
            // Gives the change between slot and island time to end, as both the camera and the bar
            // may move until then.
            play(2);
            effects().DoPlayFlyEffect(item(ItemType::Coin, 1));

            // As they are drawn, whatever the camera does.
            std::map<const Object*, Place> drawn;
            // The stage needs a name here: the entries belong to it, and a temporary one could be
            // gone before the loop runs.
            for (const Stage stage = Stage::onScreen(); const auto& entry : stage.entries())
                drawn[entry.object] = entry.look.place(entry.graphic);
            const Particles& burst = lastBurst();
            // Works in the units of the drawn stage, so the speed isn't divided by 100 as in
            // landing().
            const Vec2 end = drawn.at(&burst.object())({0, -burst.speed * (burst.lifeMin + 0.02f)});
            EXPECT_LT(glm::distance(end, drawn.at(LandingPlaces::coins()).origin), 3) << size.y << overIsland;
        }
}

TEST_F(Flights, SpinsLandOnTheirCounterOrOnTheWayThere) {
    effects().DoPlayFlyEffect(item(ItemType::Spins, 1));
    EXPECT_NEAR(landing().y, EffectManager::placeOf(*Object::findShown("spinsIcon")).y, 0.2);

    game().SwitchToIsland();
    play(2);
    effects().DoPlayFlyEffect(item(ItemType::Spins, 1));
    // Over the island the spins go to the button that leads back to the slot, the way to their
    // counter.
    EXPECT_LT(glm::distance(landing(), Vec2(Object::findShown("buttonGoSlots")->worldPosition())), 0.02f);
}

struct OpenEvent : ActivityBase {
    // Stands in for an event from the server: open at any time, and with a number that the test
    // can look up.
    explicit OpenEvent(int type) { activityId = 900, activityType = type, activityName = "open_event"; }
    bool isOpen() const override { return true; }
};

TEST_F(Flights, TokensOfAnOpenEventFlyToItsEntranceOrItsScreen) {
    const auto endOfTrail = [](ItemType token) {
        effects().showTokenEffect(item(token, 1), "test");
        // The Ref turns empty when the icon is destroyed, and that ends the loop below.
        const Ref<Object> icon = inTheAir().back();
        Vec2 last(0);
        // The place is noted before each step, so the last one kept is from just before the end.
        // Steps of 2 ms keep it close to the goal.
        for (; icon; App::step(0.002)) last = icon->worldPosition();
        return last;
    };
    // No event is open yet, so the trail leaves over the upper right corner: 3.2 is half the width
    // of 640 points, and 6.68 is one unit above the edge at 5.68.
    EXPECT_LT(glm::distance(endOfTrail(ItemType::TrailWheelToken), Vec2(3.2f, 6.68f)), 0.3f);

    ActivityManager::Instance().getActivityMap()[900] = std::make_shared<OpenEvent>(ActivityType::WEST_RUSH);
    const Vec2 entrance = *LandingPlaces::entrance(900);
    // With the event open the trail ends half a unit below the middle of its entrance.
    EXPECT_LT(glm::distance(endOfTrail(ItemType::TrailWheelToken), entrance - Vec2(0, 0.5f)), 0.3f);

    effects().tokenCustomNode = Object::create("holder", &UIManager::Instance().Layer(UILayer::Popup));
    effects().tokenCustomNode->setWorldPosition({-1, 2, 0});
    // A holder set by a screen goes before the entrance, although the event is still open.
    EXPECT_LT(glm::distance(endOfTrail(ItemType::TrailWheelToken), Vec2(-1, 2)), 0.3f);
}

TEST_F(Flights, ATrailSendsItsFollowersAheadAndLeavesNothing) {
    const struct {
        int64_t count;
        std::size_t icons;
        // Up to twelve icons fly however many tokens there are, and zero or less still shows one.
        // The time doesn't simply grow with the number: three take longer than five.
        double seconds;
    } cases[] = {{3, 3, 0.98}, {5, 5, 0.84}, {30, 12, 1.085}, {0, 1, 0.665}, {-4, 1, 0.665}};
    for (const auto& [count, icons, seconds] : cases) {
        const Finish landed = effects().showTokenEffect(item(ItemType::Token, count), "test");
        play(0.2);
        EXPECT_EQ(inTheAir().size(), icons) << count;
        // The 0.2 seconds before the count of the icons belong to the flight and are added again.
        EXPECT_NEAR(0.2 + secondsTo(landed), seconds, fewFrames) << count;
        EXPECT_THAT(inTheAir(), IsEmpty());
    }
}

TEST_F(Flights, EightStarsFlyAsFive) {
    Object& counter = Object::create("counter");
    const Finish landed = effects().PlayFlyStarEffect(item(ItemType::Star, 8), &counter);
    EXPECT_EQ(inTheAir().size(), 5u);
    EXPECT_NEAR(secondsTo(landed), 1.25, fewFrames);
    EXPECT_THAT(inTheAir(), IsEmpty());
    // Without stars the Finish is ready from the start, so not a single frame passes and the time
    // is exactly 0.
    EXPECT_EQ(secondsTo(effects().PlayFlyStarEffect(item(ItemType::Star, 0), &counter)), 0);
}

TEST_F(Flights, AnEggLocksTouchesWhileItFlies) {
    const Finish gone = effects().showEggGetAnim(item(ItemType::EasterEgg, 1, 2));
    EXPECT_TRUE(UIManager::Instance().interactMask->IsHeld());
    EXPECT_NEAR(secondsTo(gone), 1.1, fewFrames);
    EXPECT_FALSE(UIManager::Instance().interactMask->IsHeld());
    EXPECT_THAT(inTheAir(), IsEmpty());
}

TEST_F(Flights, ShowersThatHaveEndedAreUsedAgain) {
    for (int i = 0; i < 3; i++) effects().showSlotWinCoin(2);
    play(3);
    effects().showSlotWinCoin(2);
    effects().showSlotWinCoin(4);
    // Three showers ran at once and have ended, but their views remain. The two new ones take them
    // over, so the number stays at three.
    ASSERT_EQ(inTheAir().size(), 3u);
    EXPECT_TRUE(inTheAir()[0]->find("zhongjinbi")->isShown());
    // A view that is used again must take the look of its new level: the first was asked for 2,
    // the second for 4, and what the earlier shower switched on has to be off.
    EXPECT_FALSE(inTheAir()[1]->find("zhongjinbi")->isShown());
}

TEST_F(Flights, TheFirstAndTheBestCannonHaveTheirOwnLooks) {
    for (const std::string level : {"1", "13"}) {
        player().SetAttackWeapon(std::stoi(level));
        const Finish announced = effects().showAttackAnim();
        play(1);
        EXPECT_TRUE(Object::findShown("slot_result_attack_" + level));
        // Called for the waiting alone, so that this announcement is over before the next weapon
        // is set.
        secondsTo(announced);
        EXPECT_TRUE(ResManager::Instance().loadShareAnimPrefab("attack_pao", "attack_pao_" + level));
        EXPECT_TRUE(ResManager::Instance().loadShareAnimPrefab("attack_paodan", "Attack_paodan_" + level));
    }
}

TEST_F(Flights, AWeaponWithoutItsOwnAnimationShowsTheFirst) {
    player().SetAttackWeapon(77);
    const Finish announced = effects().showAttackAnim();
    play(1);
    EXPECT_TRUE(Object::findShown("slot_result_attack_1"));
    // One second has passed in play(), so the whole lasts 2.15 as with any other weapon; the
    // missing animation must not cut it short.
    EXPECT_NEAR(1 + secondsTo(announced), 2.15, fewFrames);
    EXPECT_THAT(inTheAir(), IsEmpty());
}

// The app's package has lost the bundles of the effects.
struct FlightsWithoutTemplates : EffectsTest {
    void SetUp() override {
        // A copy, as the app is stopped next and then started again with the changed options.
        auto options = App::options();
        App::stop();
        const Files::Path package = Files::Path(options.data) / "package";
        for (const Files::Path& file : Files::list(options.assets)) {
            // Everything else is linked, so the game starts as usual and lacks just these
            // templates.
            if (file.parent_path() == "ShareAnimation" || file == "UI/common.ab") continue;
            std::filesystem::create_directories((package / file).parent_path());
            // The target has to be absolute, since a relative link would be read from the folder
            // of the link and not from the working directory.
            std::filesystem::create_symlink(std::filesystem::absolute(options.assets / file), package / file);
        }
        options.assets = package;
        App::start(options);
        // Comes after the restart, so that the player is set up in the new app.
        EffectsTest::SetUp();
    }
};

TEST_F(FlightsWithoutTemplates, StillEndAndCredit) {
    using enum ItemType;
    const int64_t coins = player().Coins();
    const int stars = player().Stars();
    const Items items{item(Coin, 5), item(Star, 2), item(EasterEgg, 1, 1), item(Token, 3)};
    // With nothing to show the rewards end at once, and no lock on touches may stay behind, or the
    // game would wait for an animation that never runs.
    EXPECT_EQ(secondsTo(effects().showRewardAnim(items, "test")), 0);
    EXPECT_FALSE(UIManager::Instance().interactMask->IsHeld());
    EXPECT_EQ(player().Stars(), stars + 2);
    // The credit must not hang on the flight: what was given is counted although nothing flew.
    EXPECT_EQ(player().Coins(), coins + 5);
    effects().showSlotWinCoin(3);
    effects().showCoinBoomEffect("unknown", Vec3(0));
    // The announcement keeps its length without its template, as the game's turn waits for it.
    EXPECT_NEAR(secondsTo(effects().showAttackAnim()), 2.15, fewFrames);

    const auto path = Util::getAverageBezierPath(Vec3(0), Vec3(1), true);
    const auto bare = Template::parse("bare", "<Node/>");
    // An empty node has none of the parts that the flight would animate. Three tokens still take
    // their 0.98 seconds, as with the real template.
    EXPECT_NEAR(secondsTo(effects()._tokenFlyAnim(3, *bare, Vec3(0), path)), 0.98, fewFrames);
    EXPECT_EQ(secondsTo(bare->instantiate(&effects().object()).add<EffectFlyCoinController>().Show()), 0);
    EXPECT_THAT(inTheAir(), IsEmpty());
}

TEST_F(Flights, AScreensOwnCountersSlideInCountAndLeave) {
    UIBase& screen = targetScreen(true);
    const Object& panel = *screen.object().findBelow("EffectCoinSpinGemNode");
    const int spins = player().Spins();
    effects().showRewardAnim({item(ItemType::Spins, 1000)}, "test");
    // Taken at the start, while the counters are still on their way in, and compared below with
    // the icon at rest: the burst aims at where the counter will be.
    const Vec2 aimedAt = landing();
    play(1);
    effects().showRewardAnim({item(ItemType::Spins, 500)}, "test");
    play(3.7);
    // The second reward came one second after the first and starts the stay anew: the panel is
    // still there 3.7 seconds later and gone after 3.9.
    EXPECT_TRUE(panel.isShown());
    const Text& label = *panel.allInChildren<Text>().at(1);
    // Both rewards are in the number, 1000 + 500, on top of what the player had.
    EXPECT_EQ(label.text.get(), Util::toThreeParts(spins + 1500));
    EXPECT_NEAR(aimedAt.x, label.object().parent()->find("icon")->worldPosition().x, 0.05);
    play(0.2);
    EXPECT_FALSE(panel.isShown());

    screen.removeCustomEffectNode();
    effects().DoPlayFlyEffect(item(ItemType::Spins, 1));
    // Once the screen has given its counters back, a new burst must not bring them in again.
    EXPECT_FALSE(panel.isShown());
    EXPECT_FALSE(effects().spinCustomNode);
}

TEST_F(Flights, CountersWithoutCoinsLeaveThemToTheTopBar) {
    const Object& screen = targetScreen(false).object();
    effects().DoPlayFlyEffect(item(ItemType::Coin, 1));
    // Nothing is registered for coins, so their burst leaves the panel alone; pet items have a
    // panel of their own, which does come in.
    EXPECT_FALSE(effects().coinCustomeNode);
    EXPECT_FALSE(screen.findBelow("EffectCoinSpinGemNode")->isShown());
    effects().DoPlayFlyEffect(item(ItemType::PetExp, 1));
    EXPECT_TRUE(screen.findBelow("EffectPetItemNode")->isShown());
}

}  // namespace
