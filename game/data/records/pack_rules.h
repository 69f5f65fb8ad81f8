#pragma once

#include <cstdint>

// How an event sells its row of packs: its "subType".
enum MultiTierSubType : int32_t {
    MULTI_TIER_NO_FLIP = 400,
    MULTI_TIER_FLIP = 401,
    MULTI_BLOCK_NO_FLIP = 410,
    MULTI_BLOCK_FLIP = 411,
    ONE_PLUS_ONE = 420,
    PICK_ONE = 430,  // all at a time; else one after the other
};

// Each pack that is bought uncovers a piece of a picture.
constexpr bool flipsPacks(MultiTierSubType type) {
    return type == MULTI_TIER_FLIP || type == MULTI_BLOCK_FLIP;
}
