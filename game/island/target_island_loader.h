#pragma once

#include "game/island/island_loader_base.h"

struct Island;

// Loads another player's island, with only the pictures that its buildings need.
class TargetIslandLoader : public IslandLoaderBase {
public:
    static TargetIslandLoader& Create();
    // The answer is empty, or a text for the player when its view can't be had.
    Later<std::string> LoadTargetIsland(const Island& island, bool isAttack);

private:
    std::vector<BuildingLevelProperty*> GetNecessaryProperties(const IslandController& ctrl) const override;
    Flow<std::string> _LoadIsland(Need need);
};
