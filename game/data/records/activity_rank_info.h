#pragma once

#include "game/data/records/player.h"

// A row of an event's ranking.
struct ActivityRankInfo : Record<ActivityRankInfo> {
    int32_t rank = 0;
    Shared<KPlayer> player;
    int32_t collectCount = 0;

    void keys(Keys& key) { key("rank", rank)("player", player)("collectCount", collectCount); }
};
