/*
 * Registers the treasure hunt's view holders as components; a further holder needs its own line
 * here.
 */
#include "game/activities/treasure_hunt/treasure_holders.h"

REGISTER_COMPONENT(TreasureLevelItem);
REGISTER_COMPONENT(TreasureMainHelper);
REGISTER_COMPONENT(TreasureJarHelper);
REGISTER_COMPONENT(TreasureRewardPopHelper);
REGISTER_COMPONENT(TreasureTipHelper);
REGISTER_COMPONENT(TreasureEntranceHelper);
REGISTER_COMPONENT(TreasureIntroduceHelper);
