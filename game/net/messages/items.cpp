/*
 * Moves item messages to and from JSON, and matches claim replies to their requests by reward id.
 */
#include "game/net/messages/items.h"

#include <algorithm>

void C2SCostItem::keys(Keys& key) { key("itemType", itemType)("itemCount", itemCount); }

// Only errorCode matters here, but S2C declares keys pure, so a body is still needed.
void S2CCostItem::keys(Keys&) {}

void S2CGetItemChange::keys(Keys& key) { key("itemChangeList", itemChangeList); }

void S2CGetRewards::keys(Keys& key) { key("rewards", rewards); }

void C2SClaimRewards::keys(Keys& key) { key("rewardIds", rewardIds, When::Given); }

// Every id in the reply must have been asked for. With 1, 2 and 3 asked, a reply with 1 and 3
// fits, one with 1 and 4 does not. A failure leaves rewardIds empty, which fits any request.
bool S2CClaimRewards::answers(const Json& request) const {
    const auto asked = as<List<int64_t>>(member(request, "rewardIds"));
    return std::ranges::all_of(rewardIds, [&](int64_t id) { return std::ranges::count(asked, id) > 0; });
}

void S2CClaimRewards::keys(Keys& key) {
    key("rewardIds", rewardIds)("itemsList", itemsList, When::Given);
    key("activityData", activityList, When::Present)("cardPackRewards", cardPackRewards, When::Present);
}
