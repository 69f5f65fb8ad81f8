#pragma once

#include "game/data/records/island_message.h"
#include "server/realm.h"

// Keeps what somebody has just done to a player, and pushes it to them. Who attacks or raids becomes their enemy.
void tellIslandNews(Player& player, Realm& realm, const Player& who, IslandMessage message);

bool isProtected(const Player& player, std::int64_t time);  // from attacks and raids

// Before each spin: now and then a computer player attacks or raids. The setting "rivals" at false keeps them away.
void rivalsAtSpin(Player& player, Realm& realm);
