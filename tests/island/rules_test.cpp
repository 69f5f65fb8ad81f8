/*
 * Checks the rules of building values, prices and random buildings without playing the game. The
 * first tests call the client's model directly with values, lists and prices at their limits, and
 * one measures the smoke over pictures of different heights. The IslandRoutes tests send requests
 * to the server's handlers and read both the reply and the player's state, because a refused
 * request must also leave the buildings as they were.
 */
#include "game/data/table_manager.h"
#include "game/island/island_helper.h"
#include "game/island/view/building_level.h"
#include "tests/app_test.h"
#include "tests/server/realm_test.h"

TEST(IslandModel, AValueSaysLevelAndDamage) {
    // Columns are value, level, damaged and attackable. A 10 would be a damaged level 0, which
    // counts as undamaged, and a damaged building can still be attacked at level 2 but no longer
    // at level 1.
    const std::tuple<int, int, bool, bool> cases[] = {{0, 0, false, false},
                                                      {1, 1, false, true},
                                                      {10, 0, false, false},
                                                      {11, 1, true, false},
                                                      {12, 2, true, true}};
    for (const auto& [value, level, damaged, attackable] : cases) {
        const auto building = IslandData::BuildingData::ConvertFrom(BuildingType::Pet, value);
        EXPECT_EQ(std::tuple(building.Level, building.Damaged, building.Attackable),
                  std::tuple(level, damaged, attackable))
            << value;
    }
}

TEST(IslandModel, AListOfAnotherLengthHasNoLevels) {
    const auto table =
        as<Shared<TableIsland>>(parseJson(Files::read("assets/tables/islands.json").value())[0]);
    TableManager::AddTableIsland(table);
    Island island;
    island.id = 1;
    island.buildings = {3, 13, 5, 0, 1};
    // A damaged building counts one level less: 3 + 2 + 5 + 0 + 1 = 11.
    EXPECT_EQ(island.getIslandBuildCount(), 11);
    // The 13 yields the price of a repair, and -1 stands for a building at its top level, which
    // has nothing left to sell.
    EXPECT_THAT(*IslandHelper::GetBuildingPrices(island),
                testing::ElementsAre(46'000, 17'000, -1, 15'000, 32'500));

    // With four values the prices still come, with 0 for the missing building, whereas six values
    // give no prices at all. The level count is 0 for the short list, not the sum of what is
    // there.
    island.buildings.pop_back();
    EXPECT_EQ(island.getIslandBuildCount(), 0);
    EXPECT_EQ(IslandHelper::GetBuildingPrices(island)->back(), 0);
    island.buildings.resize(6);
    EXPECT_FALSE(IslandHelper::GetBuildingPrices(island));
    TableManager::Release();
}

TEST(IslandModel, ADiscountRoundsDownAndLeavesAMissingPrice) {
    EXPECT_EQ(IslandHelper::Discounted(1'000, 20), 800);
    // 85 percent of 999 is 849.15, and the fraction is dropped.
    EXPECT_EQ(IslandHelper::Discounted(999, 15), 849);
    EXPECT_EQ(IslandHelper::Discounted(-1, 20), -1);
    // Multiplying the price by 100 before dividing would overflow here, so the largest price must
    // come through unchanged.
    EXPECT_EQ(IslandHelper::Discounted(INT64_MAX, 0), INT64_MAX);
}

using Smoke = AppTest;

TEST_F(Smoke, IsAsLargeAsThePictureAllows) {
    const auto view = Template::parse("level", R"(<Node class="BuildingLevelController">
        <Node name="normalObj"/><SpriteView name="damagedObj"/></Node>)");
    const auto effect = Template::parse("smoke", R"(<Node name="smoke"/>)");
    // The expected values fit the height divided by 180 and kept between 0.5 and 1: 144 / 180 is
    // 0.8, while 60 / 180 would be only 0.33.
    for (const auto& [height, scale] : {std::pair(360, 1.0f), {144, 0.8f}, {60, 0.5f}}) {
        Texture texture(10, height);
        const auto picture = Sprite::of(texture);
        Object& level = view->instantiate();
        level.inChildren<SpriteView>()->setSprite(*picture);
        level.get<BuildingLevelController>()->Smoke(*effect);
        EXPECT_FLOAT_EQ(level.findBelow("smoke")->scale().y, scale);
        // The view shows a sprite of this round's texture, so it has to go before the texture
        // leaves its scope.
        level.destroyNow();
    }
}

class IslandRoutes : public RealmTest {
protected:
    Json build(int type, Json more = Json::object()) {
        // Describes the building as the server holds it, so 12 is sent as level 2 with fixFlag 1.
        // Fields in more replace these, which lets a test send a wrong island.
        const int value = player.island->buildings[type];
        Json body{{"islandId", player.island->id},
                  {"buildingType", type},
                  {"buildingLevel", value % 10},
                  {"fixFlag", value > 10 ? 1 : 0}};
        body.update(more);
        return ask("logic.islandHandler.buildOrFix", body);
    }
    Json exchange(std::int64_t guid) {
        return ask("logic.logicHandler.exchangeRandomBuilding", {{"guid", guid}});
    }
    std::int64_t winRandomBuilding() { return realm.give(player, Item(ItemType::RandomBuilding, 1))->guid; }
};

TEST_F(IslandRoutes, ANewcomerCanPayTheFirstHouseAndNoMore) {
    // The statue is tried first, while the newcomer's coins are untouched. The house then uses
    // them up to the last one.
    EXPECT_EQ(build(1)["errorCode"], 30);
    EXPECT_EQ(build(0)["coins"], 0);
}

TEST_F(IslandRoutes, NothingIsBuiltForAnotherIslandAndAVideoPaysOneRepairADay) {
    player.island->buildings = {12, 12, 0, 0, 0};
    player.coins = 0;
    EXPECT_EQ(build(2, {{"adFlag", 1}})["errorCode"], 5) << "only repairs";
    // With no coins at all, the repair from 12 to 2 can only have been paid by the video. The next
    // one on the same day is refused.
    build(1, {{"adFlag", 1}});
    EXPECT_EQ(player.island->buildings[1], 2);
    EXPECT_EQ(build(0, {{"adFlag", 1}})["errorCode"], 5);
    EXPECT_EQ(build(0, {{"islandId", 2}})["errorCode"], 5);
    EXPECT_EQ(player.island->buildings[0], 12);
}

TEST_F(IslandRoutes, ARandomBuildingIsUsedOnce) {
    const std::int64_t guid = winRandomBuilding();
    const Json first = exchange(guid);
    EXPECT_EQ(first["addedStars"], first["buildingLevel"] == 1 ? 1 : 3);
    EXPECT_GT(first["attackProtectionTime"], realm.now() + 59 * Realm::minuteMs);
    // The repeated exchange returns the very same reply, protection time included, and the stars
    // below show that it adds nothing to the player.
    EXPECT_EQ(exchange(guid), first);
    EXPECT_EQ(player.stars, first["addedStars"]);
    EXPECT_EQ(exchange(guid + 1)["errorCode"], 50);
}

TEST_F(IslandRoutes, ARandomBuildingNeverFinishesTheIsland) {
    // In the first case nature may rise to 4 but not to 5, which would finish the island. In the
    // other two nothing may be built, and the damaged house is not repaired either.
    const std::vector<int32_t> before[] = {{5, 5, 3, 5, 5}, {5, 5, 4, 5, 5}, {15, 5, 5, 5, 5}},
                               after[] = {{5, 5, 4, 5, 5}, {5, 5, 4, 5, 5}, {15, 5, 5, 5, 5}};
    // The draw is random, so each of the three cases gets ten tries.
    for (int round = 0; round < 30; ++round) {
        player.island->buildings = before[round % 3];
        EXPECT_GE(exchange(winRandomBuilding())["buildingLevel"], 4);
        EXPECT_THAT(player.island->buildings, testing::ElementsAreArray(after[round % 3]));
    }
}
