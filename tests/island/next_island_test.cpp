/*
 * Finishes an island with its last build and follows the way to the next one: finish screen, map,
 * flag, chest and, for some islands, a wheel, an advert or a tutorial. The fixture's template
 * argument is the island the player starts on, and finishesIsland and reachesSlot mark the two
 * ends of the way. In between, tests alter one server reply, take screens away or restart the
 * game, and check that the player still gets on with client and server agreeing. The last tests
 * look at the world map alone.
 */
#include "game/data/table_manager.h"
#include "game/island/map/map_controller.h"
#include "game/island/map/map_item.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/ui_path_helper.h"
#include "game/ui/wheel/wheel_motion.h"
#include "tests/island/island_test.h"

// TEST_F builds a class name out of the fixture's name, so it can't take a template with
// arguments; the aliases below give each starting island a plain name.
template <int startIsland>
class LeavingIsland : public IslandTest {
protected:
    LeavingIsland() : IslandTest(startIsland) {}

    [[nodiscard]] bool finishesIsland() {
        // The house is the one building short of level 5, so this single tap finishes the island.
        // The coins are far more than the price, which keeps them out of the question.
        return arrivesWith({4, 5, 5, 5, 5}, 100'000'000) && taps("house/quickBuildButton");
    }
    [[nodiscard]] static bool reachesSlot() {
        const bool reached = soon([] { return state()["showing"] != "island"; });
        play(3);
        // Leaving the island view is not enough: the way counts as finished when swiping works
        // again, no build is running and input is unlocked.
        return reached && island().swiperEnable() && !island().IsBuildIng() && !isLocked();
    }
};
using LeavingTheSecond = LeavingIsland<2>;
using LeavingTheThird = LeavingIsland<3>;
using LeavingTheFourth = LeavingIsland<4>;
using LeavingTheLast = LeavingIsland<10>;

TEST_F(LeavingTheSecond, FireworksMapFlagAndChestLeadToTheNextSlot) {
    server.alter(
        [](Json& reply) {
            // The total of 900,000 already contains the 50,000 of the reward. The client holds the
            // reward back while the finish screen shows, hence 850,000 there and 900,000 at the
            // slot.
            reply["newIslandReward"]["items"].push_back({{"itemType", 0}, {"itemCount", 50'000}});
            reply["coins"] = 900'000;
        },
        "buildOrFix");
    ASSERT_TRUE(finishesIsland() && soon([] { return shows("btnNext"); }));
    // Read before the rest of the way, so that the 40 spins checked at the end are those that
    // arrive after the finish screen.
    const int spins = profile().spins;
    EXPECT_EQ(profile().coins, 850'000);
    EXPECT_FALSE(island().swiperEnable());
    play(1.6);
    screenshot("finished");

    // The back key must not close the finish screen, since btnShare is still there to be tapped.
    // Map cells count from 0, so Cell2 is the third island.
    ASSERT_TRUE(command("key back") && taps("btnShare") && soon([] { return shows("Cell2/shipImage"); }));
    play(2.8);
    screenshot("sailing");
    ASSERT_TRUE(soon([] { return shows("new_island_flag"); }));
    play(2.9);
    screenshot("chest");

    ASSERT_TRUE(reachesSlot());
    EXPECT_EQ(island().getIslandName(), "norway");
    EXPECT_THAT(levels(), ElementsAre(0, 0, 0, 0, 0));
    EXPECT_EQ(profile().coins, 900'000);
    EXPECT_EQ(profile().spins, spins + 40);
}

TEST_F(LeavingTheSecond, AFinishingReplyThatWasLostComesAgain) {
    // Under another type the reply is not taken as the answer to the build, although the server
    // has already moved the player on. Just one reply is changed, so the request repeated after
    // the notice gets a proper answer.
    server.alter([](Json& reply) { reply["type"] = "S2CGetRank"; }, "buildOrFix");
    ASSERT_TRUE(finishesIsland() && soon([] { return !notice().empty(); }) && confirmsNotice() && workEnds());
    ASSERT_TRUE(taps("btnNext") && reachesSlot());
    onServer([](Player& player) {
        EXPECT_EQ(player.island->id, 3);
        EXPECT_THAT(player.island->buildings, ElementsAre(0, 0, 0, 0, 0));
        // Equal coins on both sides show that the repeated request neither charged nor paid a
        // second time.
        EXPECT_EQ(player.coins, profile().coins);
    });
}

TEST_F(LeavingTheSecond, AReplyWithoutTheNextIslandRestartsTheGame) {
    server.alter([](Json& reply) { reply.erase("nextIslandConfig"); }, "buildOrFix");
    // Nothing here asks for a restart; comesBack succeeds only if the game leaves its scene by
    // itself and logs in again, which fetches the new island.
    ASSERT_TRUE(finishesIsland() && comesBack());
    EXPECT_EQ(island().getIslandName(), "norway");
}

TEST_F(LeavingTheSecond, AnIslandThatDoesNotLoadIsTriedAgain) {
    server.alter([](Json& reply) { reply["nextIslandConfig"]["name"] = "../nowhere"; }, "buildOrFix");
    ASSERT_TRUE(finishesIsland() && soon([] { return !notice().empty(); }));
    EXPECT_FALSE(shows("btnNext"));

    // The retry takes the name from the profile, so mending it there is enough for the confirmed
    // notice to lead on.
    profile().island->name = "norway";
    ASSERT_TRUE(confirmsNotice() && taps("btnNext") && reachesSlot());
}

TEST_F(LeavingTheThird, TheWayGoesOnWithoutTheScreensThatCannotOpen) {
    std::map<std::string, std::string> paths;
    for (const char* screen :
         {"IslandFinishController", "MapController", "LevelUpBoxController", "IslandWheelController"}) {
        // The paths are static and outlive this test, so the old ones are kept and put back at the
        // end.
        paths[screen] = UIPathHelper::GetUIPath(screen);
        UIPathHelper::setUIPath(screen, "Nowhere/Nothing");
    }
    // An EXPECT and not an ASSERT: a failed ASSERT would leave the test at once, and the paths
    // would stay broken for the tests after it.
    EXPECT_TRUE(finishesIsland() && reachesSlot());
    EXPECT_EQ(island().getIslandName(), "japan");
    onServer([](Player& player) { EXPECT_EQ(player.spins, profile().spins); });
    for (const auto& [screen, path] : paths) UIPathHelper::setUIPath(screen, path);
}

TEST_F(LeavingTheThird, ARandomBuildingIsDrawnBuiltAndProtected) {
    ASSERT_TRUE(finishesIsland() && taps("btnNext") && soon([] { return shows("bigWheel") && !isLocked(); }));
    const int stars = profile().stars;
    server.alter(
        [](Json& reply) {
            // Pins the server's random draw to the house at level 1, so that the angles of the
            // wheels below can be exact.
            reply.update({{"buildingType", 0}, {"buildingLevel", 1}, {"addedStars", 1}});
        },
        "exchangeRandomBuilding");
    ASSERT_TRUE(taps("buttonNode"));
    screenshot("wheels");
    // This second tap may come to nothing, so its result is ignored. What counts is that one
    // exchange request is sent in all.
    command("tap buttonNode");
    ASSERT_TRUE(soon([] { return shows("resultLabel"); }));
    // 1080 is three full turns, so the big wheel stops where it began; 1671.5 is four full turns
    // and 231.5 degrees more.
    EXPECT_EQ(find("bigWheel")->get<WheelMotion>()->Angle(), 1080);
    EXPECT_EQ(find("smallWheel")->get<WheelMotion>()->Angle(), 1671.5f);
    play(0.6);
    screenshot("wheel_result");

    ASSERT_TRUE(reachesSlot());
    EXPECT_EQ(server.requests("exchangeRandomBuilding").size(), 1);
    EXPECT_THAT(levels(), ElementsAre(1, 0, 0, 0, 0));
    EXPECT_EQ(profile().stars, stars + 1);
    EXPECT_TRUE(shows("attackProtectNode"));
}

TEST_F(LeavingTheThird, AResultThatIsNotOnTheWheelsBuildsNothingAndTheWayGoesOn) {
    // Levels end at 5, so a 6 has no place on the wheels.
    server.alter([](Json& reply) { reply["buildingLevel"] = 6; }, "exchangeRandomBuilding");
    ASSERT_TRUE(finishesIsland() && taps("btnNext") && soon([] { return shows("bigWheel"); }) &&
                taps("buttonNode"));
    ASSERT_TRUE(confirmsNotice() && reachesSlot());
    EXPECT_THAT(levels(), ElementsAre(0, 0, 0, 0, 0));
}

TEST_F(LeavingTheThird, ARandomBuildingThatWasLeftIsPlayedAfterTheNextLogin) {
    ASSERT_TRUE(finishesIsland() && soon([] { return shows("btnNext"); }) && restarts());
    ASSERT_TRUE(soon([] { return shows("bigWheel"); }) && taps("buttonNode"));
    // The draw is left to chance here, so the test waits for any level at all instead of a certain
    // building.
    ASSERT_TRUE(soon([] { return profile().island->getIslandBuildCount() > 0; }));
    EXPECT_THAT(profile().bagItem, IsEmpty());
}

TEST_F(LeavingTheFourth, AdvertShipAndTutorialComeOneAfterTheOther) {
    Options::set("ads.answer", "ask");
    const Json firstChest =
        Json::parse(R"({"itemType": 201, "items": [{"itemType": 7, "itemId": 1, "itemCount": 1}]})");
    server.alter([=](Json& reply) { reply["equipChest"] = firstChest; }, "buildOrFix");
    ASSERT_TRUE(finishesIsland() && taps("chestTap"));
    play(3);
    // The chest takes two taps, with three seconds between them for what the first one sets going.
    ASSERT_TRUE(taps("chestTap") && taps("btnNext"));

    ASSERT_TRUE(soon([] { return shows("closeFilm"); }));
    play(2);
    // The ship must wait until the film is closed, and the tutorial in turn until the ship has
    // sailed.
    EXPECT_FALSE(shows("Cell4/shipImage"));
    ASSERT_TRUE(command("key back") && soon([] { return shows("Cell4/shipImage"); }));
    EXPECT_FALSE(UIGuider::Instance().inGuide);
    ASSERT_TRUE(soon([] { return UIGuider::Instance().inGuide; }));
    EXPECT_EQ(state()["showing"], "slot");
    EXPECT_EQ(KProfileManager::Instance().SHIELD_CAPACITY, 4) << "one more than before";
}

TEST_F(LeavingTheLast, TheSlotGoesOnBesideAnIslandThatIsComingSoon) {
    ASSERT_TRUE(finishesIsland() && taps("btnNext") && soon([] { return shows("new_island_flag"); }));
    play(1.6);
    screenshot("coming_soon");
    ASSERT_TRUE(reachesSlot() && restarts());
    play(2);
    EXPECT_EQ(state()["profile"]["island"], 11);
    // The player is on island 11 but keeps the finished levels, since there is nothing to build
    // there yet.
    EXPECT_THAT(levels(), ElementsAre(5, 5, 5, 5, 5));

    game().SwitchToIsland(true);
    play(2);
    EXPECT_TRUE(shows("coming_soon_island"));
    EXPECT_THAT(state()["popups"], IsEmpty());
}

using WorldMap = LeavingIsland<3>;

TEST_F(WorldMap, ADragSnapsToAnIslandAndThoseAheadAreLocked) {
    ASSERT_TRUE(logsIn());
    play(2);
    UIManager::Instance().Open<MapController>(true);
    ASSERT_TRUE(soon([] { return bool(find("Cell3/iconImage")->get<Image>()->sprite.get()); }));
    play(1);
    screenshot("map");
    EXPECT_EQ(textOf("Cell2/nameText"), "3. Norway");
    EXPECT_TRUE(shows("Cell2/shipImage") && !shows("Cell2/lockImage") && shows("Cell3/badgeImage"));
    EXPECT_TRUE(shows("Cell3/lockImage") && find("Cell3/iconImage")->get<Image>()->gray);

    // Each drag starts from the cell the one before it left in the middle: 40 down is too little
    // and falls back to Cell2, 80 moves on to Cell3, and 620 passes two cells at once. The last
    // drag pulls beyond the first island and must return to Cell0.
    const std::pair<int, const char*> drags[] = {{40, "Cell2"},  {80, "Cell3"},   {620, "Cell5"},
                                                 {-80, "Cell4"}, {-500, "Cell2"}, {-500, "Cell0"},
                                                 {-300, "Cell0"}};
    for (const auto& [down, centred] : drags) {
        ASSERT_TRUE(command(fmt::format("drag 320 510 320 {} 0.3", 510 + down)));
        play(0.5);
        ASSERT_TRUE(shows(centred));
        EXPECT_NEAR(find(centred)->worldPosition().y, 0, 0.01) << down;
    }
}

TEST_F(WorldMap, KeepsSevenCellsHoweverManyIslandsThereAre) {
    ASSERT_TRUE(logsIn());
    TableManager::setIslandList(std::vector<Str>(500, "egypt"));
    TableManager::ClearIslandExtra();
    // Island 499 has index 498. Three cells on either side would reach 501, but the map ends with
    // the coming-soon cell 500, right after the 500 islands, so the seven cells shift back to 494
    // through 500.
    KProfileManager::Instance().SetIslandId(499);
    const auto map = UIManager::Instance().Open<MapController>(true);
    play(1);
    std::vector<int> shown;
    for (const MapItem* cell : map->object().allInChildren<MapItem>(false)) shown.push_back(cell->Index());
    EXPECT_THAT(shown, testing::UnorderedElementsAre(494, 495, 496, 497, 498, 499, 500));
    EXPECT_TRUE(shows("Cell500/comingSoonImage"));
}
