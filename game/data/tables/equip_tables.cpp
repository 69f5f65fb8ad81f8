/*
 * Answers questions about equipment chests straight from the JSON, searching it anew at each call.
 * Ids and counts both go through chest, which picks the island range first and then the chest
 * type.
 */
#include "game/data/tables/equip_tables.h"

const Json& TableChestEquip::chest(int32_t islandId, ItemType itemType) const {
    for (const Json& range : member(configObject, "equipChestsRanges")) {
        if (!IslandRange::of(member(range, "islandRange")).has(islandId)) continue;
        for (const Json& chest : member(range, "equipChests"))
            if (as<ItemType>(member(chest, "id")) == itemType) return chest;
        // The first range with the island decides, even if it lacks this chest; later ranges that
        // overlap it are not tried.
        break;
    }
    return member(nullptr, "");
}

List<int32_t> TableChestEquip::getEquipIds(int32_t islandId, ItemType itemType) const {
    return as<List<int32_t>>(member(chest(islandId, itemType), "equipIds"));
}

int32_t TableChestEquip::getEquipCount(int32_t islandId, ItemType itemType) const {
    return as<int32_t>(member(chest(islandId, itemType), "equipCount"));
}

List<int32_t> TableChestEquip::getUpgradeIslandIds() const {
    return as<List<int32_t>>(member(configObject, "upgradeIslandIds"));
}
