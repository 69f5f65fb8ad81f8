#include "game/island/target_island_loader.h"

#include "game/data/records/island.h"
#include "game/island/view/island_controller.h"

TargetIslandLoader& TargetIslandLoader::Create() {
    return Object::create("TargetIslandLoader").add<TargetIslandLoader>();
}

Later<bool> TargetIslandLoader::LoadTargetIsland(const Island& island, bool isAttack) {
    _islandData = island.ConvertToIslandData();
    return Start(_LoadIsland(isAttack ? Need::ToAttack : Need::ToLookAt));
}

Flow<bool> TargetIslandLoader::_LoadIsland(Need need) {
    co_await Download(need);
    _islandObj = co_await LoadView(_islandData.Name, false);
    if (_islandObj) InitIslandTextures();
    co_return static_cast<bool>(_islandObj);
}

// What stands there, and what an attack can turn it into.
std::vector<BuildingLevelProperty*> TargetIslandLoader::GetNecessaryProperties(
    const IslandController& ctrl) const {
    std::vector<BuildingLevelProperty*> pictures;
    const auto add = [&](const Object& holder) {
        for (auto* picture : holder.allInChildren<BuildingLevelProperty>()) pictures.push_back(picture);
    };
    for (BuildingType type : buildingTypes) {
        const BuildingController* building = ctrl.GetBuildingCtrl(type);
        const IslandData::BuildingData& data = _islandData.GetBuildingData(type);
        if (!building) continue;
        for (const auto& level : building->levelCtrls) {
            const bool stands = level->level == data.Level;
            if (stands && !data.Damaged) add(*level->normalObj);
            if (stands || (data.Damaged && level->level == data.Level - 1)) add(*level->damagedObj);
        }
    }
    return pictures;
}
