#include "game/activities/egg_raids/raid_egg_get_controller.h"

#include "game/core/not_built.h"

Flow<> RaidEggGetController::createAndPopup(std::shared_ptr<Item>, int) {
    notBuilt(Feature::EggRaids);
    co_return;
}
