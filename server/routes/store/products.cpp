/*
 * Turns the rows of the product table into what the client is shown: full ids, amounts priced for
 * the player's island, and whole stores. describe prices one row through atIslandPrices, store
 * gathers the described rows of one type, and getStore joins several stores into a single reply.
 * Pricing works on copies, so the table stays as loaded for other players. At login a separate
 * share lists the keys of the products sold for money.
 */
#include "server/routes/store/products.h"

#include <fmt/format.h>

#include "game/core/saturate.h"
#include "server/routes/store/sales.h"

void ProductRow::keys(Keys& keys) {
    keys("key", key)("store", store)("price", price)("cost", cost)("items", items)("label", label);
    keys("discountPercent", discountPercent)("discountText", discountText)("more", more);
}

const Rows<ProductRow>& Products::rows(const Realm& realm) {
    return realm.tableAs<Rows<ProductRow>>("products");
}

// An application id "app" and a key "gems1" give "app.gems1". An empty key gives "app." with the
// dot, which the gem shop uses as a prefix to cut off.
std::string Products::idOf(std::string_view key, const Realm& realm) {
    return fmt::format("{}.{}", realm.setting("billing.applicationId"), key);
}

// Compares full ids, so a bare key finds nothing. The pointer belongs to the table and must not be
// freed; null means no such product.
const ProductRow* Products::find(std::string_view productId, const Realm& realm) {
    for (const auto& row : rows(realm))
        if (idOf(row->key, realm) == productId) return row.get();
    return nullptr;
}

Items Products::atIslandPrices(const Items& items, std::int64_t unitPrice) {
    Items priced = Item::copyItems(items);
    for (const auto& item : priced) {
        // Empty entries stay in the list, so the positions match those of the original.
        if (!item) continue;
        // 5 coins at a unit price of 60000 become 300000; other kinds of items keep their count.
        if (item->itemType == ItemType::Coin) item->itemCount = saturatedProduct(item->itemCount, unitPrice);
        // Items may hold items, such as the contents of a chest, and coins in there are priced
        // too. The descent ends at an empty list.
        item->items = atIslandPrices(item->items, unitPrice);
    }
    return priced;
}

Json Products::describe(const ProductRow& row, const Player& player, const Realm& realm) {
    const std::string id = idOf(row.key, realm);
    const Items items = atIslandPrices(row.items, realm.unitPrice(player));
    // A row with a cost in coins or gems gets a short form with its first item only, and without
    // the label, the discount and the further keys.
    if (row.cost) {
        // The cost goes through the same pricing, so one in coins grows with the island and one in
        // gems stays.
        const Items cost = atIslandPrices({row.cost}, realm.unitPrice(player));
        return {{"id", id}, {"price", writeValue(cost[0])}, {"item", element(writeValue(items), 0)}};
    }

    Product product;
    product.id = id;
    product.price = row.price;
    // The cents are padded to two digits: 499 gives "$4.99" and 1005 gives "$10.05".
    product.priceText = row.price == 0 ? "Free" : fmt::format("${}.{:02}", row.price / 100, row.price % 100);
    product.items = items;
    product.label = row.label;
    product.discountPercent = row.discountPercent;
    product.discountText = std::string(row.discountText);
    Json described = product.ToJson();
    // Merged last, so a further key replaces a described one of the same name.
    if (row.more.is_object()) described.update(row.more);
    return described;
}

// Keeps the order of the table. The argument list names the key that holds the products, since the
// client expects a different one for some stores.
Json Products::store(Product::SubStoreType type, const Player& player, const Realm& realm,
                     std::string_view list) {
    Json products = Json::array();
    for (const auto& row : rows(realm))
        if (row->store == type) products.push_back(describe(*row, player, realm));
    return {{std::string(list), std::move(products)}, {"subStoreType", static_cast<int32_t>(type)}};
}

namespace {

Json getStore(Request& request) {
    const auto store = [&](Product::SubStoreType type, std::string_view list) {
        return Products::store(type, request.player, request.realm, list);
    };
    Json reply{{"coinsStore", store(Product::Coins, "coins")},
               {"spinsStore", store(Product::Spins, "spins")},
               {"gemsStore", store(Product::Gems, "gems")},
               {"specialStore", store(Product::Special, "special")},
               {"passStore", store(Product::BattlePass, "products")},
               {"chestStore", store(Product::Chest, "chests")},
               {"equipChestStore", store(Product::Equip, "equipChests")},
               {"petStore", store(Product::Pet, "products")},
               {"boomStore", store(Product::Boom, "special")},
               {"dailyWheelStore", store(Product::DailyWheel, "wheel")}};
    reply["specialStore"]["islandRange"] = {2, -1};
    if (request.realm.setting("offers") == "none")  // what the game would offer unasked
        reply["specialStore"] = reply["boomStore"] = Json::object();
    // Run last, so the shares find the stores in place and can add their own, as the offers do
    // with achievementStore.
    StoreShare::run(request, reply);
    return reply;
}

// Every paid row, so that an event which opens later finds its products known to the phone.
void listPaidProducts(Request& request, Json& reply) {
    // These are bare keys, without the application id that describe puts before them.
    Json& keys = reply["productList"] = Json::array();
    for (const auto& row : Products::rows(request.realm))
        if (row->price > 0) keys.push_back(std::string(row->key));
}

const LoginShare productsAtLogin{listPaidProducts};
const Route productRoutes[] = {{"logic.logicHandler.getStore", "S2CGetStore", getStore}};

}  // namespace
