/*
 * Moves purchase and ad messages to and from JSON, and matches each purchase reply to its request
 * by receipt. The purchase reply is read in full even after a failure, while the ad replies are
 * read only after a success.
 */
#include "game/net/messages/purchase.h"

void C2SVerifyPurchase::keys(Keys& key) {
    key("platform", platform)("islandId", islandId)("productId", productId)("receiptId", receiptId);
    key("receipt", receipt)("signature", signature)("activityId", activityId);
}

bool S2CVerifyPurchase::answers(const Json& request) const {
    // Several purchases can wait under the same reply name, so the receipt id tells them apart. It
    // is an always key, which lets a failed purchase find its request too.
    return receiptId == as<Str>(member(request, "receiptId"));
}

void S2CVerifyPurchase::keys(Keys& key) {
    key.always()("items", items, When::Present)("productId", productId)("receiptId", receiptId);
    key("iapCount", iapCount)("iapTotal", iapTotal)("price", price);
    key("cardPackRewards", cardPackRewards, When::Present)("activityData", activityList, When::Present);
    key("activityConfig", activityConfig, When::Present);
    readStore(key, "superSaleStore", superSaleStore);
    readStore(key, "multiTiersStore", multiTiersStore);
}

void C2SClaimAdReward::keys(Keys& key) {
    key("adType", adType)("islandId", islandId)("adId", adId)("count", count);
}

void S2CClaimAdReward::keys(Keys& key) { key("items", items); }

// C2SGetAdConfig inherits this, so both routes get the same body.
void C2SGetAdConfigNew::keys(Keys& key) { key("islandId", islandId)("platform", platform); }

void S2CGetAdConfigNew::keys(Keys& key) { key("clientConfig", clientConfig); }

// The same key as above, but a class of its own, because replies are created by class name.
void S2CGetAdConfig::keys(Keys& key) { key("clientConfig", clientConfig); }
