/*
 * Loads the player's island and then its slot machine, keeping each view until it is handed over;
 * the coming-soon view has a flow of its own. LoadPlayerIsland() must fill in the data before it
 * starts the flow, which takes the island's name from there.
 */
#include "game/island/player_island_loader.h"

#include "game/analytics/log_manager.h"
#include "game/core/constants.h"
#include "game/data/records/island.h"
#include "game/data/table_manager.h"
#include "game/island/view/island_controller.h"

PlayerIslandLoader& PlayerIslandLoader::Create() {
    Object& object = Object::create("PlayerIslandLoader");
    object.keepAcrossScenes();
    return object.add<PlayerIslandLoader>();
}

Later<bool> PlayerIslandLoader::LoadPlayerIsland(const Island& island) {
    _islandData = island.ConvertToIslandData();
    _islandTable = TableManager::GetIslandById(island.id);
    return Start(_LoadIsland());
}

Later<bool> PlayerIslandLoader::LoadComingSoon() { return Start(_LoadComingSoon()); }

Flow<bool> PlayerIslandLoader::_LoadIsland() {
    const std::string& name = _islandData.Name;
    // One yes is enough to download the whole.
    if (CheckNeedDownloadIsland(false) || CheckNeedDownloadIsland(true)) co_await Download(Need::Whole);
    // A download that didn't help is only logged here. LoadView() still gets its try, and an empty
    // result from it ends the flow.
    if (CheckNeedDownloadIsland(false))
        LogManager::Instance().logError("LoadIslandError", "load island error : " + name, name);
    _islandObj = co_await LoadView(name, false);
    if (!_islandObj) co_return false;
    InitIslandTextures();
    _slotObj = co_await LoadView(name, true);
    // The result is false here although the island's view was loaded and is still held.
    if (!_slotObj) co_return false;
    IconAtlasOf(name);
    co_return true;
}

std::vector<BuildingLevelProperty*> PlayerIslandLoader::GetNecessaryProperties(
    const IslandController& ctrl) const {
    return ctrl.object().allInChildren<BuildingLevelProperty>();
}

Flow<bool> PlayerIslandLoader::_LoadComingSoon() {
    _comingSoonIslandObj = co_await LoadView(std::string(Constants::COMMING_SOON_ISLAND_NAME), false);
    co_return static_cast<bool>(_comingSoonIslandObj);
}
