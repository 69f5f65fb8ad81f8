#pragma once

#include "game/data/records/pass_rules.h"

class Realm;
struct Player;

// Counts a deed for the player's open battle pass, if there is one. Spins, attacks, raids and builds count by
// themselves; the route of any other deed ends with `tellChangedEvents`.
void countForPass(Player& player, Realm& realm, BattlePassQuestType type, int64_t amount = 1);
