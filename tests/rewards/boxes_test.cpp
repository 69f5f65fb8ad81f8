/*
 * Opens chests and gift boxes in the running client and checks how they lay out their contents,
 * when they call back and whether the profile ends equal to the server's. Time passes through
 * play() and tapAt(), so the seconds between taps decide which stage of an opening is met. Tests
 * that alter a reply do so before the init() that asks for it.
 */
#include "game/activities/activity_manager.h"
#include "game/activities/boosts/cards_boom_activity.h"
#include "game/cards/views/card_item_gain.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"
#include "game/data/records/reward_box.h"
#include "game/hud/effects/effect_manager.h"
#include "game/rewards/boxes/box_get_reward_controller.h"
#include "game/rewards/boxes/box_manager.h"
#include "game/rewards/boxes/gift_box_get_reward_controller.h"
#include "game/rewards/popups/reward_grid_popup.h"
#include "server/realm.h"
#include "tests/rewards/rewards_test.h"

namespace {

class BoxTest : public RewardsTest {
protected:
    // Up to the moment at which the chest stands open.
    static Object& openBox(const Items& contents, std::function<void()> callback = {}) {
        BoxGetRewardController::createAndpopup(item(ItemType::Box, 1, 1, contents), Vec3(0), callback);
        play(0.5);
        tapAt();
        play(0.85);
        // The reference belongs to the open popup and is of no use once that has closed.
        return ui().FindUI<BoxGetRewardController>()->object();
    }
    static int inChest(const Object& popup) { return std::stoi(textOf(popup, "countLabel")); }
};

TEST_F(BoxTest, TheTableIsAskedForAgainOnlyOnAHigherIsland) {
    const auto asked = [&] { return server.requests("getBoxConfig").size(); };
    const auto named = [](const char* name) {
        const auto box = BoxManager::Instance().getRewardBox(1);
        return box && box->itemName == name;
    };
    ASSERT_TRUE(until([&] { return named("Wooden box"); }));
    BoxManager::Instance().init(5);
    // The changed name is a marker: it can reach the client only with a fresh reply.
    server.alter([](Json& reply) { reply["boxConfig"]["1"]["itemName"] = "New"; }, "getBoxConfig");
    BoxManager::Instance().init(6);
    ASSERT_TRUE(until([&] { return named("New"); }));
    BoxManager::Instance().init(4);

    server.alter([](Json& reply) { reply["boxConfig"]["1"]["itemName"] = "Newer"; }, "getBoxConfig");
    BoxManager::Instance().init(7);
    ASSERT_TRUE(until([&] { return named("Newer"); }));
    // The request from the start of the game and those for islands 6 and 7. Islands 5 and 4 came
    // after an equal or higher one and added none.
    EXPECT_EQ(asked(), 3u);
}

TEST_F(BoxTest, WhatTheServerRollsIsWhatTheClientCredits) {
    Items won;
    KProfile booked;
    const int64_t spinsBefore = profile().spins;
    server.with([&](Realm& realm) {
        Player& player = *realm.find(profile()._id);
        won = realm.give(player, {item(ItemType::Box, 1, 3), item(ItemType::GiftBox, 1, 2, {coins()})});
        // A copy of the server's books right after the gift, to compare with the client once its
        // animations have paid out.
        booked = player;
    });
    // The contents are rolled, so a range is checked and not a number.
    EXPECT_THAT(booked.spins - spinsBefore, testing::AllOf(testing::Ge(25), testing::Le(50)));

    EffectManager::Instance().showRewardAnim(won, "test").then(nobody, counted());
    // How many taps are needed depends on the roll. The limit of 100 rounds ends the loop if the
    // callback doesn't come.
    for (int taps = 0; taps < 100 && calls == 0; ++taps) {
        play(0.6);
        if (ui().PopupCount() > 0) tapAt();
    }
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(profile().coins, booked.coins);
    EXPECT_EQ(profile().spins, booked.spins);
    EXPECT_EQ(profile().gems, booked.gems);
}

TEST_F(BoxTest, ClosesWhateverItHoldsAndCallsBackOnce) {
    // Among them an empty box, a box with nothing but a null item, and ids as high as 999 and
    // 99999. None may keep the popup open.
    const Items boxes[] = {{},        {nullptr},
                           mixed(5),  cards(7),
                           cards(12), {item(ItemType::Equip, 1, 999), item(ItemType::Card, 1, 99999)}};
    for (const Items& contents : boxes) {
        calls = 0;
        openBox(contents, counted());
        play(5);
        // More taps than needed, so that a second callback would show in the count.
        for (int i = 0; i < 3; ++i) tapAt();
        EXPECT_EQ(calls, 1) << contents.size();
        play(0.5);
        EXPECT_EQ(ui().PopupCount(), 0);
    }
}

TEST_F(BoxTest, LaysSevenCardsOutLikeEight) {
    const Object& popup = openBox(cards(7));
    play(3);
    // Columns are 150 apart. The upper row takes four cards from -225 on, and the three left over
    // are centred below, from -150 on.
    EXPECT_EQ(placesOf<CardItemGain>(popup),
              (Places{{-225, 0}, {-75, 0}, {75, 0}, {225, 0}, {-150, -190}, {0, -190}, {150, -190}}));
}

TEST_F(BoxTest, OnlyTwoQuickTapsSendAllWaitingCards) {
    const Object& popup = openBox(cards(12), counted());
    play(0.4);
    tapAt();
    play(0.6);
    // More than 0.6 seconds after the first tap, which is too slow for a pair, so at least six
    // cards are still inside. The next tap follows after about 0.3 seconds and empties the chest.
    tapAt();
    play(0.3);
    EXPECT_GE(inChest(popup), 6);
    tapAt();
    play(0.2);
    EXPECT_EQ(inChest(popup), 0);
    tapAt();
    // An empty chest is not the end: a tap this soon after doesn't close the popup.
    EXPECT_EQ(calls, 0);
}

TEST_F(BoxTest, CountsTheExtraCardsOfABoomApart) {
    auto boom = std::make_shared<CardsBoomActivity>();
    boom->onInit({{"activityId", 9001}, {"activityType", ActivityType::CARDS_BOOM}, {"endTime", -1}});
    boom->setActivityData(ActivityData::Parse(Json{{"activityStatus", 1}}));
    // Has to be in the map before the chest opens for its cards to be counted under the boom.
    ActivityManager::Instance().getActivityMap()[9001] = boom;

    const Object& popup = openBox(cards(9));
    play(1.1);
    // Of nine cards, six are counted at first and three are announced as "+3". Within 0.7 seconds
    // these join the count, which makes nine.
    EXPECT_EQ(inChest(popup), 6);
    EXPECT_EQ(textOf(popup, "moreCardsLabel"), "+3");
    picture("boom");
    play(0.7);
    EXPECT_EQ(inChest(popup), 9);
    play(4);
    picture("boom_done");
}

TEST_F(BoxTest, AGiftBoxSpreadsAnyNumberOfItemsAndWaitsForThem) {
    // The length of a row is also the number of items put in. Six items between -200 and 200 stand
    // 80 apart, and an empty box must go through the same taps.
    const Places rows[] = {{},
                           {{-200, 30}, {0, 30}, {200, 30}},
                           {{-200, 30}, {-120, 30}, {-40, 30}, {40, 30}, {120, 30}, {200, 30}}};
    for (const Places& row : rows) {
        calls = 0;
        GiftBoxGetRewardController::createAndpopup(item(ItemType::GiftBox, 1, 42, mixed(int(row.size()))),
                                                   Vec3(0), counted());
        EXPECT_EQ(ui().PopupCount(), 1);
        EXPECT_NE(Object::findShown("gift_box10"), nullptr);
        play(1.2);
        tapAt();
        play(1.5);
        EXPECT_EQ(placesOf<RewardItemBigController>(shelf()), row);
        // The items have arrived, yet the callback waits for another tap. Two follow, and still it
        // may come just once.
        ASSERT_EQ(calls, 0);
        tapAt();
        tapAt();
        play(0.5);
        EXPECT_EQ(calls, 1);
        EXPECT_EQ(ui().PopupCount(), 0);
    }
}

}  // namespace
