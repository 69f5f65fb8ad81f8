/*
 * Answers questions about the buildings of an island from its data and the tables: prices,
 * upgrades within the player's means, and status strings. GetPrice is the base of the price
 * methods and returns NoPrice for what can't be bought; Discounted hands that value on, and the
 * count of upgrades leaves it out.
 */
#include "game/island/island_helper.h"

#include <algorithm>

#include "engine/base/log.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"

static const Island* playersIsland() {
    const auto& profile = KProfileManager::Instance().Profile();
    return profile ? profile->island.get() : nullptr;
}

static std::string statusOf(const IslandData& island, bool IslandData::BuildingData::*flag) {
    std::string status;
    for (BuildingType type : buildingTypes) status += island.GetBuildingData(type).*flag ? '1' : '0';
    return status;
}

bool IslandHelper::FirstBuildingBuilt() {
    const Island* island = playersIsland();
    if (!island) return false;
    return island->id != 1 ||
           std::ranges::any_of(buildingTypes, [=](BuildingType type) { return island->valueOf(type) != 0; });
}

std::int64_t IslandHelper::GetPrice(const TableIsland* table, const IslandData::BuildingData& building) {
    const auto row = table ? table->GetBuilding(building.Type) : nullptr;
    if (!row) return NoPrice;
    const auto& prices = building.Damaged ? row->fixPrices : row->prices;
    // From level 2 to 3 costs prices[2], but the repair at level 2 costs fixPrices[1]. A damaged
    // building of level 0 gives -1, and a finished one an index past the end; both end as NoPrice.
    const int index = building.Damaged ? building.Level - 1 : building.Level;
    return index >= 0 && index < std::ssize(prices) ? std::max(prices[index], NoPrice) : NoPrice;
}

std::int64_t IslandHelper::Discounted(std::int64_t price, int percent) {
    if (price == NoPrice) return NoPrice;
    const int share = 100 - std::clamp(percent, 0, 100);
    // With 250 and 30 percent off, share is 70: 2 * 70 + 50 * 70 / 100 = 140 + 35 = 175. Fractions
    // are cut off.
    return price / 100 * share + price % 100 * share / 100;  // in two steps, so that no price overflows
}

std::optional<std::array<std::int64_t, 5>> IslandHelper::GetBuildingPrices(const Island& island) {
    const auto table = TableManager::GetIslandById(island.id);
    if (!table) return std::nullopt;
    std::array<std::int64_t, 5> prices{};
    for (int i = 0; i < std::ssize(island.buildings); ++i) {
        const auto type = static_cast<BuildingType>(i);
        // One building that the table doesn't know voids the whole list. If the island has fewer
        // than five buildings, the remaining prices stay 0, which GetCanUpgradeBuildingNum doesn't
        // count.
        if (!isBuildingType(i) || !table->GetBuilding(type)) {
            logError("[IslandHelper] GetBuildingPrices(): island {} has no building {}", island.id, i);
            return std::nullopt;
        }
        prices[i] = GetPrice(table.get(), IslandData::BuildingData::ConvertFrom(type, island.buildings[i]));
    }
    return prices;
}

int IslandHelper::GetCanUpgradeBuildingNum() {
    const Island* island = playersIsland();
    const auto prices = island ? GetBuildingPrices(*island) : std::nullopt;
    if (!prices) return 0;
    const std::int64_t coins = KProfileManager::Instance().Coins();
    // Prices aren't added up: with 100 coins, 60 and 70 both count.
    return static_cast<int>(
        std::ranges::count_if(*prices, [=](std::int64_t price) { return price > 0 && price <= coins; }));
}

std::string IslandHelper::GetBuildingFixStatusStr(const IslandData& island) {
    return statusOf(island, &IslandData::BuildingData::Damaged);
}

std::string IslandHelper::GetBuildingAttackStatusStr(const IslandData& island) {
    return statusOf(island, &IslandData::BuildingData::Attackable);
}
