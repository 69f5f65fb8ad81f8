#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>

#include "game/data/records/island.h"

// What several features ask about an island.
struct IslandHelper {
    static bool FirstBuildingBuilt();  // false only on the first island while nothing stands on it

    // What the next level costs, or the repair of a damaged building.
    static constexpr std::int64_t NoPrice = -1;
    static std::int64_t GetPrice(const TableIsland* table, const IslandData::BuildingData& building);
    static std::int64_t Discounted(std::int64_t price, int percent);

    // Without discounts; none for an island that doesn't fit its table.
    static std::optional<std::array<std::int64_t, 5>> GetBuildingPrices(const Island& island);
    static int GetCanUpgradeBuildingNum();  // of the player's buildings, each by itself

    // A "1" or a "0" for each building.
    static std::string GetBuildingFixStatusStr(const IslandData& island);     // damaged
    static std::string GetBuildingAttackStatusStr(const IslandData& island);  // attackable
};
