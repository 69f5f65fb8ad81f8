/*
 * Declares a timed event that discounts some building types, with static questions for callers
 * that hold no event and member ones for those that do.
 */
#pragma once

#include "game/activities/activity_base.h"

// The fixed underlying type lets the list below be declared without the enumerators.
enum class BuildingType : int32_t;

// While it is open, building and repairing cost less.
class IslandManiaActivity : public ActivityBase {
public:
    static bool isIslandManiaOpen();
    static int getIslandManiaPercent(BuildingType buildingType);  // 0 while none is open

    int getDiscountPercent() const { return discountPercent; }
    const List<BuildingType>& getBuildingTypes() const { return buildingTypes; }
    bool isBuildingTypeDiscount(BuildingType buildingType) const;
    int getBuildingDiscount(BuildingType buildingType) const;

    void onInit(const Json& config) override;
    void onEntranceClicked() override;
    bool showRedDot() const override { return true; }

private:
    int discountPercent = 0;
    List<BuildingType> buildingTypes;
};
