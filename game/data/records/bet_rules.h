#pragma once

#include <algorithm>
#include <cmath>

#include "game/data/records/world_cup_bets.h"

// How bets on matches are counted, for the game and the server alike.
namespace Bets {

enum Result : int32_t { Undecided = -1, TeamA, TeamB, Draw };
enum Status : int32_t { Pending, Won, Lost, Claimed = 4 };

inline bool allowsDraw(const OddsInfo& match) { return match.matchType != 1; }

inline int32_t oddsOf(const OddsInfo& match, int32_t result) {
    return result == TeamA ? match.oddsA : result == TeamB ? match.oddsB : match.oddsTie;
}

// The gems that a right guess brings. The hundredth makes up for what floats lose.
inline int32_t returnOf(int32_t odds, int32_t stake) {
    const float gems = static_cast<float>(odds) / 100 * static_cast<float>(stake);
    return static_cast<int32_t>(std::clamp(std::floor(gems + 0.01f), 0.0f, 2e9f));
}

}  // namespace Bets
