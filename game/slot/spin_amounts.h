#pragma once

#include <algorithm>

#include "game/core/saturate.h"
#include "game/data/records/spin_result.h"

// What a spin has won, read so that a result with holes in it wins nothing.

inline ItemType wonType(const KSpinResult& result) {
    return result.item ? result.item->itemType : ItemType::None;
}

inline int64_t timesBet(const Shared<Item>& item, const KSpinResult& result) {
    return item && item->itemCount > 0 && result.bet > 0 ? saturatedProduct(item->itemCount, result.bet) : 0;
}

inline int32_t wonCount(const KSpinResult& result) {  // of shields or spins
    return static_cast<int32_t>(std::min<int64_t>(timesBet(result.item, result), INT32_MAX));
}
