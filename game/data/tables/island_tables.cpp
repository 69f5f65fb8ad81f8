/*
 * Supplies building rows and finds buildings within an island, and builds the list of island names
 * to show. That list follows the order of the islands kept by TableManager, which must be set
 * before Parse runs.
 */
#include "game/data/tables/island_tables.h"

#include <algorithm>
#include <map>

#include "game/data/table_manager.h"

// Built once, at the first call, and shared by later callers, so a change to a row would show
// everywhere.
const Rows<TableBuilding>& TableBuilding::LoadTables() {
    static const Rows<TableBuilding> samples = [] {
        Rows<TableBuilding> rows = std::vector<Shared<TableBuilding>>();
        const BuildingType types[] = {BuildingType::Vehicle, BuildingType::Pet, BuildingType::House,
                                      BuildingType::Statue, BuildingType::Nature};
        for (int32_t i = 0; i < 10; ++i) {
            auto& row = rows.emplace_back(std::make_shared<TableBuilding>());
            // Ids 101 to 105 each occur twice, with the same type both times: i = 2 and i = 7 both
            // give 103, a House.
            row->id = 101 + i % 5;
            row->type = types[i % 5];
            row->prices = {2, 4, 6, 8};
            row->fixPrices = {1, 3, 5, 7};
        }
        return rows;
    }();
    return samples;
}

Rows<TableBuilding> TableBuilding::GetBuildings(int32_t islandId) {
    Rows<TableBuilding> found = std::vector<Shared<TableBuilding>>();
    std::ranges::copy_if(LoadTables(), std::back_inserter(found),
                         [&](const auto& building) { return building->id / 100 == islandId; });
    return found;
}

Shared<TableBuilding> TableIsland::GetBuilding(BuildingType buildingType) const {
    const auto found = std::ranges::find(buildings, buildingType, &TableBuilding::type);
    return found == buildings.end() ? nullptr : *found;
}

Shared<TableBuilding> TableIsland::GetBuilding(int32_t buildingId) const {
    const auto found = std::ranges::find(buildings, buildingId, &TableBuilding::id);
    return found == buildings.end() ? nullptr : *found;
}

Rows<TableIslandExtra> TableIslandExtra::Parse(const Json& json) {
    const Rows<TableIslandExtra> firstNames = as<Rows<TableIslandExtra>>(json);
    const List<Str>& islands = TableManager::getIslandList();
    // Without an island list there is no order to follow, so the rows are returned as read.
    if (json.is_null() || islands.empty()) return firstNames;

    const Rows<TableIslandExtra> laterNames =
        as<Rows<TableIslandExtra>>(findTableInLanguage("island_extra2"));
    std::map<std::string, int> seen;
    Rows<TableIslandExtra> shown = std::vector<Shared<TableIslandExtra>>();
    for (const Str& name : islands) {
        // Counts how often a name has come up. For the list A, B, A the third entry takes its
        // display name from the later names, if that table exists.
        const bool again = seen[name]++ > 0;
        const auto& names = again && !laterNames.missing() ? laterNames : firstNames;
        const auto found = std::ranges::find(names, name, &TableIslandExtra::name);

        auto& row = shown.emplace_back(std::make_shared<TableIslandExtra>());
        // The id is the place in the list, counted from 1, so GetIslandExtraById finds islands by
        // position.
        row->id = static_cast<int32_t>(shown.size());
        row->name = name;
        // A name without a row is shown as it stands, which keeps the positions of the islands
        // after it right.
        row->displayName = found == names.end() ? name : (*found)->displayName;
    }
    return shown;
}
