#pragma once

#include "game/data/records/item.h"
#include "game/data/tables/table.h"

// The equipment of the merge board: an object for each equipment id.
struct TableEquip : TableObject<TableEquip> {
    static constexpr std::string_view CONFIG_NAME = "equip";
};

// What the equipment chests give on which islands.
struct TableChestEquip : TableObject<TableChestEquip> {
    static constexpr std::string_view CONFIG_NAME = "chest_equip";

    List<int32_t> getEquipIds(int32_t islandId, ItemType itemType) const;
    int32_t getEquipCount(int32_t islandId, ItemType itemType) const;
    List<int32_t> getUpgradeIslandIds() const;  // where the chests get better

private:
    const Json& chest(int32_t islandId, ItemType itemType) const;
};
