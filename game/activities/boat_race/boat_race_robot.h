#pragma once

#include <span>
#include <utility>

#include "game/data/records/record.h"

// A rival of the boat race. It doesn't play: each of its steps keeps it in a band around the player's score, as
// far ahead or behind as its drawn place is from the player's.
struct BoatRaceRobot : Record<BoatRaceRobot> {
    Str name;
    Str fbId;
    int32_t avatarId = 0;
    int32_t score = 0;
    int32_t rank = 0;       // its drawn place, from 0
    int32_t seat = 0;       // its lane, 1 to 4
    int32_t showScore = 0;  // as the player has seen it last

    static Shared<BoatRaceRobot> createRobot(const std::string& name, int seat);
    void robotScoreUpdate(int playerScore, int goalScore, int playerRank, std::span<const int> payoutList);
    static std::pair<int64_t, int64_t> band(int playerScore, int placesBehind);  // both ends belong to it
    static int randomScore(int goalScore);  // for a race in which the player has never scored

    void keys(Keys& key);
};
