#pragma once

#include <cstdint>
#include <iterator>
#include <random>

// Chance of one's own, which leaves that of the game alone.
class Dice {
public:
    explicit Dice(std::uint64_t seed) : engine_(seed) {}

    int below(int end) { return int(engine_() % std::uint64_t(end)); }
    bool oneIn(int times) { return below(times) == 0; }
    auto oneOf(const auto& things) { return things[below(int(std::size(things)))]; }

private:
    std::mt19937_64 engine_;
};
