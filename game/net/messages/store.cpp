/*
 * Lists the keys of the store's goods and of purchases. The store reply is the involved one: it is
 * made of sections, some read by readStore and some by going into the section with key.in(), and
 * its island range is moved between the wire and a map by hand. The purchase messages below it are
 * plain lists of keys.
 */
#include "game/net/messages/store.h"

void C2SGetStore::keys(Keys& key) { key("islandId", islandId)("platform", platform); }

void S2CGetStore::keys(Keys& key) {
    readStore(key, "coinsStore", coinsStore, When::Always, "coins");
    // The rate lies inside the section, under the same key as the goods, not at the top of the
    // reply.
    key.in("coinsStore")("itemCountPerDollar", coinPerDollar);
    readStore(key, "spinsStore", spinsStore, When::Always, "spins");
    key.in("spinsStore")("itemCountPerDollar", spinPerDollar);
    readStore(key, "gemsStore", gemsStore, When::Always, "gems");

    readStore(key, "specialStore", specialStore, When::Always, "special");
    const auto known = storeIslandRangeDic.find("specialStore");
    // No known range starts as a missing list, not as an empty one, which is what the test of
    // missing() below relies on.
    List<int32_t> range = known == storeIslandRangeDic.end() ? nullptr : known->second;
    key.in("specialStore")("islandRange", range, When::Present);
    // Only a successful read replaces the map: a failed reply leaves the old one, and writing must
    // not change it. A range of 3 and 9 gives one entry, "specialStore" with [3, 9]; without a
    // range the map ends up empty.
    if (key.reading() && Succeed()) {
        storeIslandRangeDic = std::map<std::string, List<int32_t>>();
        if (!range.missing()) storeIslandRangeDic["specialStore"] = range;
    }

    readStore(key, "passStore", passStore, When::Always);
    // Both kinds of chests are ChestProduct and are read as plain lists within their sections,
    // without readStore.
    key.in("chestStore")("chests", chestStore);
    key.in("equipChestStore")("equipChests", equipChestStore);
    readStore(key, "petStore", petStore, When::Always);
    readStore(key, "boomStore", boomStore, When::Always, "special");
    readStore(key, "dailyWheelStore", dailyWheelStore, When::Always, "wheel");

    key("achievementStore", achievementStore, When::Present);
    // The type is set here, not taken from a key of this reply. The product is optional, hence the
    // test for null.
    if (achievementStore) achievementStore->productType = Product::Achievement;
}

void C2SBuyChest::keys(Keys& key) { key("chestProductId", chestProductId)("buyByAd", buyByAd); }

void S2CBuyChest::keys(Keys& key) {
    // The balance goes through always(), apart from the details of the purchase, which go through
    // onSuccess().
    key.always()("coins", coins);
    key.onSuccess()("chest", chest)("costCoins", costCoins)("completedCardPacks", completedCardPacks);
    key("cardPackRewards", cardPackRewards, When::Present)("stars", stars);
    key("activityData", activityList, When::Present);
}

void C2SBuyEquipChest::keys(Keys& key) { key("productId", productId); }

void S2CBuyEquipChest::keys(Keys& key) { key("equipChest", equipChest)("costGems", costGems); }

void C2SBuyGemShopItem::keys(Keys& key) { key("productId", productId)("buyByAd", buyByAd)("seq", seq); }

void S2CBuyGemShopItem::keys(Keys& key) {
    key("productId", productId)("items", items)("costGems", costGems);
    key("cardPackRewards", cardPackRewards, When::Present)("stars", buyCount);
    key("activityData", activityList, When::Present);
}

void C2SSkipCDForChest::keys(Keys& key) { key("boxId", boxId); }

// The wire key has "Chests" where the field has "Chest"; the spelling of the string is the one
// that counts.
void S2CSkipCDForChest::keys(Keys& key) { key("boxId", boxId)("cardsForChestsInfo", cardsForChestInfo); }

void C2SGetBoxConfig::keys(Keys& key) { key("islandId", islandId); }

void S2CGetBoxConfig::keys(Keys& key) { key("boxConfig", boxConfig); }
