// Chests for coins, gems or a video, and the goods that the store is the first to sell.
#include <algorithm>

#include "game/core/saturate.h"
#include "game/data/tables/equip_tables.h"
#include "game/net/net_error_code.h"
#include "server/routes/events/event_hooks.h"
#include "server/routes/store/ads.h"
#include "server/routes/store/sales.h"

namespace {

struct FreeChests {
    static constexpr auto name = "freeChests";
    Map<std::string, DailyCount> byKey;

    void keys(Keys& key) { key("byKey", byKey); }
};

const ProductRow* chestRow(std::string_view productId, Product::SubStoreType store, const Realm& realm) {
    const ProductRow* row = Products::find(productId, realm);
    return row && row->store == store && row->cost && !row->items.empty() ? row : nullptr;
}

Json buyChest(Request& request) {
    auto& [player, body, realm] = request;
    const auto refuse = [&](int code) { return Json{{"errorCode", code}, {"coins", player.coins}}; };
    const ProductRow* row = chestRow(request.text("chestProductId"), Product::Chest, realm);
    if (!row) return refuse(NetErrorCode::Common::IAP_INVALID_PRODUCT_ID);

    const bool byAd = request.number("buyByAd") == 1;
    const int64_t cost = byAd ? 0 : saturatedProduct(row->cost->itemCount, realm.unitPrice(player));
    if (player.coins < cost) return refuse(NetErrorCode::Common::INSUFFICIENT_COINS);
    if (byAd) {
        int32_t& taken = player.state<FreeChests>().byKey[row->key].on(realm.today());
        if (taken > 0 || !countAdView(player, realm, AdSlotId::CardChest))
            return refuse(NetErrorCode::Common::IAP_FREE_PRODUCT_REACH_LIMIT);
        ++taken;
    }

    player.coins -= cost;
    const Json chest = writeValue(realm.give(player, *row->items[0]));
    Json reply{{"chest", chest}, {"costCoins", cost}, {"coins", player.coins}, {"stars", player.stars}};
    tellChangedEvents(request, reply);
    return reply;
}

Json buyEquipChest(Request& request) {
    auto& [player, body, realm] = request;
    const ProductRow* row = chestRow(request.text("productId"), Product::Equip, realm);
    if (!row) return failure(NetErrorCode::Common::IAP_INVALID_PRODUCT_ID);
    if (player.gems < row->cost->itemCount) return failure(NetErrorCode::Common::INSUFFICIENT_GEMS);

    player.gems -= static_cast<int32_t>(row->cost->itemCount);
    return {{"equipChest", writeValue(realm.give(player, *row->items[0]))},
            {"costGems", row->cost->itemCount}};
}

void giveEquip(Player& player, Item& item, Realm&) {
    auto& bag = player.bagData;
    auto stack = std::ranges::find_if(bag, [&](const auto& piece) { return piece->itemId == item.itemId; });
    if (stack == bag.end()) stack = bag.insert(stack, std::make_shared<EquipInfo>(item.itemId, 0));
    (*stack)->itemCount = saturatedSum((*stack)->itemCount, static_cast<int32_t>(item.itemCount));
}

// Each piece is one of those that the chest's information popup shows on the player's island.
void giveEquipChest(Player& player, Item& chest, Realm& realm) {
    const auto table = TableChestEquip::Parse(realm.config("chest_equip"));
    if (!table) return;
    const List<int32_t> ids = table->getEquipIds(player.island->id, chest.itemType);
    const int64_t pieces = ids.empty() ? 0 : table->getEquipCount(player.island->id, chest.itemType);
    std::map<int32_t, int64_t> drawn;
    for (int64_t i = 0; i < pieces * chest.itemCount; ++i) ++drawn[ids[realm.roll(std::ssize(ids))]];
    chest.items = {};
    for (const auto& [id, count] : drawn)
        chest.items.push_back(realm.give(player, Item(ItemType::Equip, count, id)));
}

template <int32_t KProfile::*counter>
void giveCounted(Player& player, Item& item, Realm&) {
    player.*counter = saturatedSum(player.*counter, static_cast<int32_t>(item.itemCount));
}

const ItemGiver storeGivers[] = {
    {ItemType::PetExp, giveCounted<&KProfile::petExp>},
    {ItemType::PetFoodComm, giveCounted<&KProfile::petFoodComm>},
    {ItemType::Equip, giveEquip},
    {ItemType::EquipWoodenChest, giveEquipChest},
    {ItemType::EquipGoldenChest, giveEquipChest},
    {ItemType::EquipMagicalChest, giveEquipChest},
};

const Route chestRoutes[] = {{"logic.logicHandler.buyChest", "S2CBuyChest", buyChest},
                             {"logic.logicHandler.buyEquipChest", "S2CBuyEquipChest", buyEquipChest}};

}  // namespace
