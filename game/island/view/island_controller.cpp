/*
 * Hands each call for the whole island on to its buildings. GetBuildingCtrl maps a type to its
 * field, and buildingControllerList collects those that exist, so the loops over that list need no
 * null check. Init and the list both accept a view that lacks some buildings.
 */
#include "game/island/view/island_controller.h"

#include "game/ui/guide/guide_util.h"

REGISTER_COMPONENT(IslandController);

void IslandController::Init(IslandData& data, IslandMode mode, int maxBuildingLevel) {
    for (BuildingType type : buildingTypes)
        if (auto* building = GetBuildingCtrl(type))
            building->Init(data.GetBuildingData(type), mode, maxBuildingLevel);
}

void IslandController::Refresh() {
    for (auto* building : buildingControllerList()) building->Refresh();
}

BuildingController* IslandController::GetBuildingCtrl(BuildingType type) const {
    // The order must follow the values of BuildingType, since the type is used as the index: 0
    // gives the house, 4 the vehicle. Other values are refused before the array is read.
    const std::array buildings{&house, &statue, &nature, &pet, &vehicle};
    const int index = static_cast<int>(type);
    return isBuildingType(index) ? buildings[index]->get() : nullptr;
}

std::vector<BuildingController*> IslandController::buildingControllerList() const {
    std::vector<BuildingController*> buildings;
    for (BuildingType type : buildingTypes)
        if (auto* building = GetBuildingCtrl(type)) buildings.push_back(building);
    return buildings;
}

void IslandController::refreshBuildingButtonStatus() {
    for (auto* building : buildingControllerList()) building->refreshButtonStatus();
    // This has to come after the loop, which may have switched the signs on again. Until that
    // guide step is finished, only the house can keep its quick signs.
    if (!GuideUtil::IsGuideFinished(GuideStep::AvatarAndName)) hideOtherBuildingButton();
}

void IslandController::hideQuickButton() {
    for (auto* building : buildingControllerList()) building->hideQuickButton();
}

void IslandController::hideOtherBuildingButton() {
    for (auto* building : buildingControllerList())
        if (building != house.get()) building->hideQuickButton();
}
