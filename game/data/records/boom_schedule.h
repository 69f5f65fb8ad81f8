#pragma once

#include "game/data/records/item.h"

// A time in which the sections of a collect event hold one item more.
struct BoomSchedule : Record<BoomSchedule> {
    int64_t startTime = 0;
    int64_t endTime = 0;
    Map<int32_t, Shared<Item>> itemDic;  // by section

    void keys(Keys& key) { key("startTime", startTime)("endTime", endTime)("items", itemDic); }
};
