/*
 * Registers the tournament's view holders as components; TournamentListHelper isn't among them, as
 * it only serves as a base.
 */
#include "game/activities/tournament/tournament_holders.h"

REGISTER_COMPONENT(TournamentEntranceHelper);
REGISTER_COMPONENT(TournamentIntroduceHelper);
REGISTER_COMPONENT(TournamentMainHelper);
REGISTER_COMPONENT(TournamentEndHelper);
REGISTER_COMPONENT(TournamentMainCellHelper);
REGISTER_COMPONENT(TournamentProgressHelper);
REGISTER_COMPONENT(TournamentFinalRewardHelper);
