/*
 * Both factories report the offers feature as not built and return an empty reference, so no icon
 * appears.
 */
#include "game/store/offers/pack_entrances.h"

#include "game/core/not_built.h"

Ref<AchievementPackEntranceController> AchievementPackEntranceController::CreateEntranceIcon() {
    notBuilt(Feature::Offers);
    return {};
}

Ref<TriggerPackEntranceController> TriggerPackEntranceController::createPackIcon(
    std::shared_ptr<TriggerProduct>) {
    notBuilt(Feature::Offers);
    return {};
}
