#pragma once

#include "game/data/records/item_type.h"

class Realm;
struct Player;

// Ends the offers that sell nothing else: the player has no use for it any more.
void endOffersOf(ItemType goods, Player& player, Realm& realm);
