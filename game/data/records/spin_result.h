#pragma once

#include "game/data/records/item.h"
#include "game/data/records/target_info.h"

// How a spin of the slot ends.
struct KSpinResult : Record<KSpinResult> {
    Shared<Item> item;              // for each unit of the bet
    Shared<TargetInfo> targetInfo;  // of an attack
    int32_t bet = 0;
    List<int32_t> targetIndices;  // where each reel stops
    List<int32_t> symbolIds;
    List<List<int32_t>> classicIndices;  // of the classic reels
    int32_t spins = 0;                   // the player's, with what was won
    int64_t spinsRecoverTime = 0;        // of the last refill
    int32_t reelsId = 0;

    void keys(Keys& key) {
        key("item", item)("targetInfo", targetInfo)("bet", bet);
        key("targetIndices", targetIndices)("symbolIds", symbolIds);
        key("classicIndices", classicIndices, When::Present);
        key("spins", spins)("spinsRecoverTime", spinsRecoverTime)("reelsId", reelsId);
    }
};
