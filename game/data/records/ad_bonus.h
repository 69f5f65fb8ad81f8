#pragma once

#include "game/data/records/item.h"

// What the videos of one slot bring, from one up to another of a day.
struct AdBonus : Record<AdBonus, Missing::Blank> {
    int32_t countStart = 0, countEnd = 0;  // -1 for no end
    Items items;

    void keys(Keys& key) { key("countStart", countStart)("countEnd", countEnd)("items", items); }

    // Of the day's video of that number; past them all, still the last.
    static Items of(const List<Shared<AdBonus>>& bonuses, int32_t count) {
        Items items;
        for (const auto& bonus : bonuses) {
            items = bonus->items;
            if (bonus->countEnd == -1 || (bonus->countStart <= count && count <= bonus->countEnd)) break;
        }
        std::erase(items, nullptr);
        return items;
    }
};
