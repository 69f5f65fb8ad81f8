/*
 * Fetches the goods on sale and buys some of them. S2CGetStore has a list for each section of the
 * store, and the buying requests name one product by its id, which is a string. Their replies
 * bring what was bought and what it cost; where the goods can include cards, they also bring the
 * rewards and events that follow from them. The boxes at the end go by number instead.
 */
#pragma once

#include "game/data/records/activity_data.h"
#include "game/data/records/cards_for_chest_info.h"
#include "game/data/records/player.h"
#include "game/data/records/product.h"
#include "game/data/records/reward.h"
#include "game/net/messages/message.h"

// The store's goods, and what is bought for coins, gems or a watched ad.

struct C2SGetStore : C2S {
    int32_t islandId = 0;
    // Whoever sends this must set it on other platforms, as the default is Android.
    PlatformType platform = PlatformType::Android;

    Str Route() const override { return "logic.logicHandler.getStore"; }
    void keys(Keys& key) override;
};

struct S2CGetStore : Reply<S2CGetStore> {
    // Whole coins, while the rate for spins is a float and can have a fraction.
    int64_t coinPerDollar = 0;
    float spinPerDollar = 0;
    List<Shared<Product>> coinsStore;
    List<Shared<Product>> spinsStore;
    List<Shared<Product>> gemsStore;
    List<Shared<Product>> specialStore;
    List<Shared<Product>> passStore;
    // Chests have a product type of their own, so this list and the next cannot be handled
    // together with the others.
    List<Shared<ChestProduct>> chestStore;
    List<Shared<ChestProduct>> equipChestStore;
    List<Shared<Product>> petStore;
    List<Shared<Product>> boomStore;
    List<Shared<Product>> dailyWheelStore;
    // Null when the reply has no such offer; otherwise keys() has set its productType.
    Shared<AchievementProduct> achievementStore;
    // Has no entry for "specialStore" when no range came, so look it up with find() and do not
    // count on it.
    Map<std::string, List<int32_t>> storeIslandRangeDic;  // the first and last island of "specialStore"

    void keys(Keys& key) override;
};

struct C2SBuyChest : C2S {
    Str chestProductId;
    // 0 unless a watched ad is to pay for the chest.
    int32_t buyByAd = 0;

    Str Route() const override { return "logic.logicHandler.buyChest"; }
    void keys(Keys& key) override;
};

struct S2CBuyChest : Reply<S2CBuyChest> {
    // The balance, not the price: that is costCoins.
    int64_t coins = 0;  // the player's
    Shared<Item> chest;
    int64_t costCoins = 0;
    List<int32_t> completedCardPacks;
    Rewards cardPackRewards;  // of the sets that its cards complete
    int32_t stars = 0;
    ActivityList activityList;

    void keys(Keys& key) override;
};

struct C2SBuyEquipChest : C2S {
    Str productId;

    Str Route() const override { return "logic.logicHandler.buyEquipChest"; }
    void keys(Keys& key) override;
};

struct S2CBuyEquipChest : Reply<S2CBuyEquipChest> {
    // Null until a reply brings it, so test it before use.
    Shared<Item> equipChest;
    int32_t costGems = 0;

    void keys(Keys& key) override;
};

struct C2SBuyGemShopItem : C2S {
    Str productId;
    int32_t buyByAd = 0;
    // Not answered in kind: the reply names the productId but has no seq.
    int32_t seq = 0;

    Str Route() const override { return "logic.logicHandler.buyGemShopItem"; }
    void keys(Keys& key) override;
};

struct S2CBuyGemShopItem : Reply<S2CBuyGemShopItem> {
    // Tells which item the reply is about, as several may be on sale.
    Str productId;
    Items items;
    int32_t costGems = 0;
    Rewards cardPackRewards;
    int32_t buyCount = 0;
    ActivityList activityList;

    void keys(Keys& key) override;
};

// Ends the wait of a chest for spare cards.
struct C2SSkipCDForChest : C2S {
    int32_t boxId = 0;

    Str Route() const override { return "logic.logicHandler.skipCDForChest"; }
    void keys(Keys& key) override;
};

struct S2CSkipCDForChest : Reply<S2CSkipCDForChest> {
    // The same number as in the request tells which box the new state below belongs to.
    int32_t boxId = 0;
    Shared<CardsForChestInfo> cardsForChestInfo;

    void keys(Keys& key) override;
};

struct C2SGetBoxConfig : C2S {
    int32_t islandId = 0;

    Str Route() const override { return "logic.logicHandler.getBoxConfig"; }
    void keys(Keys& key) override;
};

struct S2CGetBoxConfig : Reply<S2CGetBoxConfig> {
    // Kept as raw Json, so its reader must check what is in it.
    Json boxConfig;

    void keys(Keys& key) override;
};
