/*
 * Ties one percentage to a list of building types and answers price questions from both. The
 * static percent lookup finds the open event and asks it about one building type, so a caller
 * needs no event object and gets 0 when there is none. A click on the entrance opens an
 * introduction screen whose texts come from the same two values, and its button leads to the
 * island.
 */
#include "game/activities/boosts/island_mania_activity.h"

#include <algorithm>

#include "game/activities/activity_screens.h"
#include "game/activities/small_event_holders.h"
#include "game/app/game_manager.h"
#include "game/data/records/activity_type.h"
#include "game/ui/locale/locale_manager.h"

static const ActivityClass<IslandManiaActivity> islandManiaClass{ActivityType::ISLAND_MANIA};

class IslandManiaIntroduceController : public Introduction<IslandManiaActivity, IslandManiaIntroduceHelper> {
    void refreshUI(View& view, const IslandManiaActivity& mania) override;
    void onClick() override;
};

void IslandManiaIntroduceController::refreshUI(View& view, const IslandManiaActivity& mania) {
    // The node for the entire island shows only when the configured list has exactly this many
    // entries.
    constexpr std::size_t allBuildings = 5;
    view.discountLabel->setText(LocaleManager::LFormat(EnumTextKey::island_mania_discount,
                                                       LocaleManager::Percent(mania.getDiscountPercent())));
    view.entireNode->setActive(mania.getBuildingTypes().size() == allBuildings);
    view.buildingLabel->setText(LocaleManager::L(EnumTextKey::island_mania_entire_island));
    view.tipLabel->setText(LocaleManager::L(EnumTextKey::island_mania_desc_hurry));
    view.tipLabel2->setText(
        LocaleManager::LFormat(EnumTextKey::island_mania_desc_from, mania.getStartIsland()));
    view.buttonLabel->setText(LocaleManager::L(EnumTextKey::island_mania_button_build));
}

void IslandManiaIntroduceController::onClick() {
    GameManager::Instance().SwitchToIsland(true);
    Close();
}

bool IslandManiaActivity::isIslandManiaOpen() {
    return ActivityManager::Instance().getActivityByType(ActivityType::ISLAND_MANIA);
}

int IslandManiaActivity::getIslandManiaPercent(BuildingType buildingType) {
    const auto* mania = ActivityManager::getOpen<IslandManiaActivity>(ActivityType::ISLAND_MANIA);
    return mania ? mania->getBuildingDiscount(buildingType) : 0;
}

bool IslandManiaActivity::isBuildingTypeDiscount(BuildingType buildingType) const {
    return std::ranges::count(buildingTypes, buildingType) > 0;
}

// With 20 percent on two listed types, either of them gives 20 and any other type gives 0.
int IslandManiaActivity::getBuildingDiscount(BuildingType buildingType) const {
    return isBuildingTypeDiscount(buildingType) ? discountPercent : 0;
}

void IslandManiaActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    // Both values sit under discountConfig. Until they are read the percent is 0 and the list is
    // empty, so no building is discounted.
    Keys(config).in("discountConfig")("discountPercent", discountPercent)("buildingTypes", buildingTypes);
}

void IslandManiaActivity::onEntranceClicked() { introduce<IslandManiaIntroduceController>(*this); }
