#pragma once

#include <cstdint>
#include <memory>
#include <string>

struct Item;

// The coins that an attack or a raid brings, as its panels show them.
struct Loot {
    std::int64_t coins = 0;  // the extra among them
    std::int64_t extra = 0;  // by the player's cannon or shovel
    std::int64_t boom = 0;   // on top, by a coin boom

    static std::int64_t countOf(const std::shared_ptr<Item>& item);  // 0 for none, and never below
    static std::int64_t coinsIn(const std::shared_ptr<Item>& item);  // 0 for any other kind too
    static Loot of(std::int64_t found, std::int64_t extra = 0, std::int64_t boom = 0);

    Loot operator+(const Loot& more) const;
    Loot times(int bet) const;
    Loot towards(const Loot& end, double share) const;  // a step of a count
    std::int64_t total() const;

    std::string text() const;  // "160 (+10)", in its colours
};
