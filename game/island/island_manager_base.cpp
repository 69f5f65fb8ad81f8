#include "game/island/island_manager_base.h"

#include "engine/base/log.h"
#include "game/analytics/log_manager.h"
#include "game/content/res_manager.h"
#include "game/island/island_controller.h"
#include "game/island/island_loader_base.h"

bool IslandManagerBase::Init(IslandLoaderBase& islandLoader) {
    const Ref<Object> view = islandLoader.ObtainIslandObj();
    if (!view) {
        logError("[IslandManagerBase] InitIsland(): islandObj is null, this should never happen.");
        LogManager::Instance().logError("InitIslandException",
                                        "island:" + islandLoader.Data().Name + ",param:2");
        return false;
    }
    DropIsland();
    islandData = islandLoader.Data();
    view->setParent(&object());
    view->setActive(true);
    _ctrl = view->getOrAdd<IslandController>();
    _ctrl->Init(islandData);
    return true;
}

void IslandManagerBase::DropIsland() {
    if (!_ctrl) return;
    _ctrl->object().destroy();
    if (ResManager::InstanceExists()) ResManager::Instance().UnloadIslandBundle(islandData.Name);
}

void IslandManagerBase::Release() {
    DropIsland();
    object().destroy();
}
