#include "game/activities/match_betting/world_cup_activity.h"

#include "game/core/not_built.h"

void WorldCupActivity::updateOddsInfo(const Map<int32_t, Shared<OddsInfo>>&) {
    notBuilt(Feature::MatchBetting);
}
