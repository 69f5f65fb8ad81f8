/*
 * Drives the bar that lies over slot and island: coins, shields, protection, island progress and
 * the columns of event icons. The tests change the profile or the player, fire an event or call a
 * refresh, let the animation run and then read labels and positions. IconColumnTest fills the
 * activity map with events of its own, so that the order and size of the columns depend on nothing
 * else. Profile and bar are reached through global access, so each helper works on the running
 * game.
 */
#include "engine/drawing/screen.h"
#include "game/activities/activity_manager.h"
#include "game/activities/entrances/activity_entrance_base.h"
#include "game/core/server_clock.h"
#include "game/data/local_storage.h"
#include "game/data/table_manager.h"
#include "game/hud/level_up_box_controller.h"
#include "game/hud/top_ui_controller.h"
#include "game/hud/widgets/avatar_name_controller.h"
#include "game/ui/guide/guide_util.h"
#include "tests/watching_test.h"

class TopBarTest : public WatchingTest {
protected:
    static TopUIController& bar() { return *TopUIController::Current(); }
    // Returns the places of the lit shields only, so its size is also the number of shields shown.
    static std::vector<float> shieldsAt() {
        std::vector<float> places;
        for (const Object* icon : bar().shieldBack->object().children())
            if (icon->isActive()) places.push_back(icon->position().x);
        return places;
    }
    static void holdShields(int shields, int capacity) {
        profile().shields = shields;
        player().SHIELD_CAPACITY = capacity;
        // The two values above are written straight into the data, so the bar has to be told to
        // look again.
        bar().refreshShield();
    }
    [[nodiscard]] static bool goesToIsland() {
        // The other button appears before the move is over; the last second lets the bar settle
        // before anything is tapped or measured.
        return command("tap buttonGoIsland") && shows("buttonGoSlots") && command("wait 1");
    }
};

TEST_F(TopBarTest, CoinsCountUpAndDownAndEndOnTheProfile) {
    player().SetCoins(0);
    // The amount does not fit into 32 bits, so it also checks that it is counted and written out
    // in full.
    player().AddCoins(12'345'678'900, "test");
    play(0.5);
    // Halfway through the count of about a second, the label must show neither the old nor the new
    // amount.
    EXPECT_THAT(texts(bar().currencyController->object()),
                ElementsAre(testing::AllOf(Not("0"), Not("12,345,678,900"))));
    play(0.6);
    EXPECT_THAT(texts(bar().currencyController->object()), ElementsAre("12,345,678,900"));
    holdShields(4, 5);
    picture("bar_slot");
    player().CostCoins(12'345'678'000, "test");
    play(1.1);
    EXPECT_THAT(texts(bar().currencyController->object()), ElementsAre("900"));
}

TEST_F(TopBarTest, ShieldsStandCentredOnTheirPlate) {
    // The capacity sets the places and the shields held only light them: with four places from -30
    // in steps of 20, two shields light -30 and -10. A capacity of 7 shows five at most, and a
    // single place stands at -30.
    const std::tuple<int, int, std::vector<float>> rows[] = {
        {2, 4, {-30, -10}}, {3, 3, {-30, 0, 30}}, {7, 7, {-40, -20, 0, 20, 40}}, {1, 1, {-30}}};
    for (const auto& [shields, capacity, places] : rows) {
        holdShields(shields, capacity);
        EXPECT_EQ(shieldsAt(), places) << capacity;
    }
}

TEST_F(TopBarTest, WonShieldsLightTheirPlacesAndTheLastOneBreaks) {
    listenTo({EventKeys::SlotItemAnimEnd});
    holdShields(1, 3);
    const int spins = player().Spins();
    // One shield is held and three are won with room for three, so two fill places and the last
    // one breaks.
    player().AddShields(3, true);
    play(0.8);
    picture("bar_shield");
    // The count on the bar follows the flight, not the data: a place lights up only when its
    // shield lands.
    EXPECT_EQ(shieldsAt().size(), 1u);
    ASSERT_TRUE(comes([] { return shieldsAt().size() == 3; }));
    EXPECT_THAT(heard, IsEmpty());
    ASSERT_TRUE(shows("Shield_Sui"));
    play(2);
    // The end is told once for the whole gain, not once per shield.
    EXPECT_EQ(heard.size(), 1u);
    EXPECT_FALSE(Object::findShown("ShieldFlight"));
    EXPECT_EQ(player().Spins(), spins) << "the spin's reply has the spare one";

    // Without the second argument a gain on a full plate is turned into spins right away. In the
    // first part that was left out, as the same spins would otherwise be given twice.
    player().AddShields(2);
    EXPECT_EQ(player().Spins(), spins + 2);
}

TEST_F(TopBarTest, AGainDuringAFlightIsCaughtUpAndAGainOfNothingEnds) {
    listenTo({EventKeys::SlotItemAnimEnd});
    holdShields(0, 3);
    // Nothing flies here, but the end still has to be told, or whoever waits for the event would
    // wait for good.
    player().AddShields(0, true);
    play(0.2);
    EXPECT_EQ(heard.size(), 1u);

    player().AddShields(1, true);
    play(0.5);
    // The second gain arrives while the first is in the air. Both places must be lit in the end,
    // so the bar has to catch up with the data.
    player().AddShields(1, true);
    play(3);
    EXPECT_EQ(shieldsAt().size(), 2u);
}

TEST_F(TopBarTest, AProtectionCountsDownAndEnds) {
    const auto protect = [](const std::string& until) {
        LocalStorage::SetString("attackProtectionTime", until);
        // The bar reads the stored time again on this event; storing it alone would change nothing
        // on the screen.
        fire(EventKeys::BuildRandomBuilding);
    };
    holdShields(3, 3);
    // 90,061,900 ms are 25 hours, one minute and 1.9 seconds. The hours go on past 24, and the
    // last digit is left open because the clock keeps running.
    protect(std::to_string(ServerClock::now() + 90'061'900));
    EXPECT_THAT(text("attackProtectLabel"), testing::StartsWith("25:01:0"));
    ASSERT_TRUE(command("tap attackProtectNode") && command("wait 0.5"));
    picture("bar_protection");

    ServerClock::set(ServerClock::now() + 90'062'000);
    // The countdown needs its next second to notice that the time is over; then it hides the label
    // and stores 0.
    play(1.1);
    EXPECT_FALSE(Object::findShown("attackProtectNode"));
    EXPECT_EQ(LocalStorage::GetString("attackProtectionTime"), "0");
    // Starts like a time far ahead but is no number, so it must count as no protection.
    protect("99999999999999x");
    EXPECT_FALSE(Object::findShown("attackProtectNode"));
}

TEST_F(TopBarTest, TheIslandHasItsOwnEntrancesAndItsProgress) {
    // The plain sum would be 30, while 8 is expected below: the entries above 10 don't count at
    // face value.
    profile().island->buildings = {5, 13, 0, 1, 11};
    EXPECT_TRUE(Object::findShown("cardEntry") && !Object::findShown("islandShopEntry"));
    ASSERT_TRUE(goesToIsland());
    picture("bar_island");
    EXPECT_TRUE(!Object::findShown("cardEntry") && Object::findShown("islandShopEntry"));
    EXPECT_THAT(texts(bar().islandProgressController->object()), ElementsAre("Island 3", "8/25"));

    // An island the tables don't know has to give 0/0 instead of failing or keeping the old
    // numbers.
    profile().island->id = 9999;
    fire(EventKeys::OnBuildBuilding);
    EXPECT_THAT(texts(bar().islandProgressController->object()), Contains("0/0"));
}

TEST_F(TopBarTest, TheSwipeHintHoldsTheButtonsUntilThePlayerIsOnTheIsland) {
    bool confirmed = false;
    bar().GuideSwipeUp([&] { confirmed = true; });
    ASSERT_TRUE(command("wait 1") && command("tap okButton") && command("wait 0.7") && confirmed);
    picture("bar_swipe");
    // Neither tap may leave the slot while the hint is up. The confirmation only closed its first
    // part.
    ASSERT_TRUE(command("tap buttonGoIsland") && command("tap currencyController") && command("wait 2"));
    EXPECT_EQ(state()["showing"], "slot");
    // Arriving on the island is what ends the hint, even when the way there was not a swipe.
    game().SwitchToIsland();
    play(2);
    EXPECT_FALSE(bar().GuidingSwipeToIsland() || Object::findShown("guideSwipeUp"));
}

TEST_F(TopBarTest, TheIdleHandComesOnTheFirstIslandsOnly) {
    const auto handShows = [] {
        // The hand may not have been made yet, so find is asked before the result is used.
        return bar().islandShopEntry->object().find("hand") &&
               bar().islandShopEntry->object().find("hand")->isShown();
    };
    profile().island->buildingCount = 1;
    // Money is there in both parts of the test, so only the island decides whether the hand comes.
    player().AddCoins(100'000'000, "test");
    ASSERT_TRUE(goesToIsland() && command("wait 3"));
    EXPECT_FALSE(handShows());
    // A copy of island 3 becomes island 2, which leaves the table's own row as it was. The profile
    // is given the same number, so both parts differ in nothing but the id.
    const auto second = std::make_shared<TableIsland>(*TableManager::GetIslandById(3));
    second->id = profile().island->id = 2;
    TableManager::AddTableIsland(second);
    EXPECT_THAT(secondsUntil(handShows), testing::AllOf(testing::Ge(1), testing::Le(2.1)));
    fire(EventKeys::OpenIslandShop);
    EXPECT_FALSE(handShows());
}

TEST_F(TopBarTest, TheChestOfAnIslandAlwaysCallsBack) {
    // No reward and an empty one both end after half a second. Three items take 3.55 seconds and
    // seven take half a second more.
    for (const auto& [items, seconds] : {std::pair{-1, 0.5}, {0, 0.5}, {3, 3.55}, {7, 4.05}}) {
        const auto reward = items < 0 ? nullptr : std::make_shared<Reward>();
        for (int i = 0; i < items; ++i)
            reward->items.push_back(std::make_shared<Item>(i % 2 ? ItemType::Spins : ItemType::Coin, 50));
        int calls = 0;
        const auto box = LevelUpBoxController::createLevelUpBoxController();
        box->setIslandId(3);
        box->setNewIslandReward(reward, [&] { ++calls; });
        // Only the run with three items stops for a picture. Its two seconds are added back below,
        // so the measured time still starts when the box opens.
        const double shown = items == 3 ? 2 : 0;
        play(shown);
        if (shown > 0) picture("bar_chest");
        EXPECT_NEAR(shown + secondsUntil([&] { return calls > 0; }), seconds, fewFrames) << items;
        // By the time of the callback the box has removed itself, so the caller has nothing to
        // clean up.
        EXPECT_FALSE(box);
    }
}

TEST_F(TopBarTest, AnAvatarCutsTheNameForItselfAndFindsARobotsPicture) {
    auto& widget = *Resources::load<Template>("common/AvatarName")
                        ->instantiate(&bar().object())
                        .get<AvatarNameController>();
    const auto other = std::make_shared<KPlayer>();
    other->name = "Äöü-Käpt'n Blåbär";
    other->_id = "robot_3_10";
    widget.Init(other);
    // The cut is after 12 characters, not bytes: the four umlauts before it take two bytes each in
    // UTF-8, so counting bytes would end sooner and might split one.
    EXPECT_EQ(widget.nameText->text.get(), "Äöü-Käpt'n B");
    EXPECT_EQ(other->name, "Äöü-Käpt'n Blåbär");
    // The list of pictures is filled only below, so there is none to find for this robot yet.
    EXPECT_EQ(other->fbId, "");

    for (int i = 0; i < 120; ++i) TableManager::getFBIDCfg()->fbIds.push_back(std::to_string(i));
    for (const auto& [id, fbId] : {std::pair{"robot_3_10", "110"},
                                   {"robot_9_90", "119"},
                                   {"robot_0_1", "0"},
                                   {"robot_1_2_3", "own"}}) {
        other->_id = id;
        // Set again each round, so a value left from the round before cannot pass for a result.
        // The id with three numbers is not taken for a robot's and keeps this value.
        other->fbId = "own";
        widget.Init(other);
        EXPECT_EQ(other->fbId, fbId) << id;
    }
}

// Puts events of chosen types into the activity map and lets the bar build its columns from them.
// A type below firstPack goes to the column on the right, the others to the packs.
class IconColumnTest : public TopBarTest {
protected:
    static constexpr int firstPack = 70;
    struct Icon : ActivityEntranceBase {
        void refreshTime() override {}
        using ActivityEntranceBase::activityType;
    };
    struct OpenEvent : ActivityBase {
        bool isOpen() const override { return true; }
        bool inRight() const override { return activityType < firstPack; }
        Ref<ActivityEntranceBase> createEntrance(bool) override {
            Object& view = Object::create(fmt::format("icon{}", activityId));
            // With the pivot at the upper edge, position.y is where an icon begins: the first
            // stands at 0 and the next ones 110 lower each.
            view.setLayout({.pivot = {0.5f, 1}});
            view.add<Image>().setSprite("common_button_blue_round");
            Icon& icon = view.add<Icon>();
            icon.activityType = activityType;
            return icon;
        }
    };
    static void open(std::initializer_list<int> types) {
        for (int type : types) {
            const auto event = std::make_shared<OpenEvent>();
            event->onInit({{"activityId", 900 + type}, {"activityType", type}, {"endTime", -1}});
            // Id and icon name are 900 plus the type, so type 24 is icon924. Opening a type again
            // replaces its event.
            ActivityManager::Instance().getActivityMap()[900 + type] = event;
        }
        fire(EventKeys::CreateNewActivity);
    }
    static float heightOf(int type) {
        return bar().object().findBelow(fmt::format("icon{}", 900 + type))->position().y;
    }
};

TEST_F(IconColumnTest, IconsStackByPriorityAndTwoKindsOfSmallOnesFoldAway) {
    // The events of the running game are taken out first, as they would stand among these and
    // shift the heights.
    ActivityManager::Instance().getActivityMap() = {};
    open({24, 13, 6, 3, 20, 1, 22});
    EXPECT_FALSE(Object::findShown("activityStorage"));
    EXPECT_EQ(heightOf(3), 0);
    // Seven icons at 110 each put the last one at 6 * 110 = 660. The order comes from priority,
    // not from the type or the order of opening: 3 is on top although 1 is there too.
    EXPECT_EQ(heightOf(24), -660);

    Object::findShown("icon922")->setActive(false);
    // Type 13 stood alone until now. With 16 there are two small kinds, so both go into the
    // storage. With 22 hidden, 24 is the fifth at -440 and the storage comes after it at -550.
    open({16});
    picture("bar_column");
    EXPECT_FALSE(Object::findShown("icon913") || Object::findShown("icon916"));
    EXPECT_EQ(heightOf(24), -440);
    EXPECT_EQ(Object::findShown("activityStorage")->position().y, -550);

    const Vec3 place = bar().getActivityEntrancePos(903);
    bar().showEdgeNode(false, true);
    // The second argument makes the icons slide, so the shift of 2.2 is complete only after this
    // wait. The way back below passes false and is checked at once.
    play(0.4);
    EXPECT_NEAR(bar().getActivityEntrancePos(903).x - place.x, 2.2, 0.001);
    bar().showEdgeNode(true, false);
    EXPECT_NEAR(bar().getActivityEntrancePos(903).x, place.x, 0.001);
}

TEST_F(IconColumnTest, PacksCloseUpWhenOneGoesAndNeverReachTheEntrancesBelow) {
    ActivityManager::Instance().getActivityMap() = {};
    open({70, 71, 72});
    // The column is laid out again in a later frame, so each change needs a moment before heights
    // are read.
    play(fewFrames);
    EXPECT_EQ(heightOf(72), -220);

    Object::findShown("icon970")->setActive(false);
    play(fewFrames);
    EXPECT_EQ(heightOf(72), -110);
    // A destroyed icon has to close the gap just like a hidden one, without anyone telling the
    // column.
    Object::findShown("icon971")->destroy();
    play(fewFrames);
    EXPECT_EQ(heightOf(72), 0);

    open({73, 74, 75, 76, 77, 78, 79, 80});
    play(fewFrames);
    const Object &column = *Object::findShown("rechargeNode"), &last = *Object::findShown("icon980");
    // Nine packs at full size would reach too far down. The column shrinks until the lower edge of
    // the last one is exactly 6.5 below its top.
    EXPECT_NEAR(last.worldCorners()[0].y, column.toWorld(Vec3(0)).y - 6.5f, 0.01);
}

TEST_F(IconColumnTest, TheColumnsTakeTheRoomOfAnotherScreenAtOnce) {
    ActivityManager::Instance().getActivityMap() = {};
    open({1, 3, 6, 7, 20, 22, 24, 32, 33, 70, 71, 72, 73, 74, 75, 76, 77, 78, 79, 80});
    play(fewFrames);
    const auto scales = [] {
        return std::pair(Object::findShown("rechargeNode")->scale().x, bar().activityNode->scale().x);
    };
    const auto before = scales();
    Screen::resize(640, 1386);
    // No time passes after the resize, so the new scale has to be set within the call itself.
    EXPECT_GT(scales().first, before.first);
    EXPECT_GT(scales().second, before.second);
    Screen::resize(640, 1136);
    // Back in the old shape the scales must be equal to the first ones, so they come from the room
    // and not from the last scale.
    EXPECT_EQ(scales(), before);
}

TEST_F(IconColumnTest, ManyEventsLeaveTheReelsAndThePetFree) {
    ActivityManager::Instance().getActivityMap() = {};
    // Corner 0 is the lower left one and 2 the upper right one.
    const auto corner = [](std::string_view name, int which) {
        return Object::findShown(name)->worldCorners()[which];
    };
    const float reelsRight = corner("spinController", 2).x, petTop = -2;
    open({1, 3});
    EXPECT_GT(corner("icon901", 0).x, reelsRight + 0.15f);

    // Eleven types are open now, with 13 and 16 folded into the storage at the end of the column.
    // Its lower edge is therefore the lowest point to check against the pet.
    open({6, 7, 20, 22, 24, 32, 33, 13, 16});
    EXPECT_GT(corner("activityStorage", 0).y, petTop);
}
