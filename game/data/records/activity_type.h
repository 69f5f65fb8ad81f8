#pragma once

#include <cstdint>

// The kinds of timed events, by the numbers that the server uses.
struct ActivityType {
    static constexpr int32_t COMMON_SYMBOL_COLLECT = 1;
    static constexpr int32_t NEW_SYMBOL_COLLECT = 2;
    static constexpr int32_t TOURNAMENT = 3;
    static constexpr int32_t MULTI_TIERS_PACK = 4;
    static constexpr int32_t SPECIAL_OFFER = 5;
    static constexpr int32_t BOAT_RACE = 6;
    static constexpr int32_t WEST_RUSH = 7;
    static constexpr int32_t GOLDEN_TRADE = 11;
    static constexpr int32_t CARDS_BOOM = 12;
    static constexpr int32_t BET_BLAST = 13;
    static constexpr int32_t ISLAND_MASTER = 14;
    static constexpr int32_t CARD_SET_BOOST = 15;
    static constexpr int32_t LUCKY_BUBBLE = 16;
    static constexpr int32_t COUPON = 17;
    static constexpr int32_t VoyageTreasure = 18;
    static constexpr int32_t ISLAND_MANIA = 19;
    static constexpr int32_t COIN_BOOM = 20;
    static constexpr int32_t ZezizoQuest = 21;
    static constexpr int32_t ISLAND_RUSH = 22;
    static constexpr int32_t BATTLE_PASS = 23;
    static constexpr int32_t TOKEN_WHEEL = 24;
    static constexpr int32_t VOT_GEM = 25;
    static constexpr int32_t GEM_SHOP = 26;
    static constexpr int32_t WORLD_CUP = 27;
    static constexpr int32_t TARGET_SHOOTING = 28;
    static constexpr int32_t EGG_RAIDS = 29;
    static constexpr int32_t CROSS_PROMOTION = 30;
    static constexpr int32_t SEASON_CARD = 31;
    static constexpr int32_t Jigsaw = 32;
    static constexpr int32_t Treasure_Hunt = 33;
    static constexpr int32_t SAVE_THE_DOG = 50;

    static constexpr bool isCollectActivity(int32_t type) {
        return type == COMMON_SYMBOL_COLLECT || type == NEW_SYMBOL_COLLECT;
    }
    // Of these only one open event counts at a time, and shows its icon.
    static constexpr bool isExclusive(int32_t type) {
        return (type >= CARDS_BOOM && type <= LUCKY_BUBBLE) || type == ISLAND_MANIA || type == COIN_BOOM;
    }
    // Which of several open ones counts: the latest that an item has granted, or else the first of the list.
    struct Turn {
        bool byItem = false;
        int64_t startTime = 0;
        constexpr bool comesBefore(const Turn& other) const {
            return byItem && (!other.byItem || startTime > other.startTime);
        }
    };
    // Entrances stand in this order, the highest first.
    static constexpr int32_t getPriority(int32_t type) {
        if (type == TOURNAMENT) return 1000;
        if (isCollectActivity(type)) return 500;
        return type == TOKEN_WHEEL ? 1 : 100 - type;
    }
};
