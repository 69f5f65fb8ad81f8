#include "game/data/records/island.h"

#include "game/core/constants.h"

IslandData Island::ConvertToIslandData() const {
    IslandData data;
    data.Id = id;
    data.Name = name;
    if (buildings.size() != Constants::BUILDING_NUM) return data;
    for (int type = 0; type < Constants::BUILDING_NUM; ++type)
        data.GetBuildingData(static_cast<BuildingType>(type)) = {buildings[type] % 10, buildings[type] > 10};
    return data;
}
