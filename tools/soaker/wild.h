#pragma once

#include <string>

#include "engine/base/json.h"
#include "tools/soaker/dice.h"

// Takes up to three of a message's keys away, empties them or gives them a wild number, and says which.
std::string makeWild(Json& message, Dice& dice);
