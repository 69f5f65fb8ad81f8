#pragma once

#include "game/activities/activity_base.h"

struct OddsInfo;

// Bets on the matches of a cup.
class WorldCupActivity : public ActivityBase {
public:
    void updateOddsInfo(const Map<int32_t, Shared<OddsInfo>>& updatedMatches);
};
