#pragma once

#include "game/data/records/item.h"

// Something to buy for money.
struct Product : Record<Product, Missing::Blank> {
    enum SubStoreType : int32_t {
        None = -1,
        Spins = 0,
        Coins = 1,
        Special = 3,
        Chest = 4,
        Equip = 5,
        Gems = 6,
        SuperSale = 7,
        Boom = 8,
        DailyWheel = 9,
        Achievement = 10,
        Pet = 11,
        MultiTiers = 12,
        Trigger = 13,
        SkerrinQuest = 14,
        BattlePass = 15,
        GemsPack = 16,
    };

    Str id;             // by which the phone's store knows it
    int32_t price = 0;  // in US cents
    Str priceText;      // until the phone's store has told the player's own price
    Items items;
    int32_t label = 0;
    int32_t discountPercent = 0;  // how much more there is for the price
    Str discountText;
    int32_t productType = None;  // a SubStoreType: that of the list it came in
    Str productKey;              // the id's last part: how the shop table knows it

    virtual ~Product() = default;
    virtual void keys(Keys& key);

    List<int32_t> getItemIdListByType(ItemType itemType) const;
};

// A pack that is offered when something happens.
struct TriggerProduct : Product {
    Str packName;            // of its views
    int32_t duration = 0;    // of the offer, in milliseconds
    int32_t countLimit = 0;  // of purchases; 0 or less for none

    static Shared<TriggerProduct> Parse(Source source) { return readRecord<TriggerProduct>(source); }
    void keys(Keys& key) override;
};

// A pack that is offered on one island.
struct AchievementProduct : Product {
    int32_t maxPopup = 0;  // offers on the island
    int32_t dayPopup = 0;  // offers a day
    int32_t islandId = 0;
    List<int32_t> openIslandIds;
    int32_t firstDuration = 0;  // of the first offer, in milliseconds
    int32_t laterDuration = 0;
    int32_t countLimit = 0;  // of purchases

    static Shared<AchievementProduct> Parse(Source source) { return readRecord<AchievementProduct>(source); }
    void keys(Keys& key) override;
};

// A chest to buy for coins or gems.
struct ChestProduct : Record<ChestProduct, Missing::Blank> {
    Str id;
    int64_t price = 0;
    Shared<Item> item;
    Str productKey;  // the id's last part

    void keys(Keys& key);
};

// Products come as a list in an object that also names their kind:
//   "superSaleStore": {"products": [...], "subStoreType": 7}
// Unless they are only read `When::Present`, an absent object is an empty list.
template <class T>
void readStore(Keys& key, std::string_view store, List<Shared<T>>& products, When when = When::Present,
               std::string_view list = "products") {
    if (!key.reading() && products.missing()) return;
    int32_t type = products.empty() || !products[0] ? 0 : products[0]->productType;
    key.in(store, when)(list, products, When::Given)("subStoreType", type);
    if (!key.reading()) return;
    for (auto& product : products) product->productType = type;
}
