#pragma once

#include <algorithm>
#include <cstdint>
#include <numeric>
#include <span>

#include "server/realm.h"

// Where a wheel stops: one of the places, each with the chance of its weight. The first when nothing has weight.
inline std::size_t drawByWeight(std::span<const int32_t> weights, Realm& realm) {
    int left = realm.roll(std::max(1, std::reduce(weights.begin(), weights.end())));
    const auto place = std::ranges::find_if(weights, [&](int32_t weight) { return (left -= weight) < 0; });
    return place == weights.end() ? 0 : place - weights.begin();
}
