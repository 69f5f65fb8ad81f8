#pragma once

#include "game/data/records/item.h"

// How a spin of the quest slot ends.
struct QuestSpinResult : Record<QuestSpinResult> {
    List<int32_t> symbolIds;
    List<int32_t> targetIndices;  // where each reel stops
    Shared<Item> item;            // a payout in percent of the bet, or a turn of the bonus wheel
    int32_t reelsId = 0;
    int64_t bet = 0;
    int32_t bonusGridIndex = 0;
    int32_t bonusWinRate = 0;  // in percent of the bet

    void keys(Keys& key) {
        key("item", item)("bet", bet)("targetIndices", targetIndices)("symbolIds", symbolIds);
        key("reelsId", reelsId);
        key.in("bonus")("gridIndex", bonusGridIndex)("winRate", bonusWinRate);
    }
};
