#pragma once

#include <array>
#include <string>
#include <string_view>

#include "game/data/tables/island_tables.h"

// In the order of the server's lists.
inline constexpr std::array buildingTypes{BuildingType::House, BuildingType::Statue, BuildingType::Nature,
                                          BuildingType::Pet, BuildingType::Vehicle};
inline bool isBuildingType(int number) { return number >= 0 && number < std::ssize(buildingTypes); }

// How buildings are called in keys, pictures and logs; empty for what is no building.
struct BuildingNameDef {
    static std::string_view GetName(BuildingType type);  // "House"
    static std::string GetLowerName(BuildingType type);  // "house"
};

// An island as its views see it: five buildings, each with a level and perhaps damaged.
class IslandData {
public:
    struct BuildingData {
        int Level = 0;  // 0: not built
        bool Damaged = false;
        bool Attackable = false;  // there is something left to break
        BuildingType Type = BuildingType::None;

        // From the server's number: the level, with 10 more when it is damaged.
        static BuildingData ConvertFrom(BuildingType type, int value);
        void SetLevel(int value);
        void Reset();
    };

    IslandData();
    void Reset();  // to the first island, with nothing built

    int Id = 1;
    std::string Name;

    // Of one of `buildingTypes`.
    const BuildingData& GetBuildingData(BuildingType type) const {
        return buildings_.at(static_cast<int>(type));
    }
    BuildingData& GetBuildingData(BuildingType type) { return buildings_.at(static_cast<int>(type)); }

private:
    std::array<BuildingData, buildingTypes.size()> buildings_;
};
