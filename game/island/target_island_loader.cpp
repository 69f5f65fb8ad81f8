/*
 * Turns another player's island record into a loaded view. LoadTargetIsland stores the converted
 * data and starts one flow, which downloads what the need asks for, loads the view and then sets
 * up its textures. GetNecessaryProperties reads the same stored data to pick the pictures, so the
 * data has to be in place before the flow starts.
 */
#include "game/island/target_island_loader.h"

#include "game/data/records/island.h"
#include "game/island/view/island_controller.h"

TargetIslandLoader& TargetIslandLoader::Create() {
    return Object::create("TargetIslandLoader").add<TargetIslandLoader>();
}

Later<std::string> TargetIslandLoader::LoadTargetIsland(const Island& island, bool isAttack) {
    _islandData = island.ConvertToIslandData();
    return Start(_LoadIsland(isAttack ? Need::ToAttack : Need::ToLookAt));
}

// Buildings whose pictures are missing look as in the template.
Flow<std::string> TargetIslandLoader::_LoadIsland(Need need) {
    const DownloadEnd end = co_await Download(need);
    // A failed download does not end the load by itself: its error goes back only when the check
    // returns true as well. Otherwise the flow goes on to load the view.
    if (!end.succeeded() && CheckNeedDownloadIsland(false)) co_return end.error;
    _islandObj = co_await LoadView(_islandData.Name, false);
    if (!_islandObj) co_return DownloadHelper::failedText();
    InitIslandTextures();
    co_return "";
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
            // A whole building at Level 3 gives both pictures of level 3. A damaged one at Level 3
            // gives the damaged pictures of levels 3 and 2, and no whole one.
            if (stands && !data.Damaged) add(*level->normalObj);
            if (stands || (data.Damaged && level->level == data.Level - 1)) add(*level->damagedObj);
        }
    }
    return pictures;
}
