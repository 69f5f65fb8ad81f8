/*
 * Ties the fields of the event messages to their names in the data exchanged with the server. One
 * keys() serves both for writing and for reading, so a name changed here changes both ways at
 * once. Most bodies are plain lists of fields; joining regroups its items first, and the future
 * events hand their stores to readStore.
 */
#include "game/net/messages/activity.h"

void C2SJoinActivity::keys(Keys& key) {
    key("activityIds", activityIds, When::Given);
    // Without items the key "activityItemGuidMap" is left out altogether.
    if (activityItemList.empty()) return;

    // Groups the guids by item: item 7 with guids 11 and 12 gives 7: [11, 12]. activityItemList
    // itself is not passed on, only this map.
    Map<int32_t, List<int64_t>> guids{std::map<int32_t, List<int64_t>>()};
    for (const auto& item : activityItemList) {
        // Null entries, other item types and items without a guid are skipped. If nothing remains,
        // an empty map is still passed below.
        if (item && item->itemType == ItemType::ItemToActivity && item->guid != 0) {
            guids[item->itemId].push_back(item->guid);
        }
    }
    key("activityItemGuidMap", guids);
}

void S2CJoinActivity::keys(Keys& key) {
    key("activityConfig", activityConfig, When::Present)("activityData", activityData);
}

void C2SQueryActivityInfo::keys(Keys& key) { key("activityId", activityId); }

void S2CQueryActivityInfo::keys(Keys& key) { key("activityInfo", activityData, When::Present); }

void C2SGetFutureOpenActivity::keys(Keys& key) { key("islandId", islandId); }

void S2CGetFutureOpenActivity::keys(Keys& key) {
    key("activityConfig", futureActivityConfig, When::Present);
    readStore(key, "superSaleStore", superSaleStore);
    readStore(key, "multiTiersStore", multiTiersStore);
}

void C2SClaimActivityReward::keys(Keys& key) { key("activityId", activityId); }

// Two names are easily mixed up: "activityInfo" belongs to the member activityData, the claimed
// event, and "activityData" to activityList, the other events. always() stands first because a
// failed claim has values to deliver too.
void S2CClaimActivityReward::keys(Keys& key) {
    key.always()("activityInfo", activityData, When::Present)("items", items, When::Filled);
    key("cardPackRewards", cardPackRewards, When::Filled)("boomItems", boomItems, When::Filled);
    key("coins", coins)("spins", spins)("activityData", activityList, When::Present);
}

void C2SClaimActivityRankReward::keys(Keys& key) { key("activityId", activityId); }

// There is no "activityInfo" here, only the list under "activityData".
void S2CClaimActivityRankReward::keys(Keys& key) {
    key.always()("items", items, When::Present)("cardPackRewards", cardPackRewards, When::Present);
    key("activityData", activityList, When::Present);
}

void C2SGetActivityRank::keys(Keys& key) { key("activityId", activityId); }

void S2CGetActivityRank::keys(Keys& key) { key("rankInfoList", rankInfoList); }

void C2SClaimCollectActivityReward::keys(Keys& key) { key("activityId", activityId); }

void S2CClaimCollectActivityReward::keys(Keys& key) {
    key.always()("activityInfo", activityData, When::Present)("items", items, When::Filled);
    key("cardPackRewards", cardPackRewards, When::Filled)("coins", coins)("spins", spins);
    key("activityData", activityList, When::Present);
}

void C2SClaimIslandRushReward::keys(Keys& key) { key("activityId", activityId); }

// Besides the event's state this claim can bring a new configuration, which the other claims do
// not.
void S2CClaimIslandRushReward::keys(Keys& key) {
    key.always()("activityInfo", activityData, When::Present)("items", items, When::Filled);
    key("cardPackRewards", cardPackRewards, When::Filled)("activityConfig", activityConfig, When::Present);
    key("coins", coins)("spins", spins)("activityData", activityList, When::Present);
}

void C2SClaimBubbles::keys(Keys& key) { key("bubbles", bubbles, When::Given); }

void S2CClaimBubbles::keys(Keys& key) { key("bubbles", bubbles); }
