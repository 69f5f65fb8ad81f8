/*
 * Drives the island's buildings in a running game client against a test server, mostly by tapping
 * named objects, and then compares the levels in the client's profile, the buildOrFix requests the
 * server received and what the screen shows. The numbers given to arrivesWith are house, statue,
 * nature, pet and a fifth building, in that order; a value above 10 is a damaged building whose
 * level is the last digit. Builds run one after the other, so workEnds comes before final levels
 * or coins are read.
 */
#include <glm/geometric.hpp>

#include "engine/drawing/screen.h"
#include "game/data/local_storage.h"
#include "game/net/net_error_code.h"
#include "game/ui/guide/guide_views.h"
#include "game/ui/guide/ui_guider.h"
#include "tests/island/island_test.h"

using Building = IslandTest;

TEST_F(Building, SeveralTapsGoOutOneAfterTheOtherAndEachBringsItsStar) {
    ASSERT_TRUE(arrivesWith({0, 1, 4, 0, 0}));
    // The late answer keeps the first build under way while the next taps arrive, so these have to
    // wait their turn.
    server.misbehave({GameServer::Fault::Delay, 0.3}, "buildOrFix");
    for (const char* plot : {"house", "statue", "nature"})
        ASSERT_TRUE(command(fmt::format("tap {}/quickBuildButton", plot)));
    // Nature's tap is still pending and will take it from 4 to 5, so a further request for it is
    // refused. The count of three requests below confirms that nothing more was sent.
    EXPECT_FALSE(island().UpgradeBuilding(island().GetBuildingData(BuildingType::Nature), "island_"));
    play(0.6);
    screenshot("building");
    ASSERT_TRUE(workEnds());
    screenshot("built");

    EXPECT_THAT(levels(), ElementsAre(1, 2, 5, 0, 0));
    EXPECT_EQ(builds().size(), 3);
    EXPECT_EQ(profile().coins, 1'000'000 - 17'000 - 35'000 - 150'000);
    // One star for each level: 1 + 2 + 5 = 8.
    EXPECT_EQ(textOf("starNumText"), "8");
    EXPECT_TRUE(shows("house/quickBuildButton"));
    EXPECT_FALSE(shows("nature/quickBuildButton"));
}

TEST_F(Building, ASignIsGreyWhileTheCoinsAreShort) {
    // The coins equal the price of the first house, and an exact match counts as enough. The
    // statue costs more than 17,000 but at most 19,500, since 2,500 more coins turn its sign.
    ASSERT_TRUE(arrivesWith({0, 0, 0, 0, 0}, 17'000));
    EXPECT_TRUE(shows("house/quickBuildButton"));
    ASSERT_TRUE(command("tap statue/quickBuildButtonGray"));
    EXPECT_FALSE(island().IsBuildIng());

    KProfileManager::Instance().AddCoins(2'500, "test");
    EXPECT_TRUE(shows("statue/quickBuildButton"));
}

TEST_F(Building, CoinsThatAnotherBuildingWillCostDontCountTwice) {
    // Once the house is tapped, 17,000 of the 20,000 coins are spoken for, which leaves 3,000 for
    // the statue. Its sign must turn grey before the house's answer is in, or the same coins would
    // be promised twice.
    ASSERT_TRUE(arrivesWith({0, 0, 0, 0, 0}, 20'000));
    server.misbehave({GameServer::Fault::Delay, 0.3}, "buildOrFix");
    ASSERT_TRUE(command("tap house/quickBuildButton"));
    EXPECT_TRUE(shows("statue/quickBuildButtonGray"));
    EXPECT_FALSE(island().UpgradeBuilding(island().GetBuildingData(BuildingType::Statue), "island_"));
    ASSERT_TRUE(workEnds());
    EXPECT_EQ(builds().size(), 1);
    EXPECT_THAT(levels(), ElementsAre(1, 0, 0, 0, 0));
}

TEST_F(Building, ADamagedBuildingSmokesOnceUntilItIsRepaired) {
    ASSERT_TRUE(arrivesWith({3, 11, 0, 0, 0}));
    const auto smokes = [] {
        return island().object().allInChildren<BuildingDamagedEffectController>().size();
    };
    // The statue arrives damaged (11) and still has no effect object; the attack event is what
    // brings one.
    EXPECT_EQ(smokes(), 0);

    // The event below is raised in the client alone, so the server's copy gets the same damage
    // first. Otherwise the repair would meet an undamaged house there.
    onServer([](Player& player) { player.island->buildings[0] = 13; });
    IslandBeAttackedParam attack;
    attack.BuildingLevel = 13;
    // The same attack is told twice, and the second telling must not add a second effect.
    for (int time = 0; time < 2; ++time)
        EventManager::Instance().TriggerEvent(EventKeys::IslandBeAttacked, attack);
    EXPECT_EQ(smokes(), 1);
    // Both buildings are damaged, and the statue's level 1 is lower than the house's 3.
    EXPECT_EQ(island().getFixLeastBuildingType(), BuildingType::Statue);
    play(2);
    screenshot("damaged");

    ASSERT_TRUE(command("tap house/quickFixButton") && workEnds());
    EXPECT_EQ(builds().back()["extraInfo"], "island_11000");
    // A repair turns 13 into 3: the damage goes and the level stays.
    EXPECT_THAT(levels(), ElementsAre(3, 11, 0, 0, 0));
    EXPECT_EQ(profile().coins, 1'000'000 - 25'500);
    EXPECT_EQ(smokes(), 0);
}

TEST_F(Building, AnyEndButSuccessDropsAllThatWaitsAndLeavesTheGameFree) {
    // Each pair holds what is written over the server's reply and the code whose description the
    // notice must show. The statue is type 1, so 4 is a building nobody asked for, 77 is no
    // building, and level 8 lies beyond the top level of 5. Such replies carry no error code and
    // are reported like a timeout.
    const std::pair<Json, int> replies[] = {
        {{{"errorCode", 201}}, 201},
        {{{"errorCode", 5}, {"buildingType", nullptr}}, 5},
        {{{"buildingType", 4}}, NetErrorCode::TimeOut::TIMEOUT},
        {{{"buildingType", 77}}, NetErrorCode::TimeOut::TIMEOUT},
        {{{"buildingLevel", 8}}, NetErrorCode::TimeOut::TIMEOUT},
    };
    ASSERT_TRUE(arrivesWith({0, 0, 0, 0, 0}));
    for (const auto& [change, code] : replies) {
        SCOPED_TRACE(change.dump());
        const std::size_t sent = builds().size();
        server.alter([change](Json& reply) { reply.update(change); }, "buildOrFix");
        // Both calls are accepted, but the pet waits behind the statue. That the server sees just
        // one more request shows that the failed statue took the waiting pet with it.
        for (BuildingType type : {BuildingType::Statue, BuildingType::Pet})
            ASSERT_TRUE(island().UpgradeBuilding(island().GetBuildingData(type), "island_"));
        ASSERT_TRUE(seesNotice());
        EXPECT_EQ(notice(), NetErrorCode::getDescription(code));
        ASSERT_TRUE(confirmsNotice() && workEnds());

        EXPECT_EQ(builds().size(), sent + 1);
        EXPECT_THAT(levels(), ElementsAre(0, 0, 0, 0, 0));
        EXPECT_TRUE(shows("pet/quickBuildButton"));
        EXPECT_FALSE(shows("BuildAnimObj") || isLocked());
    }
}

TEST_F(Building, WhatTheServerKnowsBetterIsTakenOver) {
    ASSERT_TRUE(arrivesWith({0, 2, 0, 0, 0}));
    // The client still believes in {0, 2, 0, 0, 0}, so its next request for the statue names an
    // undamaged building that the server holds as 12.
    onServer([](Player& player) {
        player.island->buildings = {1, 12, 0, 0, 0};
        player.coins = 500'000;
        player.stars = 7;
    });
    ASSERT_TRUE(command("tap statue/quickBuildButton") && seesNotice());
    EXPECT_EQ(notice(), NetErrorCode::getDescription(90009));
    ASSERT_TRUE(confirmsNotice() && workEnds());
    EXPECT_TRUE(shows("statue/quickFixButton"));

    ASSERT_TRUE(command("tap house/quickBuildButton") && workEnds());  // built already
    // The house ends at 1 and not at 2: the tap asked for a level the server had already, and the
    // client took over the server's state without a notice.
    EXPECT_THAT(levels(), ElementsAre(1, 12, 0, 0, 0));
    EXPECT_EQ(profile().coins, 500'000);
    EXPECT_EQ(profile().stars, 7);
    EXPECT_EQ(notice(), "");
}

TEST_F(Building, TheShopShowsEachBuildingAndSellsItsNextLevel) {
    ASSERT_TRUE(arrivesWith({0, 13, 5, 2, 4}) && taps("islandShopEntry"));
    play(1);
    screenshot("shop");
    const auto litStars = [](const char* row) {
        return std::ranges::count_if(find(row)->allInChildren<Image>(false),
                                     [](const Image* image) { return image->object().name() == "fg"; });
    };
    // At level 0 there is no current picture to point from, so the next one stands alone. A
    // damaged building is the reverse: its current picture and a repair, but no next level.
    EXPECT_TRUE(shows("houseItem/nextImage") && !shows("houseItem/currImage") &&
                !shows("houseItem/arrowObj"));
    EXPECT_TRUE(shows("statueItem/btnFix") && !shows("statueItem/nextImage"));
    EXPECT_EQ(find("statueItem/currImage")->get<Image>()->sprite.get()->name, "egypt_icon_statue3");
    EXPECT_EQ(textOf("statueItem/priceText"), "29,500");
    // Damage takes one star off until the repair, so a damaged level 3 lights two.
    EXPECT_EQ(litStars("statueItem"), 2);
    EXPECT_TRUE(shows("natureItem/completedObj") && !shows("natureItem/priceText"));
    EXPECT_EQ(litStars("natureItem"), 5);

    ASSERT_TRUE(command("tap petItem/btnBuy") && workEnds());
    EXPECT_THAT(builds().back()["extraInfo"].get<std::string>(), testing::StartsWith("shop_"));
    EXPECT_THAT(levels(), ElementsAre(0, 13, 5, 3, 4));
    EXPECT_THAT(state()["popups"], IsEmpty());
}

TEST_F(Building, WithoutQuickBuildATapOnABuildingOpensTheShop) {
    ASSERT_TRUE(arrivesWith({2, 0, 0, 0, 0}) && taps("islandShopEntry") && taps("quickBuildNode"));
    EXPECT_EQ(LocalStorage::GetInt(LocalStorage::Key::QuickBuild, 1), 0);
    ASSERT_TRUE(taps("btnClose"));
    play(1);
    // The house at level 2 can be tapped itself, while the statue at level 0 has no such button.
    EXPECT_FALSE(shows("house/quickBuildButton") || shows("statue/buildingButton"));

    ASSERT_TRUE(taps("house/buildingButton") && sees("houseItem"));
    EXPECT_THAT(builds(), IsEmpty());
}

TEST_F(Building, TheIdleHandStaysAtItsBuildingWhenTheWindowChanges) {
    ASSERT_TRUE(arrivesWith({1, 0, 0, 0, 0}));
    profile().island->buildingCount = 1;
    const std::string hand = "islandShopEntry/" + UIGuider::Instance().GetOrCreateArrowGuide().hand->name();
    ASSERT_TRUE(soon([&] { return shows(hand); }));
    Screen::resize(768, 1024);
    play(0.1);
    // The hand must follow the building to its new place on the resized screen, not keep the
    // position it was first given.
    EXPECT_LT(glm::distance(find(hand)->worldPosition(), island().getCanUpgradeBuildingPos()), 0.01f);
    Screen::resize(640, 1136);
}

TEST_F(Building, TheManiaTakesOffWhatTheShopShows) {
    server.with([](Realm& realm) { realm.settings["events"] = "island_mania"; });
    ASSERT_TRUE(arrivesWith({0, 13, 5, 2, 4}, 12'000) &&
                soon([] { return shows("house/quickBuildButton"); }));
    island().ShowShop(PlayerIslandManager::OpenType::Menu);
    play(1);
    screenshot("mania");
    EXPECT_EQ(textOf("houseItem/originPriceLabel"), "17,000");
    // 17,000 less 30 percent is 11,900. The 12,000 coins cover that but not the full price, so the
    // sign awaited above already reckons with the discount, and 100 coins remain after the
    // purchase.
    EXPECT_EQ(textOf("houseItem/priceText"), "11,900");
    EXPECT_FALSE(shows("natureItem/islandManiaNode"));

    ASSERT_TRUE(command("tap houseItem/btnBuy") && workEnds());
    EXPECT_EQ(profile().coins, 100);
}
