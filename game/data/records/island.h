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

    IslandData ConvertToIslandData() const;  // nothing is built on one that doesn't list five buildings
};
