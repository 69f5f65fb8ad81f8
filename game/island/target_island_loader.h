#pragma once

#include "game/island/island_loader_base.h"

struct Island;

// Loads another player's island, with only the pictures that its buildings need.
class TargetIslandLoader : public IslandLoaderBase {
public:
    static TargetIslandLoader& Create();
    Later<bool> LoadTargetIsland(const Island& island, bool isAttack);  // false when its view can't be had

private:
    std::vector<BuildingLevelProperty*> GetNecessaryProperties(const IslandController& ctrl) const override;
    Flow<bool> _LoadIsland(Need need);
};
