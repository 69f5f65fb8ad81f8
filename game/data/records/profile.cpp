/*
 * Ties the flat fields of a profile to the nested JSON of the server, in one key list for both
 * directions. seasonCardData has no key here, so neither reading nor writing touches it and
 * setSeasonCardData has to fill it.
 */
#include "game/data/records/profile.h"

void KProfile::keys(Keys& key) {
    key("_id", _id)("udid", udid)("fbId", fbId)("appleId", appleId)("platform", platform);
    key("name", name)("avatarId", avatarId);
    key("coins", coins)("stars", stars)("spins", spins)("shields", shields);
    key("spinsRecoverTime", spinsRecoverTime)("spinCount", spinCount);
    key("iapCount", iapCount)("iapTotal", iapTotal);
    key("lastLoginTime", lastLoginTime)("lastLogoutTime", lastLogoutTime)("creationTime", creationTime);
    key("island", island)("reachedMaxIsland", reachedMaxIsland);
    // in() returns a pass one object further down, while key itself stays at the top level for the
    // next statement.
    key.in("geo")("country", country)("region", region)("eu", eu);
    key.in("flags")("likeUs", likeUs);
    key("cardData", cardData);
    key.in("notificationData")("token", fcmToken);
    key.in("equipData")("attackItem", attackWeapon)("raidItem", raidWeapon)("mergeSeq", mergeSeq);
    // Without bagData in the JSON the list stays as it was, whereas gems and the tokens fall to 0
    // when absent.
    key("bagData", bagData, When::Present)("gems", gems)("tokens", tokens)("tokens2", tokens2);
    // Named because its keys take two statements.
    Keys dailyWheel = key.in("dailyWheel");
    dailyWheel("runCDTime", dailyWheelCD)("buyCountDay", dailyWheelBuyCount);
    dailyWheel("lastBuyTime", dailyWheelLastBuyTime);
    key("bagItem", bagItem, When::Present)("activityItems", activityItems, When::Present);
    Keys petData = key.in("petData");
    petData("petExp", petExp)("freeFeedCD", freeFeedCD)("petFoodComm", petFoodComm);
    petData("petFoodFree", petFoodFree)("petInBattle", petInBattle)("pets", pets);
    key("cardsForChestsData", cardsForChestInfoDic)("abtestData", abtestData, When::Present);
    key.in("mini")("saveDogLevel", saveDogLevel)("saveDogEnergy", saveDogEnergy);
}

void KProfile::updateDailyWheel(int64_t runCDTime, int32_t buyCountDay, int64_t lastBuyTime) {
    dailyWheelCD = runCDTime;
    dailyWheelBuyCount = buyCountDay;
    dailyWheelLastBuyTime = lastBuyTime;
}
