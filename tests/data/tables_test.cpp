/*
 * Checks how JSON tables, published as files in the Config folder of the persistent data, become
 * the records that ConfigManager and TableManager hand out. A test writes its files before it asks
 * for them, since an answer given once can stay until the table is cleared or the configuration is
 * reloaded or released. The tests on Tables use small tables of their own, made to meet in one id
 * or to lack something. Those on GameTables copy the tables from assets/tables and check that
 * these agree with one another.
 */
#include "game/content/res_util.h"
#include "game/data/config_manager.h"
#include "game/data/table_manager.h"
#include "game/ui/locale/locale_manager.h"
#include "tests/data/player_test.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class Tables : public PlayerTest {
protected:
    // As if it had been downloaded
    static void publish(const std::string& name, const std::string& json) {
        // A published file goes before a built-in table of the same name, so a test can also hide
        // a built-in one.
        Files::write(ResUtil::PersistDataPath() + "Config/" + name + ".json", json);
    }
    static ConfigManager& config() { return ConfigManager::Instance(); }
};

TEST_F(Tables, AConfigurationIsAFileOrASectionAndAMissLasts) {
    EXPECT_EQ(config().adOpen, 3);
    // Asked for on purpose while there is no such section: the miss is kept, and even
    // reloadGameConfig below doesn't undo it.
    EXPECT_TRUE(config().LoadConfigByName("fair").is_null());
    publish("game_config", R"({"generalConfig": {"log": {"logCoin": 1}, "cardCollect": {"openIslandId": 5}},
                               "pet_func": {"cdTimeFreeFood": 1}, "fair": {"a": 1}, "extra": 2})");
    publish("special_cards", R"({"wildCards": []})");
    config().reloadGameConfig();
    EXPECT_EQ(config().cardOpenIsland, 5);
    EXPECT_EQ(config().adOpen, 0);  // open from the start
    EXPECT_EQ(config().getLogSwitch(), parseJson(R"({"logCoin": 1})"));

    EXPECT_TRUE(config().LoadConfigByName("fair").is_null());  // asked for before it was there
    // A name without a file of its own is looked up among the top sections of game_config. Any
    // JSON value will do there, here a plain number.
    EXPECT_EQ(config().LoadConfigByName("extra"), 2);
    EXPECT_EQ(TableManager::getPetFunCfg()->cdTimeFreeFood, 1);
    EXPECT_TRUE(config().LoadConfigByName("special_cards").is_null());  // game_config says there are none

    // The text breaks off inside a string and can't be parsed. The reload then falls back to the
    // built-in configuration, so adOpen goes from 0 back to 3 and doesn't keep its last value.
    publish("game_config", "{\"generalConfig\": {\"car");
    config().reloadGameConfig();
    EXPECT_EQ(config().adOpen, 3);  // as the built-in one says
}

TEST_F(Tables, IslandsThatComeAgainHaveASecondName) {
    publish("island_extra_en", R"([{"id": 1, "name": "atlantis", "displayName": "Atlantis"}])");
    EXPECT_EQ(TableManager::GetIslandExtraById(1)->displayName, "Atlantis");

    // The lookup above has already loaded the records, so they must go before the new island list
    // and the second table can count.
    TableManager::ClearIslandExtra();
    publish("island_extra2_en", "null");  // in place of the built-in one
    TableManager::setIslandList({"atlantis", "norway", "atlantis"});
    // Asks for the records anew at each call, so that the same list can be compared before and
    // after the tables change.
    const auto names = [] {
        std::vector<std::string> names;
        for (const auto& island : TableManager::GetIslandExtras()) names.push_back(island->displayName);
        return names;
    };
    // Norway has no record and shows its plain name. The second atlantis finds no second name in
    // the null table and takes the first one.
    EXPECT_THAT(names(), ElementsAre("Atlantis", "norway", "Atlantis"));

    publish("island_extra2_en", R"([{"name": "atlantis", "displayName": "Atlantis by night"}])");
    // Both the records and the configuration are dropped so that the changed file is read. The
    // island list outlives this: it isn't set again, yet the names still come in its order.
    TableManager::ClearIslandExtra();
    ConfigManager::Release();
    EXPECT_THAT(names(), ElementsAre("Atlantis", "norway", "Atlantis by night"));
    // The id is the place in the island list, counted from 1. The table itself has only id 1, but
    // the third island gets a record of its own.
    EXPECT_EQ(TableManager::GetIslandExtraById(3)->name, "atlantis");
}

TEST_F(Tables, CardsAreFoundByTheRangeOfTheirId) {
    // Id 99 is both here and among the wild cards below, so the name that comes back tells which
    // table was asked.
    publish("cards_en",
            R"([{"id": 100, "name": "Sun"}, {"id": 440101, "name": "Moon"}, {"id": 99, "name": "No"}])");
    publish("special_cards", R"({"wildCards": [{"id": 99, "name": "Wild"}]})");
    publish("cardpacks_en",
            R"([{"id": 69, "rewards": []}, {"id": 70}, {"id": 4401, "rewards": [{"itemType": 2}]}])");
    // The border lies between 99 and 100: 99 is taken from the wild cards though the card table
    // has it too, and 100 from the card table.
    EXPECT_EQ(TableManager::GetCardById(99)->name, "Wild");
    EXPECT_EQ(TableManager::GetCardById(100)->name, "Sun");
    EXPECT_EQ(TableManager::GetCardById(440101)->name, "Moon");
    // No table here has 7001 or 5000. The first still gets a record, marked as expired, while the
    // second gets null, so callers must expect both.
    EXPECT_TRUE(TableManager::GetCardById(7001)->expired);
    EXPECT_EQ(TableManager::GetCardById(5000), nullptr);
    // An empty list of rewards leaves rewardItems missing, but the pack itself is found. Pack 70
    // is not, although the table has a row for it.
    EXPECT_TRUE(TableManager::GetCardPackById(69)->rewardItems.missing());
    EXPECT_EQ(TableManager::GetCardPackById(70), nullptr);
    EXPECT_EQ(TableManager::GetCardPackById(4401)->rewardItems.size(), 1u);
}

TEST_F(Tables, PetLevelsPileUpAndTheFirstCounts) {
    const Json levels = parseJson(R"([{"level": 1, "exp": 10}, {"level": 2, "exp": 20}])");
    // The keys are pet ids. One that is no number, such as "x", must not keep the others from
    // being loaded.
    TableManager::loadServerPetData({{"1", levels}, {"2", levels}, {"x", levels}});
    // This call adds to the rows of pet 1 and doesn't replace them. Level 2 is now there twice,
    // with 20 and then 99, and the earlier row answers; level 3 is new.
    TableManager::loadServerPetDataByPet(1,
                                         parseJson(R"([{"level": 2, "exp": 99}, {"level": 3, "exp": 30}])"));
    EXPECT_EQ(TableManager::getPetData(1, 2)->exp, 20);
    EXPECT_EQ(TableManager::getPetData(1, 9), nullptr);
    // With the last argument true, a level past the end gives the highest row, here 3 for 9. It
    // doesn't help below the first level: 0 still finds nothing.
    EXPECT_EQ(TableManager::getPetData(1, 9, true)->level, 3);
    EXPECT_EQ(TableManager::getPetData(1, 0, true), nullptr);

    // Loading all pets replaces the rows of each pet that is named, even by none at all, and
    // leaves the others alone: pet 2 keeps its levels.
    TableManager::loadServerPetData({{"1", Json::array()}});
    EXPECT_EQ(TableManager::getPetData(1, 1, true), nullptr);
    EXPECT_EQ(TableManager::getPetData(2, 1)->exp, 10);
}

TEST_F(Tables, ALaterIslandRecordCounts) {
    // Both records have id 2 and the second replaces the first, the other way round than with the
    // levels of a pet. The null added afterwards is ignored.
    for (int level : {3, 5})
        TableManager::AddTableIsland(TableIsland::Parse(Json{{"id", 2}, {"maxBuildingLevel", level}}));
    TableManager::AddTableIsland(nullptr);
    EXPECT_EQ(TableManager::GetIslandById(2)->maxBuildingLevel, 5);
    EXPECT_EQ(TableManager::GetIslandById(3), nullptr);
}

TEST_F(Tables, TheCapsFollowTheIslandAndTheServer) {
    // An islandEnd of -1 leaves the range open above, so the cap of 5 holds from island 3 on.
    publish("game_threshold", R"({"shield": [{"islandStart": 1, "islandEnd": 2, "shieldCountMax": 3},
                                             {"islandStart": 3, "islandEnd": -1, "shieldCountMax": 5}]})");
    player().SetProfile(player().Profile(), 80, nullptr);
    EXPECT_EQ(player().SHIELD_CAPACITY, 5);
    // The 80 passed to SetProfile becomes the cap, and the spins recovered each time are 8, here a
    // tenth of it.
    EXPECT_EQ(player().MAX_SPIN_COUNT, 80);
    EXPECT_EQ(player().RECOVER_SPINS_EACH_TIME, 8);
    EXPECT_THAT(heard(), ElementsAre("Shield", "Spins", "Coin", "Gem", "Star", "Spins", "Shield"));
    player().updateThreshold(40);
    EXPECT_EQ(player().MAX_SPIN_COUNT, 80);
    // What was heard before has been taken out by the check above, so this sees only
    // updateThreshold, which is silent when the caps stay as they are.
    EXPECT_THAT(heard(), IsEmpty());
}

TEST_F(Tables, NoJsonIsTooWildForThem) {
    // The results are dropped: the test passes if nothing throws or crashes, whatever the parsers
    // make of the input.
    const auto readAll = [](const Json& json) {
        TableCard::Parse(json), TableCardSpecial::Parse(json), TableSeasonCard::Parse(json);
        TableCardPack::Parse(json), TableSeasonCardPack::Parse(json), TableSeasonCardPackIcon::Parse(json);
        TableCardsForChest::Parse(json), TableRareCardList::Parse(json), TableIslandExtra::Parse(json);
        TablePetDes::Parse(json), TablePetFun::Parse(json), TableShop::Parse(json), TableFBIDs::Parse(json);
        TableQuestBonusWheel::Parse(json), TableGuideDialog::Parse(json), TableLocale::ConvertFrom(json);
        TableIsland::Parse(json), TableManager::loadServerPetData(json),
            TableManager::loadServerPetDataByPet(1, json);
        // Parse may give null for such input. If it doesn't, the getters are called too, since a
        // bad range may only matter once it is searched.
        if (const auto chests = TableChestEquip::Parse(json)) {
            chests->getEquipIds(1, ItemType::EquipWoodenChest);
            chests->getEquipCount(1, ItemType::EquipWoodenChest);
        }
    };
    for (const char* value :
         {"null", "5", "\"5\"", "true", "[]", "{}", "[null, 5, [], {}]", "[[1], [1, 2]]"}) {
        const Json json = parseJson(value);
        readAll(json);
        // The braces make an array of the value itself and an object that has the value under
        // common keys, so rows of the wrong kind and fields of the wrong kind are both met.
        readAll(
            {json,
             {{"id", json}, {"name", json}, {"cards", json}, {"islandRange", json}, {"buildings", json}}});
        for (const char* key :
             {"wildCards", "chests", "unlockList", "equipChestsRanges", "winRates", "1", "buildings"})
            readAll({{key, json}});
    }
}

// The tables that the game is shipped with
class GameTables : public Tables {
protected:
    // The copy comes first, because the configuration and the texts are read anew from what lies
    // in the folder then.
    GameTables() {
        Files::copyFolder("assets/tables", ResUtil::PersistDataPath() + "Config");
        config().reloadGameConfig();
        LocaleManager::Instance().ResetTexts();
    }
    static bool hasText(const Str& key) { return !LocaleManager::L(key, "").empty(); }
};

TEST_F(GameTables, EveryCardSetIsComplete) {
    EXPECT_EQ(TableManager::GetCardPacks().size(), 10u);
    for (const auto& set : TableManager::GetCardPacks()) {
        EXPECT_EQ(set->cards.size(), 9u) << set->name;
        EXPECT_FALSE(set->rewardItems.empty()) << set->name;
        for (int32_t id : set->cards) {
            const auto card = TableManager::GetCardById(id);
            // Stops the test here, as the card is dereferenced below.
            ASSERT_TRUE(card) << id;
            // The id of a card is that of its set followed by two digits: 440101 / 100 is 4401.
            EXPECT_EQ(id / 100, set->id);
            EXPECT_EQ(card->unlockIslandId, set->unlockIslandId);
            EXPECT_EQ(TableManager::isRareCard(id), card->starLevel >= 4) << id;
        }
    }
    EXPECT_TRUE(TableManager::GetCardById(1));
    EXPECT_EQ(TableManager::getCardForChestCfg().size(), 3u);
}

TEST_F(GameTables, EveryIslandHasANameAndRisingPrices) {
    const Json islands = parseJson(Files::read("assets/tables/islands.json").value());
    // The first price of each island must be above that of the island before it in the file.
    // Starting at 0 also demands that the very first is positive.
    int64_t lastPrice = 0;
    for (const auto& island : as<Rows<TableIsland>>(islands)) {
        EXPECT_FALSE(TableManager::GetIslandExtraById(island->id)->displayName.empty());
        ASSERT_EQ(island->buildings.size(), 5u);
        EXPECT_GT(island->buildings[0]->prices[0], lastPrice);
        lastPrice = island->buildings[0]->prices[0];
        for (const auto& building : island->buildings) {
            EXPECT_EQ(std::ssize(building->prices), island->maxBuildingLevel);
            EXPECT_EQ(building->fixPrices.size(), building->prices.size());
            // Within a building equal prices may follow each other; only a fall is refused.
            EXPECT_TRUE(std::ranges::is_sorted(building->prices));
        }
    }
}

TEST_F(GameTables, PetsAndEquipmentAreKnown) {
    // These levels are handed over as if the server had sent them, so the test has to load them
    // itself before it asks for pet data.
    TableManager::loadServerPetData(parseJson(Files::read("assets/tables/pet_levels.json").value()));
    for (int32_t pet : {1, 2, 3}) {
        const auto texts = TableManager::getPetDesCfg(pet);
        for (const Str& key : {texts->petName, texts->contentReward, texts->contentPercent,
                               texts->contentNext, texts->contentActivation, texts->contentUpgrade,
                               texts->contentSkill, texts->contentNextLevel, texts->contentLevelUp})
            EXPECT_TRUE(hasText(key)) << key;
        EXPECT_TRUE(TableManager::getPetFunCfg()->petUnlockDic.contains(pet));
        // Without the third argument a lower level can't step in, so each pet needs a row for
        // level 10 itself.
        EXPECT_TRUE(TableManager::getPetData(pet, 10));
    }
    const auto chests = TableManager::getChestEquipCfg();
    for (int32_t island = 1; island <= 10; ++island) {
        EXPECT_GT(chests->getEquipCount(island, ItemType::EquipWoodenChest), 0);
        // The ids are numbers here but keys of a JSON object there, hence the conversion to a
        // string.
        for (int32_t id : chests->getEquipIds(island, ItemType::EquipMagicalChest))
            EXPECT_TRUE(TableManager::getEquipCfg()->configObject.contains(std::to_string(id))) << id;
    }
}

TEST_F(GameTables, TheTutorialHasAllItsDialogs) {
    for (int32_t id : {1, 2, 4, 5, 6, 7, 8, 9, 11, 12, 13, 14, 15, 16, 17, 18})
        EXPECT_TRUE(TableManager::GetGuideDialogById(id)) << id;
}

}  // namespace
