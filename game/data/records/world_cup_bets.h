#pragma once

#include "game/data/records/record.h"

// A match to bet on. Odds are in hundredths.
struct OddsInfo : Record<OddsInfo, Missing::Blank> {
    int32_t id = 0;
    int64_t startTime = 0;
    Str teamA;
    Str teamB;
    int32_t matchType = 0;  // 0 for a match of the groups; 1 for one without a draw
    int32_t result = 0;     // -1 until it is over, then 0 for team A, 1 for team B, 2 for a draw
    int32_t scoreA = 0;
    int32_t scoreB = 0;
    int32_t oddsA = 0;
    int32_t oddsTie = 0;
    int32_t oddsB = 0;

    void keys(Keys& key) {
        key("id", id)("startTime", startTime)("teamA", teamA)("teamB", teamB)("matchType", matchType);
        key("result", result)("scoreA", scoreA)("scoreB", scoreB);
        key("oddsA", oddsA)("oddsTie", oddsTie)("oddsB", oddsB);
    }
};

// A bet of the player.
struct BetInfo : Record<BetInfo, Missing::Blank> {
    int32_t matchId = 0;
    int32_t result = 0;  // the one bet on
    int32_t bet = 0;     // in gems
    int32_t status = 0;  // 0 pending, 1 won, 2 lost, 4 claimed

    void keys(Keys& key) { key("matchId", matchId)("result", result)("bet", bet)("status", status); }
};
