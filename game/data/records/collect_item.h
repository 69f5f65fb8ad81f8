#pragma once

#include "game/data/records/item.h"

// A section of an event that collects: what fills it, and what it pays.
struct CollectItem {
    int32_t collectCount = 0;
    int32_t rewardIndex = 0;  // its place in the list
    Shared<Item> item, item2, item3;
    Items items;  // those of the three that there are

    static Shared<CollectItem> Parse(const Json& node, int32_t index);
    static List<Shared<CollectItem>> ParseList(const Json& array);  // missing for what is no array
};
