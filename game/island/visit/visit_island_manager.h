#pragma once

#include "game/island/target_island_manager_base.h"

// The visit: another player's island, only to look at.
class VisitIslandManager : public TargetIslandManagerBase {
public:
    void OnShow() override;

private:
    void InitIsland() override;
};
