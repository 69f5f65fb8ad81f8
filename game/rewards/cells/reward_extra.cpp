/*
 * Keeps one table of extras by item kind, filled by static For objects and read through of().
 */
#include "game/rewards/cells/reward_extra.h"

#include <map>

// Built on first use, so that static For objects in other source files can register whatever order
// they are initialised in.
static std::map<ItemType, RewardExtra>& rewardExtras() {
    static std::map<ItemType, RewardExtra> extras;
    return extras;
}

RewardExtra::For::For(ItemType type, const RewardExtra& extra) { rewardExtras()[type] = extra; }

RewardExtra RewardExtra::of(ItemType type) {
    const auto found = rewardExtras().find(type);
    return found == rewardExtras().end() ? RewardExtra() : found->second;
}
