#pragma once

#include "game/data/records/island_data.h"
#include "game/data/records/record.h"

// An island as the server sends it: a number for each building, its level, with 10 more when it is damaged.
struct Island : Record<Island> {
    int32_t id = 0;
    Str name;  // of its content
    List<int32_t> buildings;
    int32_t buildingCount = 0;  // builds and repairs made
    int32_t badge = 0;

    void keys(Keys& key) {
        key("id", id)("name", name);
        if (key.reading() || !buildings.missing()) key("buildings", buildings);
        key("buildingCount", buildingCount, When::ReadOnly)("badge", badge, When::ReadOnly);
    }

    // The server's numbers. Nothing is built on an island that doesn't list five buildings.
    int32_t valueOf(BuildingType type) const;
    int32_t houseLevel() const { return valueOf(BuildingType::House); }
    int32_t statueLevel() const { return valueOf(BuildingType::Statue); }
    int32_t natureLevel() const { return valueOf(BuildingType::Nature); }
    int32_t petLevel() const { return valueOf(BuildingType::Pet); }
    int32_t vehicleLevel() const { return valueOf(BuildingType::Vehicle); }
    int32_t getIslandBuildCount() const;  // all levels; a damaged building counts one less
    IslandData ConvertToIslandData() const;

    void AddBuildCount();
    void Reset();  // to the first island, with nothing built
};
