#include "game/activities/voyage/voyage_treasure_activity.h"

#include "game/core/not_built.h"

bool VoyageTreasureActivity::enterVoygeTreasure(bool) {
    notBuilt(Feature::Voyage);
    return false;
}
