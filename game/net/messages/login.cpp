/*
 * Writes the login request and reads the player's whole starting state from the reply. The reply
 * goes through one pass in the mode always, with stores and bet sections read by shared helpers,
 * and ends by filling in card data that did not come.
 */
#include "game/net/messages/login.h"

void C2SLogin::keys(Keys& key) {
    key("udid", udid)("fbToken", fbToken)("platform", platform)("appleId", appleId);
    key("reconnect", reconnect)("appVersion", appVersion)("fbId", fbId);
    key("fbName", fbName, When::NotEmpty)("fbFullName", fbFullName, When::NotEmpty);
    key("oldUid", oldUid, When::NotEmpty)("oldFbId", oldFbId, When::NotEmpty);
    key("email", email, When::NotEmpty)("abtest", abtest, When::NotEmpty);
}

void S2CLogin::keys(Keys& key) {
    // The mode stays on to the end of the method, so a refused login can still bring minAppVersion
    // and the rest.
    key.always()("minAppVersion", minAppVersion)("profile", profile)("islandConfig", islandConfig);
    key("raidTarget", raidTarget)("reconnect", reconnect)("newUser", newUser);
    key("finishedGuides", finishedGuides)("recoverSpinCount", recoverSpinCount);
    key("activityConfig", activityConfig)("activityItems", activityItems);
    key("activityData", activityList, When::Given)("serverTime", serverTime);
    key("projectVersionMD5", projectVersionMD5)("productList", productList);
    key("petLevelConfigMap", petLevelConfigMap)("islandList", islandList);
    readStore(key, "superSaleStore", superSaleStore);
    readStore(key, "multiTiersStore", multiTiersStore);
    readStore(key, "triggerStore", triggerStore);
    betKeys(key);
    key("badgeList", badgeList, When::Present)("recoverSpinThreshold", recoverSpinThreshold);
    key("socialConfig", socialConfig)("accountDeletionOn", accountDeletionOn);
    key("currentSeasonalCardData", currentSeasonalCardData)("luaMd5", luaMd5, When::Present);
    // Reading code can then count on card data that the server left out, also after a failure. The
    // check for reading keeps a writing pass from changing the reply, which toBody holds as const.
    if (key.reading() && !currentSeasonalCardData) currentSeasonalCardData = SeasonCardData::defaultData();
}
