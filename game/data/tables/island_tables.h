#pragma once

#include "game/data/tables/table.h"

enum class BuildingType : int32_t { None = -1, House, Statue, Nature, Pet, Vehicle };

// A building of an island. Prices and stars go by level; a price of -1 means that the level has none.
struct TableBuilding : TableRow<TableBuilding> {
    int32_t id = 0;
    BuildingType type{};
    List<int64_t> prices;
    List<int64_t> fixPrices;
    List<int32_t> stars;

    void keys(Keys& key) { key("type", type)("prices", prices)("fixPrices", fixPrices)("stars", stars); }

    static const Rows<TableBuilding>& LoadTables();  // samples to try things with, the same for every island
    static Rows<TableBuilding> GetBuildings(int32_t islandId);
};

// An island as the server describes it.
struct TableIsland : Record<TableIsland> {
    static constexpr int32_t DEFAULT_BUILDING_NUM = 5;

    int32_t id = 0;
    Str name;  // also of its content
    Rows<TableBuilding> buildings;
    int32_t maxBuildingLevel = 0;
    int32_t badge = 0;
    int32_t rewardLevel = 0;  // of the box for finishing it: 0 the plain one

    void keys(Keys& key) {
        key("id", id)("name", name)("maxBuildingLevel", maxBuildingLevel)("badge", badge);
        key("rewardLevel", rewardLevel)("buildings", buildings);
    }

    Shared<TableBuilding> GetBuilding(BuildingType buildingType) const;
    Shared<TableBuilding> GetBuilding(int32_t buildingId) const;
};

// How an island is called in the player's language.
struct TableIslandExtra : RowTable<TableIslandExtra, findTableInLanguage> {
    static constexpr std::string_view CONFIG_NAME = "island_extra";

    int32_t id = 0;
    Str name;
    Str displayName;

    void keys(Keys& key) { key("id", id)("name", name)("displayName", displayName); }

    // One for each island of the server's list; a name that comes again takes its second name from
    // island_extra2.
    static Rows<TableIslandExtra> Parse(const Json& json);
};
