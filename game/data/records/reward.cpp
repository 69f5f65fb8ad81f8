/*
 * Adds up the counts of one item type over a reward, passing over null entries, and fetches the
 * player's own record for gifts.
 */
#include "game/data/records/reward.h"

#include "game/core/saturate.h"
#include "game/data/profile_manager.h"

int64_t Reward::getItemCount(ItemType itemType) const {
    int64_t count = 0;
    for (const auto& item : items) {
        if (item && item->itemType == itemType) count = saturatedSum(count, item->itemCount);
    }
    return count;
}

Shared<KPlayer> Gift::getSelfInfo() { return KProfileManager::Instance().getSelfInfo(); }
