#pragma once

#include <vector>

#include "game/island/view/building_controller.h"

// The root of an island's view: five plots, a target over each of them, and the spots that a raid digs.
// Targets and spots are hidden until a mode shows them.
class IslandController : public IslandObjBase {
public:
    void Init(IslandData& data, IslandMode mode, int maxBuildingLevel);
    void Refresh();

    BuildingController* GetBuildingCtrl(BuildingType type) const;  // none when the template lacks it
    std::vector<BuildingController*> buildingControllerList() const;

    void refreshBuildingButtonStatus();
    void hideQuickButton();
    void hideOtherBuildingButton();  // than the house's

    Fields<IslandTargetButton> attackButtons{this, "attackButtons"};
    Fields<RaidController> raidCtrls{this, "raidCtrls"};

private:
    Field<BuildingController> house{this, "house"};
    Field<BuildingController> statue{this, "statue"};
    Field<BuildingController> nature{this, "nature"};
    Field<BuildingController> pet{this, "pet"};
    Field<BuildingController> vehicle{this, "vehicle"};
};
