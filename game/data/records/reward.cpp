#include "game/data/records/reward.h"

int64_t Reward::getItemCount(ItemType itemType) const {
    int64_t count = 0;
    for (const auto& item : items) {
        if (item && item->itemType == itemType) count += item->itemCount;
    }
    return count;
}
