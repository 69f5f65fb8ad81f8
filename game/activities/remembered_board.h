#pragma once

#include <map>
#include <string_view>

#include "game/data/records/record.h"

// The server tells only how many places of a board are used up. Which ones the player chose lies on the phone:
// a number for each place.
namespace RememberedBoard {

using Places = std::map<int, int>;

Places read(std::string_view key, int placeCount);  // empty when it doesn't read or names another place
void write(std::string_view key, const Places& places);

}  // namespace RememberedBoard
