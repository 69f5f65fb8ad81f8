#pragma once

#include <string>
#include <string_view>

#include "game/data/records/product.h"
#include "game/data/tables/table.h"

class Realm;
struct Player;

// A row of assets/tables/products.json. Its coins count in first buildings of the player's island.
struct ProductRow : TableRow<ProductRow> {
    Str key;
    Product::SubStoreType store = Product::None;
    int32_t price = 0;  // in US cents; 0 for what is free or costs no money
    Shared<Item> cost;  // of a chest, in coins or gems
    Items items;
    int32_t label = 0;
    int32_t discountPercent = 0;
    Str discountText;
    Json more;  // further keys that the client gets as they are: "packName", "countLimit" ...

    void keys(Keys& keys);
};

// What the server sells.
namespace Products {

const Rows<ProductRow>& rows(const Realm& realm);
std::string idOf(std::string_view key, const Realm& realm);  // as client and phone know it
const ProductRow* find(std::string_view productId, const Realm& realm);

Items atIslandPrices(const Items& items, std::int64_t unitPrice);  // copies, with their coins counted out

// For replies: one product, and a whole store as {"products": [...], "subStoreType": 7}.
Json describe(const ProductRow& row, const Player& player, const Realm& realm);
Json store(Product::SubStoreType type, const Player& player, const Realm& realm,
           std::string_view list = "products");

}  // namespace Products
