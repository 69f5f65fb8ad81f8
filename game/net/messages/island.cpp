/*
 * Moves building, visiting, message and ranking data to and from JSON. The reply to building is
 * the broad one: it gathers the next island, rewards, stores, bets and events in one pass, all
 * under always. The random building and the ranking set no mode, so their fields are filled only
 * after a success.
 */
#include "game/net/messages/island.h"

void C2SBuildOrFix::keys(Keys& key) {
    key("islandId", islandId)("buildingType", buildingType)("buildingLevel", buildingLevel);
    key("fixFlag", fixFlag)("extraInfo", extraInfo)("adFlag", adFlag);
}

void S2CBuildOrFix::keys(Keys& key) {
    key.always()("islandId", islandId)("buildingType", buildingType)("buildingLevel", buildingLevel);
    key("fixFlag", fixFlag)("adFlag", adFlag)("costCoins", costCoins)("addedStars", addedStars);
    key("nextIslandId", nextIslandId)("nextIslandConfig", nextIslandConfig);
    // The version lies inside the config's own object, not beside it, so this goes into that key a
    // second time. The line above must come first: until it has run the config is null, and with
    // no next island newIslandResVersion stays 0.
    if (nextIslandConfig) key.in("nextIslandConfig")("resVersion", newIslandResVersion);
    key("newIslandReward", newIslandReward)("reachedMaxIsland", reachedMaxIsland)("extraInfo", extraInfo);
    key("coins", coins)("stars", stars)("cardPackRewards", cardPackRewards, When::Present);
    key("activityData", activityList, When::Given)("activityConfig", activityConfig, When::Present);
    key("futureActivityConfig", futureActivityConfig, When::Present)("equipChest", equipChest);
    key("lastIslandCosttime", lastIslandCosttime);
    key("islandMasterReward", islandMasterReward, When::Present);
    readStore(key, "superSaleStore", superSaleStore);
    readStore(key, "multiTiersStore", multiTiersStore);
    // Inherited from BetSections, it works on the same key and so under the same mode as the lines
    // around it.
    betKeys(key);
    key("recoverSpinThreshold", recoverSpinThreshold)("bagData", bagData, When::Present);
}

void C2SExchangeRandomBuilding::keys(Keys& key) { key("guid", guid); }

void S2CExchangeRandomBuilding::keys(Keys& key) {
    // After a failure these stay 0, so look at errorCode before taking a 0 for an answer.
    key("buildingType", buildingType)("buildingLevel", buildingLevel)("addedStars", addedStars);
    key("attackProtectionTime", attackProtectionTime);
}

void C2SVisitPlayerIsland::keys(Keys& key) { key("uid", uid); }

void S2CVisitPlayerIsland::keys(Keys& key) { key.always()("visitTarget", visitTarget); }

void S2CGetIslandMessages::keys(Keys& key) { key.always()("islandMessages", islandMessages); }

void C2SGetRank::keys(Keys& key) { key("rankType", rankType)("country", country); }

void S2CGetRank::keys(Keys& key) { key("rankType", rankType)("rankInfoList", rankInfoList); }
