#include "game/island/target_island_loader.h"

#include "game/data/records/island.h"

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
    co_return static_cast<bool>(_islandObj);
}
