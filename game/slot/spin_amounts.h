#pragma once

#include <algorithm>

#include "game/core/saturate.h"
#include "game/net/messages/slot.h"

// What a spin has won, read so that a result with holes in it wins nothing.

inline ItemType wonType(const KSpinResult& result) {
    return result.item ? result.item->itemType : ItemType::None;
}

inline int64_t timesBet(const Shared<Item>& item, const KSpinResult& result) {
    return item && item->itemCount > 0 && result.bet > 0 ? saturatedProduct(item->itemCount, result.bet) : 0;
}

inline int64_t wonCoins(const S2CSpin& reply) {  // with those of the coin boom
    const KSpinResult& result = *reply.spinResult;
    if (wonType(result) != ItemType::Coin) return 0;
    const bool booms = reply.boomReward && reply.boomReward->itemType == ItemType::Coin;
    return saturatedSum(timesBet(result.item, result), booms ? timesBet(reply.boomReward, result) : 0);
}

inline bool isJourney(const KSpinResult& result) {
    return wonType(result) == ItemType::Attack || wonType(result) == ItemType::Raid;
}

inline int32_t wonCount(const KSpinResult& result) {  // of shields or spins
    return static_cast<int32_t>(std::min<int64_t>(timesBet(result.item, result), INT32_MAX));
}
