#pragma once

#include <array>
#include <optional>

#include "server/player.h"

// The symbols that a tester has ordered for the player's next spin, one for each reel. It is told once.
std::optional<std::array<int, 3>> takeOrderedSpin(Player& player);
