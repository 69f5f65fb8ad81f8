#pragma once

#include <algorithm>
#include <array>

#include "game/data/records/record.h"

// What spins, attacks and raids bring an event that counts, for one unit of the bet: its "collectPayout".
struct CollectPayout {
    static constexpr int32_t anySymbol = 0;      // three of any kind count
    static constexpr int32_t eventSymbol = 200;  // which only the reels of an event have

    int32_t slot1Symbol = 0, slot2Symbol = 0, slot3Symbol = 0;
    int32_t attackBet = 0, attackBlockBet = 0;
    int32_t raidBet = 0, raidPerfectBet = 0;
    int32_t freeSpins = 0;  // a spin that wins spins

    explicit CollectPayout(const Json& table) {
        Keys key{Source(table)};
        key("slot1Symbol", slot1Symbol)("slot2Symbol", slot2Symbol)("slot3Symbol", slot3Symbol);
        key("attackBet", attackBet)("attackBlockBet", attackBlockBet);
        key("raidBet", raidBet)("raidPerfectBet", raidPerfectBet)("freeSpins", freeSpins);
    }

    int32_t ofLine(const std::array<int, 3>& line, int32_t symbolId) const {
        if (symbolId == anySymbol) return std::ranges::count(line, line[0]) == 3 ? slot3Symbol : 0;
        return ofSymbols(std::ranges::count(line, symbolId));
    }
    int32_t ofSymbols(int64_t count) const {
        return count == 1 ? slot1Symbol : count == 2 ? slot2Symbol : count == 3 ? slot3Symbol : 0;
    }
    int32_t ofAttack(bool hit) const { return hit ? attackBet : attackBlockBet; }
    int32_t ofRaid(bool perfect) const { return perfect ? raidPerfectBet : raidBet; }
};
