#pragma once

#include <array>
#include <string>

#include "game/data/tables/island_tables.h"

// An island as its views see it: five buildings, each with a level and perhaps damaged.
class IslandData {
public:
    struct BuildingData {
        int Level = 0;  // 0: not built
        bool Damaged = false;
    };

    int Id = 1;
    std::string Name;

    const BuildingData& GetBuildingData(BuildingType type) const {
        return buildings_[static_cast<int>(type)];
    }
    BuildingData& GetBuildingData(BuildingType type) { return buildings_[static_cast<int>(type)]; }

private:
    std::array<BuildingData, 5> buildings_;
};
