#include "game/activities/battle_pass/battle_pass_activity.h"

#include "game/core/not_built.h"

void BattlePassActivity::updateCardGetTask(int32_t) { notBuilt(Feature::BattlePass); }

void BattlePassActivity::updateCostSpinTask(int32_t) { notBuilt(Feature::BattlePass); }
void BattlePassActivity::updateFeedPetTask(int32_t) { notBuilt(Feature::BattlePass); }

void BattlePassActivity::updateBuildNumTask(int32_t) { notBuilt(Feature::BattlePass); }
