#pragma once

#include "game/data/records/record.h"

// Whether spare cards can be traded for a chest again.
struct CardsForChestInfo : Record<CardsForChestInfo, Missing::Blank> {
    int64_t cd = 0;        // until then not, UTC milliseconds
    int32_t skipFlag = 0;  // 1: that wait was skipped
    int32_t skipCount = 0;
    int32_t skipCost = 0;  // in coins

    void keys(Keys& key) {
        key("cd", cd)("skipFlag", skipFlag)("skipCount", skipCount)("skipCost", skipCost);
    }
};
