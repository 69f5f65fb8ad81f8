#pragma once

#include <array>

#include "game/data/records/island.h"
#include "game/data/records/player.h"

// Whom to attack, raid or visit.
struct TargetInfo : Record<TargetInfo> {
    Shared<KPlayer> target;
    Shared<Island> island;
    int64_t raidCoins = 0;  // to be won in a raid
    int64_t coins = 0;
    int32_t attackEquipId = 0;
    int32_t raidEquipId = 0;
    std::array<int32_t, 3> petList{};  // the levels of their pets, by pet id - 1; 0 for an egg

    void keys(Keys& key);
};
