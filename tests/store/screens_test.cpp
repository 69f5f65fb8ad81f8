/*
 * Plays through the store's screens, chests, reward videos, timed packs and gem shop as a player
 * would, by tapping, and checks what is shown and what it costs. Many tests alter or lose a server
 * reply first, then demand that the player pays once and that client and server still agree.
 * Balances set by hand have to be set on both sides. Other tests move the server's clock or the
 * realm's day to reach daily limits and expiry times.
 */
#include "game/core/server_clock.h"
#include "game/data/local_storage.h"
#include "game/island/player_island_manager.h"
#include "game/login/login_manager.h"
#include "game/net/net_error_code.h"
#include "game/store/ads/ad_fix_building_controller.h"
#include "game/store/ads/ad_reward_controller.h"
#include "game/store/ads/ad_wheel_controller.h"
#include "game/store/gem_shop/gem_shop_main_controller.h"
#include "game/store/shelves/chest_offers.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/guide_views.h"
#include "game/ui/guide/ui_guider.h"
#include "tests/store/store_test.h"

namespace {

using OpenType = StoreController::OpenType;

// Names of the store's sections from top to bottom, without the "store_" of 6 characters. A
// section with two rows appears twice.
std::vector<std::string> sections() {
    std::vector<std::string> names;
    for (const Object* row : Object::findFirst<StoreShelves>()->content().children())
        if (row->name().starts_with("store_")) names.push_back(row->name().substr(6));
    return names;
}

TEST_F(StoreTest, SectionsComeWithTheIslands) {
    ASSERT_TRUE(startsOn(4));
    opensStore(OpenType::CardChests);
    // "card_chests" is listed twice on purpose: the matcher then asks for two such rows.
    EXPECT_THAT(sections(), testing::IsSupersetOf(
                                {"spins", "card_chests", "card_chests", "coins", "gems", "pet_food_exp"}));
    const float y = Object::findShown("payButton")->worldPosition().y;
    EXPECT_TRUE(y > 0 && y < 3) << "the chests for coins stand at the top, not at " << y;
    store().storeUI->Close();
    pass(1);

    // Changes the island for the client alone, which is enough because the sections are chosen
    // when the store is opened.
    profile().island->id = 2;
    opensStore(OpenType::Pets);
    EXPECT_THAT(sections(), Not(Contains(testing::AnyOf("card_chests", "pet_food_exp"))));
}

TEST_F(StoreTest, ARefusedStoreSaysSoAndAThinOneShowsWhatItHas) {
    // The first two requests for the store are refused, so that it is still missing when the
    // window is asked for. The closing callback has to run all the same, or a caller waiting for
    // it would hang.
    server.alter([](Json& reply) { reply["errorCode"] = 1; }, "getStore", 2);
    ASSERT_TRUE(startsOn(3));
    bool closed = false;
    StoreController::createAndPopup(OpenType::Top, {}, [&] { closed = true; });
    pass(1);
    EXPECT_TRUE(closed);
    ASSERT_TRUE(taps("btnYes"));

    server.alter(
        [](Json& reply) {
            // Entries without their fields, nulls, and a number where an object belongs: such
            // parts are left out, and the sections that can be filled still appear.
            reply["spinsStore"]["spins"] = parseJson(R"([{"id": "bare"}, null, {"items": [null]}])");
            reply["coinsStore"] = reply["gemsStore"] = 7;
            reply["chestStore"]["chests"] = parseJson(R"([{"id": "odd"}])");
            reply["equipChestStore"] = nullptr;
        },
        "getStore");
    opensStore(OpenType::Gems);
    EXPECT_THAT(sections(), ElementsAre("spins", "card_chests", "card_chests"));
    EXPECT_TRUE(taps("infoNode"));
}

// An error doesn't always cost the free chest. After code 3 it is still free at once; after 17,
// the answer for a used-up limit, the wait begins and the free sign goes.
TEST_F(StoreTest, AFreeChestIsUsedUpWhenItHasCome) {
    ASSERT_TRUE(startsOn(3));
    const ChestProduct& chest = *store().getChestProducts()[2];
    opensStore();
    Object::findFirst<ScrollView>()->scrollTo({0, 600});
    server.alter([](Json& reply) { reply = {{"type", reply["type"]}, {"errorCode", 3}}; }, "buyChest");
    ASSERT_TRUE(taps("adButton") && taps("btnYes"));
    EXPECT_EQ(store().secondsUntilFree(chest), 0);
    server.alter([](Json& reply) { reply["errorCode"] = 17; }, "buyChest");
    ASSERT_TRUE(taps("adButton") && taps("btnYes"));
    EXPECT_GT(store().secondsUntilFree(chest), 0);
    EXPECT_FALSE(store()
                     .storeUI->object()
                     .allInChildren<CardChestOffer>()[2]
                     ->object()
                     .findBelow("freeNode")
                     ->isShown());
}

// Follows the guide's hand from the chest's info button to the end of the tutorial, then buys and
// takes the store away while the purchase is still on its way.
TEST_F(StoreTest, TheTutorialLeadsToAnEquipmentChestThatOutlivesTheStore) {
    ASSERT_TRUE(startsOn(4));
    GuideUtil::SetGuideFinished(GuideStep::EquipEntry);
    giveGems(130);
    opensStore(OpenType::EquipChests, "EquipChest_5");
    ASSERT_TRUE(UIGuider::Instance().inGuide);
    const Object& hand = *UIGuider::Instance().GetOrCreateArrowGuide().hand;
    EXPECT_EQ(hand.angles().z, -60);
    const Vec3 hole =
        ui().object().allInChildren<StoreEquipChestCellController>()[2]->infoNode->worldPosition();
    // Turns the world position into pixels: the middle of the 640 by 1136 screen is 320 568, one
    // unit is 100 pixels, and y points up in the world but down on the screen. A button at (1, 2)
    // is tapped at 420 368.
    ASSERT_TRUE(taps(fmt::format("{:.0f} {:.0f}", 320 + hole.x * 100, 568 - hole.y * 100), 1.5));
    EXPECT_TRUE(GuideUtil::IsGuideFinished("EquipChest_5"));
    EXPECT_EQ(hand.angles().z, 0);
    ASSERT_TRUE(taps("320 900"));
    ASSERT_FALSE(UIGuider::Instance().inGuide);

    ASSERT_TRUE(tap("StoreEquipChestInfoController000/payButton"));
    // The store goes before the answer comes. The purchase must still be completed: 130 gems less
    // 120 leave 10.
    store().storeUI->DestroySelf();
    pass(2);
    EXPECT_EQ(profile().gems, 10);
    expectAllOfServer();
}

// Two kinds of timed offer: the achievement pack, with windows limited per day and in total, and
// trigger packs, which take turns.
TEST_F(StoreTest, PackWindowsFollowTheirRules) {
    ASSERT_TRUE(startsOn(4));  // an island without a pack of its own
    constexpr std::int64_t day = 86'400'000;
    // Unreadable saved data must count as none.
    LocalStorage::SetString("achievePackData", "{broken");
    store().AchievementPack = AchievementProduct::Parse(parseJson(
        R"({"id": "a", "islandId": 4, "dayPopup": 2, "maxPopup": 3, "firstDuration": 60000, "laterDuration": 60000, "countLimit": 1})"));
    // Times are relative to a midnight, so negative ones fall on the day before.
    const auto secondsLeftAt = [](std::int64_t time) {
        ServerClock::set(20'000 * day + time);
        store().openWindowIfDue();
        return store().GetAchievementPackExpireTime();
    };
    EXPECT_EQ(secondsLeftAt(-30'000), 60);
    // The window opened 30 seconds before midnight and lasts 60; 10 seconds after midnight 40 are
    // gone and 20 are left.
    EXPECT_EQ(secondsLeftAt(10'000), 20) << "midnight neither cuts a window short nor begins another";
    // The assignment inside the call moves the pack to island 5 together with the player; the two
    // must match for the pack to be offered.
    KProfileManager::Instance().SetIslandId(store().AchievementPack->islandId = 5);  // all begins anew
    std::vector<bool> open;
    for (std::int64_t time :
         std::initializer_list<std::int64_t>{0, 100'000, 200'000, day, day + 100'000, 2 * day}) {
        ServerClock::set(20'000 * day + time);
        store().openWindowIfDue();
        open.push_back(store().IsAchievementPackAvailable());
    }
    // A window lasts 60 seconds. Those at 0 and 100 seconds use up the day's two, so 200 is
    // refused. The next day brings the third, which reaches maxPopup, and after that none opens
    // again.
    EXPECT_THAT(open, ElementsAre(true, true, false, true, false, false));

    const auto pack = [](std::string id) {
        return TriggerProduct::Parse(Json{{"id", id}, {"duration", 90'500}, {"countLimit", 1}});
    };
    store().updateTriggerStore({pack("first")});
    // Asking with false merely looks and starts nothing; asking with true begins the pack's time.
    EXPECT_FALSE(store().getTriggerProduct(false));
    store().getTriggerProduct(true);
    store().updateTriggerStore({pack("second")});
    // A running pack isn't replaced by a newly sent one. Once "first" has been bought up to its
    // limit of 1, "second" can follow, but its time starts only when it is asked for with true.
    EXPECT_EQ(store().getTriggerProduct(false)->id, "first");
    store().addTriggerPackBuyCount("first");
    store().updateTriggerStore({pack("second")});
    EXPECT_FALSE(store().getTriggerProduct(false));
    EXPECT_EQ(LocalStorage::GetInt("triggerPackExpire"), 0) << "nor does a restart begin the second one";
    EXPECT_EQ(store().getTriggerProduct(true)->id, "second");
    const std::int64_t begin = ServerClock::now();
    // The pack lasts 90.5 seconds, so it stands after 89 and is gone after 91.
    for (const auto& [after, stands] : {std::pair{89'000, true}, {91'000, false}}) {
        ServerClock::set(begin + after);
        EXPECT_EQ(store().getTriggerProduct(false) != nullptr, stands) << after;
    }
}

TEST_F(StoreTest, AVideoReportsItsRewardOnce) {
    server.alter([](Json& reply) { reply["clientConfig"]["configRewardAd"][1]["placementId"] = ""; },
                 "getAdConfigNew");
    ASSERT_TRUE(startsOn(3));
    // A reward can come after the film was reported closed, so "lateReward" reports false and then
    // true. With "none" there is no film and no report.
    const std::pair<const char*, std::vector<bool>> cases[] = {
        {"watch", {true}}, {"skip", {false}}, {"fail", {false}}, {"lateReward", {false, true}}, {"none", {}}};
    for (const auto& [answer, expected] : cases) {
        Options::set("ads.answer", answer);
        std::vector<bool> reports;
        ads().showRewardVideo(AdManager::ISLAND_SCENE, [&](bool rewarded) { reports.push_back(rewarded); });
        pass(0.5);
        EXPECT_EQ(reports, expected) << answer;
    }
    // Counts the rewarded views, "watch" and "lateReward"; films without a reward don't use up the
    // limit.
    EXPECT_EQ(ads().getRewardAdSlot(AdManager::ISLAND_SCENE)->getWatchCount(), 2);
}

// The first claim loses its answer and is sent again from the notice, yet it must count as one
// view of the day.
TEST_F(StoreTest, FreeCoinsRunOutWithTheDayAndALostAnswerPaysOnce) {
    ASSERT_TRUE(startsOn(3));
    game().SwitchToIsland();
    pass(3);
    server.misbehave({GameServer::Fault::Drop}, "claimAdReward");
    ASSERT_TRUE(taps("videoCoinController") && taps("collectButton", 11) && taps("btnYes") &&
                taps("collectButton", 5));
    const std::string first = textOf("prizeLabel");
    for (int view = 2; view <= 6; ++view) {
        ASSERT_TRUE(taps("videoCoinController") && taps("collectButton", 5)) << view;
        // The second view pays as much as the first, and the third to fifth pay a different
        // amount.
        if (view < 6) EXPECT_EQ(textOf("prizeLabel") == first, view < 3) << view;
    }
    // Six views are the day's limit, and the entrance goes with the last one.
    EXPECT_FALSE(Object::findShown("videoCoinController"));
    expectAllOfServer();
    ASSERT_TRUE(restarts());
    game().SwitchToIsland();
    pass(3);
    EXPECT_FALSE(Object::findShown("videoCoinController")) << "a restart begins no new day";
}

TEST_F(StoreTest, AVideoPaysOnEachSideOfMidnight) {
    ASSERT_TRUE(startsOn(3));
    game().SwitchToIsland();
    pass(3);
    for (int day = 0; day < 2; ++day) {
        ASSERT_TRUE(taps("videoCoinController") && taps("collectButton", 5));
        expectAllOfServer();
        // The realm moves to the next day, and the new login lets the client learn of it.
        server.with([](Realm& realm) { realm.skip(realm.untilTomorrow()); });
        relogin();
    }
}

TEST_F(StoreTest, TheWheelStopsOnItsPrize) {
    ASSERT_TRUE(startsOn(3));
    // The server's index decides where the wheel stops. 99 isn't on the wheel and leaves it at 0
    // instead of failing.
    for (const auto& [index, angle] : {std::pair{1, 180}, {6, 225}, {99, 0}}) {
        server.alter([index](Json& reply) { reply["gridIndex"] = index; }, "runSpinWheel");
        ASSERT_TRUE(taps("videoSpinController") && taps("adButton", 10));
        // The wheel makes full turns before it stops, so they are taken off.
        EXPECT_EQ(static_cast<int>(ui().object().inChildren<WheelMotion>()->Angle()) % 360, angle);
        ASSERT_TRUE(taps("collectButton", 6));
        EXPECT_EQ(ui().PopupCount(), 0);
    }

    // Closed before the answer, it still pays.
    const auto wheel = AdWheelController::createAndPopup();
    pass(1);
    ASSERT_TRUE(tap("adButton"));
    wheel->DestroySelf();
    pass(6);
    // Three spins from the loop and the one whose window was closed.
    EXPECT_EQ(server.requests("runSpinWheel").size(), 4u);
    expectAllOfServer();
}

// "ask" keeps the film open until the test closes it or lets it run to its end.
TEST_F(StoreTest, OffersLeadThroughTheFilm) {
    ASSERT_TRUE(startsOn(3));
    Options::set("ads.answer", "ask");
    int closed = 0;
    MoreCoinController::createAndPopup(AdManager::ISLAND_SCENE, [&] { ++closed; });
    ASSERT_TRUE(taps("watchButton", 6) && taps("collectButton", 5));
    EXPECT_EQ(closed, 2);
    MoreSpinController::createAndPopup(AdManager::ISLAND_SCENE);
    // A film closed early brings no reward and leaves no popup behind.
    ASSERT_TRUE(taps("watchButton") && taps("closeFilm"));
    EXPECT_EQ(ui().PopupCount(), 0);

    std::vector<int> answers;
    AdFixBuildingController::createAndPopup([&](int useAd) { answers.push_back(useAd); });
    // Closing the first film early gives no answer and keeps the offer open. The second film is
    // watched to the end and gives the single 1.
    ASSERT_TRUE(taps("watchButton") && taps("closeFilm") && taps("watchButton", 6));
    EXPECT_THAT(answers, ElementsAre(1));
    expectAllOfServer();
}

TEST_F(StoreTest, TheCheapestRepairIsOfferedForAVideoOnceADay) {
    ASSERT_TRUE(startsOn(3));
    // Two buildings are damaged, the first being the cheaper to repair. Client and server get the
    // same list, or the final comparison would fail.
    const List<int32_t> damaged{11, 13, 0, 0, 0};
    profile().island->buildings = damaged;
    onServer([&](Player& player, Realm&) { player.island->buildings = damaged; });
    fire(EventKeys::OnReconnectSuccess);
    game().SwitchToIsland();
    pass(3);
    const std::int64_t coins = profile().coins;
    // Building 1 is damaged too, but the free repair goes to the cheapest.
    EXPECT_FALSE(ads().canFixBuildingByAd(BuildingType{1}));
    PlayerIslandManager::Current()->OfferFix(BuildingType{0}, "");
    ASSERT_TRUE(taps("watchButton", 6));
    EXPECT_EQ(profile().island->buildings[0], 1);
    EXPECT_EQ(profile().coins, coins);
    // Building 1 is now the one left to repair, so this refusal comes from the limit of one a day.
    EXPECT_FALSE(ads().canFixBuildingByAd(BuildingType{1}));
    expectAllOfServer();
}

TEST_F(StoreTest, TwoTapsOnAChestPayOnce) {
    ASSERT_TRUE(startsOn(3));
    const ChestProduct& chest = *store().getChestProducts()[0];
    // Enough for three chests, so the second tap isn't stopped by a lack of coins; it has to be
    // ignored because the first is still waiting for its answer.
    profile().coins = 3 * chest.price;
    onServer([&](Player& player, Realm&) { player.coins = 3 * chest.price; });
    store().buyCardChest(chest, false);
    store().buyCardChest(chest, false);
    pass(2);
    EXPECT_EQ(profile().coins, 2 * chest.price);
    expectAllOfServer();
}

TEST_F(StoreTest, AChestThatCouldNotBeAskedForIsBoughtOnceTheLineIsBack) {
    ASSERT_TRUE(startsOn(4));
    // Copies, so that they don't depend on the store's lists while the game logs in again.
    const ChestProduct cards = *store().getChestProducts()[0], pieces = *store().getEquipChestProducts()[0];
    // Money for two of each kind: one price left at the end shows that the attempt without a line
    // cost nothing and wasn't sent later as well.
    profile().coins = 2 * cards.price;
    onServer([&](Player& player, Realm&) { player.coins = 2 * cards.price; });
    giveGems(2 * static_cast<int>(pieces.price));
    const std::function<void()> buyers[] = {[&] { store().buyCardChest(cards, false); },
                                            [&] { store().BuyEquipChest(pieces); }};
    for (const auto& buy : buyers) {
        server.dropConnections();
        // Waits until the client has noticed the loss; buying earlier would test a lost answer
        // instead.
        ASSERT_TRUE(until([] { return !LoginManager::Instance().IsLogin(); }));
        buy();
        ASSERT_TRUE(confirmsNotice() && until([] { return LoginManager::Instance().IsLogin(); }));
        pass(3);
        buy();
        pass(3);
    }
    EXPECT_EQ(profile().coins, cards.price);
    EXPECT_EQ(profile().gems, pieces.price);
    expectAllOfServer();
}

TEST_F(StoreTest, AChestWhoseAnswerIsLostComesWithARestart) {
    ASSERT_TRUE(startsOn(3));
    const ChestProduct chest = *store().getChestProducts()[0];
    profile().coins = 3 * chest.price;
    onServer([&](Player& player, Realm&) { player.coins = 3 * chest.price; });
    // The server sells the chest and only its answer is lost, so the cards and the new balance
    // come with the next login, and the price is paid once.
    server.misbehave({GameServer::Fault::Drop}, "buyChest");
    store().buyCardChest(chest, false);
    pass(29);
    ASSERT_TRUE(confirmsNotice() && comesBack());
    EXPECT_EQ(profile().coins, 2 * chest.price);
    EXPECT_EQ(profile().cardData->cards.size(), 2u);
}

TEST_F(StoreTest, InterstitialsKeepTheirDistanceAndEndWithTheFirstPurchase) {
    ASSERT_TRUE(startsOn(4));
    // The callback runs at once when no ad is due, and after the ad when one is shown. Whether it
    // has run straight after the call therefore tells the two apart.
    const auto showsOne = [] {
        bool done = false;
        ads().checkShowInterstitial([&] { done = true; }, "background");
        const bool shown = !done;
        pass(0.2);
        EXPECT_TRUE(done);
        return shown;
    };
    EXPECT_TRUE(showsOne());
    EXPECT_FALSE(showsOne());
    // Half a minute is enough distance for the next ad.
    Clock::shiftUtc(30'000);
    EXPECT_TRUE(showsOne());
    Clock::shiftUtc(30'000);
    // Enough time has passed here too, so it is the purchase that stops the ad.
    profile().iapCount = 1;
    EXPECT_FALSE(showsOne());
}

TEST_F(StoreTest, TheGemShopSellsUpToItsLimits) {
    ASSERT_TRUE(startsOn(4, "gem_shop"));
    giveGems(45);
    ASSERT_TRUE(until([] { return GemShopActivity::getGemShopActivity(); }));
    GemShopActivity::getGemShopActivity()->onEntranceClicked();
    // The offer for videos can be taken three times and is then greyed out.
    for (int view = 0; view < 3; ++view) ASSERT_TRUE(taps("adButton", 5));
    EXPECT_TRUE(Object::findShown("disableImage"));
    ASSERT_TRUE(taps("button", 8));
    // The item costs 40 of the 45 gems. The 5 left don't pay for another, so the next tap leads to
    // the gem store.
    EXPECT_EQ(profile().gems, 5);
    ASSERT_TRUE(taps("button"));
    EXPECT_TRUE(shows("StoreGemController")) << "for what the gems don't cover";
    expectAllOfServer();
}

}  // namespace
