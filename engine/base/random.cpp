/*
 * Draws the game's numbers from one shared generator, which a seed makes repeatable, and secure
 * bytes from OpenSSL, which no seed here affects.
 */
#include "engine/base/random.h"

#include <openssl/rand.h>

#include <cstdlib>
#include <random>

namespace {
std::mt19937_64 generator{std::random_device{}()};
}

int Random::range(int min, int max) {
    // The distribution includes both its ends, hence the -1: range(0, 3) gives 0, 1 or 2.
    return min < max ? std::uniform_int_distribution(min, max - 1)(generator) : min;
}

float Random::range(float min, float max) {
    double share = static_cast<double>(generator()) / static_cast<double>(generator.max());
    return static_cast<float>(min + (max - min) * share);
}

void Random::seed(std::uint64_t seed) { generator.seed(seed); }

void Random::secureBytes(void* out, int size) {
    if (RAND_bytes(static_cast<unsigned char*>(out), size) != 1)
        std::abort();  // never go on with a guessable id
}
