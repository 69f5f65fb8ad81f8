/*
 * Shows a loaded island and keeps its buildings in step with their data. Init takes the view from
 * a loader, drops the island shown before, lets the derived class prepare the new one and adds the
 * effects. Release undoes this and destroys the object as well.
 */
#include "game/island/island_manager_base.h"

#include "engine/base/log.h"
#include "game/analytics/log_manager.h"
#include "game/content/res_manager.h"
#include "game/island/island_loader_base.h"
#include "game/island/view/island_controller.h"

static Ref<Template> islandEffect(std::string_view name) {
    return ResManager::Instance().loadShareAnimPrefab("island_effect", name);
}

bool IslandManagerBase::Init(IslandLoaderBase& islandLoader) {
    // This empties the loader, so a second Init with the same one fails. The check comes before
    // DropIsland, so a failed call leaves the present island standing.
    const Ref<Object> view = islandLoader.ObtainIslandObj();
    if (!view) {
        logError("[IslandManagerBase] InitIsland(): islandObj is null, this should never happen.");
        LogManager::Instance().logError("InitIslandException",
                                        "island:" + islandLoader.Data().Name + ",param:2");
        return false;
    }
    // Has to run before islandName changes, because it unloads the bundle by that name.
    DropIsland();
    _islandLoader = islandLoader;
    islandData = islandLoader.Data();
    islandName = islandData.Name;
    damagedEffect = islandEffect("yanwu");
    view->setParent(&object());
    view->moveToBack();
    view->setActive(true);
    _ctrl = view->getOrAdd<IslandController>();
    InitIsland();
    InitExtraAnims();
    return true;
}

void IslandManagerBase::InitExtraAnims() {
    // An island without this holder gets neither fish nor water.
    Object* fishHolder = _ctrl->object().findBelow("FishHolder");
    if (!fishHolder) return;
    if (const auto fish = islandEffect("yu")) fish->instantiate(fishHolder, Template::Place::Reset);
    if (const auto water = islandEffect("island_water"))
        water->instantiate(&_ctrl->object(), Template::Place::Reset);
}

BuildingController* IslandManagerBase::GetBuildingCtrl(BuildingType type) const {
    return _ctrl ? _ctrl->GetBuildingCtrl(type) : nullptr;
}

void IslandManagerBase::RefreshBuilding(BuildingController* building) {
    if (!building) return;
    building->Refresh();
    const IslandData::BuildingData& data = building->Data();
    for (const auto& level : building->levelCtrls) {
        // Only the current level of a damaged building smokes, and only from level 2 on. The other
        // levels are passed nullptr at each refresh, so smoke isn't left on a level that has been
        // passed.
        const bool smokes = level->level == data.Level && data.Damaged && data.Level >= 2;
        level->Smoke(smokes ? damagedEffect : nullptr);
    }
}

void IslandManagerBase::RefreshBuildings() {
    for (BuildingType type : buildingTypes) RefreshBuilding(GetBuildingCtrl(type));
}

Ref<Atlas> IslandManagerBase::GetShopIconAtlas() const { return IslandLoaderBase::IconAtlasOf(islandName); }

void IslandManagerBase::DropIsland() {
    if (!_ctrl) return;
    _ctrl->Release();
    // At shutdown the resource manager may already be gone.
    if (ResManager::InstanceExists()) ResManager::Instance().UnloadIslandBundle(islandName);
}

void IslandManagerBase::Release() {
    DropIsland();
    if (_islandLoader) _islandLoader->Release();
    object().destroy();
}
