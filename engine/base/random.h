#pragma once

#include <cstdint>

// The one random generator of the game.
namespace Random {

int range(int min, int max);            // min <= result < max; min when the range is empty
float range(float min, float max);      // both ends included
void seed(std::uint64_t seed);          // tests
void secureBytes(void* out, int size);  // from the system, for ids and secrets

}  // namespace Random
