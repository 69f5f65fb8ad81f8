#pragma once

#include "game/data/records/item.h"

// A trade of the egg raids: so many eggs of each of some kinds for its rewards, a few times.
struct EggGroup : Record<EggGroup> {
    using Counts = Map<int32_t, int32_t>;
    static constexpr int32_t lastTrade = 0;  // no group has this id: it asks what the latest trade gave

    List<int32_t> eggTypes, eggNums;
    Items rewards;
    int32_t exchangeLimit = 0;

    void keys(Keys& key) {
        key("eggTypes", eggTypes)("eggNums", eggNums)("rewards", rewards)("exchangeLimit", exchangeLimit);
        eggTypes.resize(eggNums.size());  // a need without a kind is never met
    }

    static int32_t countIn(const Counts& counts, int32_t key) {
        return counts.contains(key) ? counts.at(key) : 0;
    }

    bool canBeTraded(const Counts& eggs, int32_t tradesDone) const {
        for (std::size_t i = 0; i < eggNums.size(); ++i)
            if (countIn(eggs, eggTypes[i]) < eggNums[i]) return false;
        return tradesDone < exchangeLimit;
    }
};
