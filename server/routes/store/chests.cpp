// Chests for coins, gems or a video.
#include <algorithm>

#include "game/core/saturate.h"
#include "game/net/net_error_code.h"
#include "server/routes/events/event_hooks.h"
#include "server/routes/store/ads.h"
#include "server/routes/store/sales.h"

namespace {

// How often each chest was taken for a video that day. This comes on top of the limit of the
// CardChest slot, which all chests share.
struct FreeChests {
    static constexpr auto name = "freeChests";
    Map<std::string, DailyCount> byKey;

    void keys(Keys& key) { key("byKey", byKey); }
};

// Null also for a product of another store or a row without a cost or items, so callers may use
// cost and items[0] unchecked once they have a row.
const ProductRow* chestRow(std::string_view productId, Product::SubStoreType store, const Realm& realm) {
    const ProductRow* row = Products::find(productId, realm);
    return row && row->store == store && row->cost && !row->items.empty() ? row : nullptr;
}

Json buyChest(Request& request) {
    auto& [player, body, realm] = request;
    // Refusals carry the player's coins too, so the client can correct what it shows.
    const auto refuse = [&](int code) { return Json{{"errorCode", code}, {"coins", player.coins}}; };
    const ProductRow* row = chestRow(request.text("chestProductId"), Product::Chest, realm);
    if (!row) return refuse(NetErrorCode::Common::IAP_INVALID_PRODUCT_ID);

    const bool byAd = request.number("buyByAd") == 1;
    // The row counts the price in units of the island: 30 units at 2000 cost 60000. The product
    // saturates instead of overflowing.
    const int64_t cost = byAd ? 0 : saturatedProduct(row->cost->itemCount, realm.unitPrice(player));
    if (player.coins < cost) return refuse(NetErrorCode::Common::INSUFFICIENT_COINS);
    if (byAd) {
        int32_t& taken = player.state<FreeChests>().byKey[row->key].on(realm.today());
        // The order matters: a chest already taken that day is refused before countAdView, so no
        // view is used up for it.
        if (taken > 0 || !countAdView(player, realm, AdSlotId::CardChest))
            return refuse(NetErrorCode::Common::IAP_FREE_PRODUCT_REACH_LIMIT);
        ++taken;
    }

    // Nothing below refuses any more, so the coins are not taken without a chest being given. The
    // reply reads coins and stars after the give and so includes what that changed.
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

    // The cost is no greater than the gems held, so it fits the narrower type. Unlike a chest for
    // coins, its price does not depend on the island.
    player.gems -= static_cast<int32_t>(row->cost->itemCount);
    return {{"equipChest", writeValue(realm.give(player, *row->items[0]))},
            {"costGems", row->cost->itemCount}};
}

const Route chestRoutes[] = {{"logic.logicHandler.buyChest", "S2CBuyChest", buyChest},
                             {"logic.logicHandler.buyEquipChest", "S2CBuyEquipChest", buyEquipChest}};

}  // namespace
