/*
 * Registers the view holders of the betting screen, its tickets and its popups as components.
 */
#include "game/activities/match_betting/world_cup_holders.h"

REGISTER_COMPONENT(WorldCupMainHelper);
REGISTER_COMPONENT(WorldCupCellHelper);
REGISTER_COMPONENT(WorldCupFinishCellHelper);
REGISTER_COMPONENT(WorldCupBetCellHelper);
REGISTER_COMPONENT(WorldCupBetHelper);
REGISTER_COMPONENT(WorldCupClaimHelper);
