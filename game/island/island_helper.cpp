#include "game/island/island_helper.h"

#include <algorithm>

#include "game/data/profile_manager.h"

bool IslandHelper::FirstBuildingBuilt() {
    const Island& island = *KProfileManager::Instance().Profile()->island;
    return island.id != 1 || std::ranges::any_of(island.buildings, [](int value) { return value != 0; });
}
