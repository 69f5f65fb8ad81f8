#pragma once

#include "engine/assets/assets.h"
#include "engine/world/object.h"
#include "game/data/records/island_data.h"

class BuildingController;
class IslandController;
class IslandLoaderBase;

// Shows an island in one mode of the game.
class IslandManagerBase : public Component {
public:
    // Takes the loader's island, in place of the one it has. False when the loader holds none.
    virtual bool Init(IslandLoaderBase& islandLoader);
    virtual void Release();  // with its object and its loader

    BuildingController* GetBuildingCtrl(BuildingType type) const;  // none for what the island lacks
    void RefreshBuilding(BuildingController* building);            // from its data, with its smoke
    void RefreshBuildings();
    Ref<Atlas> GetShopIconAtlas() const;

protected:
    virtual void InitIsland() = 0;  // the mode's own preparation of `_ctrl`
    virtual void InitExtraAnims();  // water and fish

    IslandData islandData;
    std::string islandName;  // of the view
    Ref<IslandController> _ctrl;
    Ref<IslandLoaderBase> _islandLoader;

private:
    void DropIsland();

    Ref<Template> damagedEffect;
};
