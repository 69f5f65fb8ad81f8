#pragma once

#include "engine/world/object.h"
#include "game/data/records/island_data.h"

class IslandController;
class IslandLoaderBase;

// Shows an island in one mode of the game.
class IslandManagerBase : public Component {
public:
    // Takes the loader's island, in place of the one it has. False when the loader holds none.
    bool Init(IslandLoaderBase& islandLoader);
    virtual void Release();  // with its object

protected:
    IslandData islandData;
    Ref<IslandController> _ctrl;

private:
    void DropIsland();
};
