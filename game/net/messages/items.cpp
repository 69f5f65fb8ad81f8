#include "game/net/messages/items.h"

void C2SCostItem::keys(Keys& key) { key("itemType", itemType)("itemCount", itemCount); }

void S2CCostItem::keys(Keys&) {}

void S2CGetItemChange::keys(Keys& key) { key("itemChangeList", itemChangeList); }

void S2CGetRewards::keys(Keys& key) { key("rewards", rewards); }

void C2SClaimRewards::keys(Keys& key) { key("rewardIds", rewardIds, When::Given); }

void S2CClaimRewards::keys(Keys& key) {
    key("rewardIds", rewardIds)("itemsList", itemsList, When::Given);
    key("activityData", activityList, When::Present)("cardPackRewards", cardPackRewards, When::Present);
}
