#include "game/island/player_island_loader.h"

#include "game/content/res_manager.h"
#include "game/core/constants.h"
#include "game/data/records/island.h"

PlayerIslandLoader& PlayerIslandLoader::Create() {
    Object& object = Object::create("PlayerIslandLoader");
    object.keepAcrossScenes();
    return object.add<PlayerIslandLoader>();
}

Later<bool> PlayerIslandLoader::LoadPlayerIsland(const Island& island) {
    _islandData = island.ConvertToIslandData();
    return Start(_LoadIsland());
}

Later<bool> PlayerIslandLoader::LoadComingSoon() { return Start(_LoadComingSoon()); }

Flow<bool> PlayerIslandLoader::_LoadIsland() {
    const std::string& name = _islandData.Name;
    ResManager& content = ResManager::Instance();
    if (!content.IsIslandPrefabExists(name, false) || !content.IsIslandPrefabExists(name, true))
        co_await Download(Need::Whole);
    _islandObj = co_await LoadView(name, false);
    if (_islandObj) _slotObj = co_await LoadView(name, true);
    co_return _islandObj&& _slotObj;
}

Flow<bool> PlayerIslandLoader::_LoadComingSoon() {
    _comingSoonIslandObj = co_await LoadView(std::string(Constants::COMMING_SOON_ISLAND_NAME), false);
    co_return static_cast<bool>(_comingSoonIslandObj);
}
