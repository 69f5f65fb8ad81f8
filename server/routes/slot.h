#pragma once

#include "engine/base/json.h"

class Realm;

// Adds which bets the slot offers, and up to how many spins come back: at login and on a new island.
void tellBets(const Realm& realm, Json& reply);
