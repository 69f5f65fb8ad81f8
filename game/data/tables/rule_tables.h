#pragma once

#include "game/data/tables/table.h"

// How the store shows its products: sections "coins", "spins" and so on, each by product key.
struct TableShop : TableObject<TableShop> {
    static constexpr std::string_view CONFIG_NAME = "shop";
};

// What depends on the island, such as how many shields a player can hold.
struct TableThreshold : TableObject<TableThreshold> {
    static constexpr std::string_view CONFIG_NAME = "game_threshold";
};

// The payouts of the quest slot's bonus wheel in hundredths, one for each result.
struct TableQuestBonusWheel : Record<TableQuestBonusWheel> {
    static constexpr std::string_view CONFIG_NAME = "quest_bonus_wheel";

    List<int32_t> winRates;
    const List<int32_t>& getWinRates() const { return winRates; }

    void keys(Keys& key) { key("winRates", winRates); }
    static Shared<TableQuestBonusWheel> LoadTables() { return Parse(findTable(CONFIG_NAME)); }
};

// Whose pictures robot players show.
struct TableFBIDs : Record<TableFBIDs> {
    static constexpr std::string_view CONFIG_NAME = "fbIds";

    List<Str> fbIds;

    void keys(Keys& key) { key("fbIds", fbIds); }
    static Shared<TableFBIDs> LoadTables() { return Parse(findTable(CONFIG_NAME)); }
};
