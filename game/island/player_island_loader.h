#pragma once

#include "game/island/island_loader_base.h"

struct Island;

// Loads the player's own island with its slot machine. It outlives the login scene.
class PlayerIslandLoader : public IslandLoaderBase {
public:
    static PlayerIslandLoader& Create();

    // False when a view can't be had.
    Later<bool> LoadPlayerIsland(const Island& island);
    Later<bool> LoadComingSoon();

    const Shared<TableIsland>& IslandTable() const { return _islandTable; }  // none after the last island

    // Each is handed over once.
    Ref<Object> ObtainSlotObj() { return std::exchange(_slotObj, nullptr); }
    Ref<Object> ObtainComingSoonIslandObj() { return std::exchange(_comingSoonIslandObj, nullptr); }

private:
    std::vector<BuildingLevelProperty*> GetNecessaryProperties(const IslandController& ctrl) const override;
    Flow<bool> _LoadIsland();
    Flow<bool> _LoadComingSoon();

    Shared<TableIsland> _islandTable;
    Ref<Object> _slotObj, _comingSoonIslandObj;
};
