// The gem shop event: its row lists the products, and its record counts what the player has bought.
#include "game/net/net_error_code.h"
#include "server/routes/events/event.h"
#include "server/routes/store/ads.h"
#include "server/routes/store/products.h"

namespace {

// describe shows the products and sell sells them, both from the event's row. Purchases are
// counted by product id in the record's buyCountsJson, which the limits are held against.
struct GemShop : ServerEvent {
    void describe(Json& entry) override {
        Json products = Json::array(), limits = Json::array();
        for (const Json& row : config("products")) {
            // A price of 0 gems marks a product that is paid for with a video; sell goes by the
            // same rule.
            const Item price(ItemType::Gem, as<int32_t>(member(row, "gems")));
            products.push_back({{"id", member(row, "id")},
                                {"items", writeValue(prizes(member(row, "items")))},
                                {"price", price.ToJson()},
                                {"buyByAd", price.itemCount == 0 ? 1 : 0}});
            limits.push_back({{"productId", member(row, "id")}, {"countLimit", member(row, "limit")}});
        }
        // The raw rows give way to two lists in the client's form, one of products and one of
        // limits, joined by the product id.
        entry.erase("products");
        entry["gemShopProducts"] = std::move(products);
        entry["gemShop"] = std::move(limits);
    }

    // A product without gems is had for a video.
    Json sell(std::string productId) {
        // The testers' panel names it like a product of the store.
        if (const std::string app = Products::idOf("", realm()); productId.starts_with(app))
            productId.erase(0, app.size());
        // Kept in a local, because the iterator found next points into it until the sale is done.
        const auto rows = as<List<Json>>(config("products"));
        const auto row =
            std::ranges::find_if(rows, [&](const Json& one) { return member(one, "id") == productId; });
        if (row == rows.end()) return failure(NetErrorCode::Common::IAP_INVALID_PRODUCT_ID);

        const int32_t gems = as<int32_t>(member(*row, "gems"));
        // A product not bought yet has no entry and counts as 0.
        const int32_t bought = as<int32_t>(member(record().buyCountsJson, productId));
        // The purchase limit comes first, so a sold-out product uses up no video. With a limit of
        // 2, purchases that find 0 and 1 pass, and the third is refused.
        if (bought >= as<int32_t>(member(*row, "limit")) ||
            (gems == 0 && !countAdView(player(), realm(), AdSlotId::GemShop)))
            return failure(NetErrorCode::Common::IAP_FREE_PRODUCT_REACH_LIMIT);
        // A product for a video costs 0 gems, so a view counted above is not lost through this
        // refusal.
        if (player().gems < gems) return failure(NetErrorCode::Common::INSUFFICIENT_GEMS);

        // Gems and count change only after all the checks, so a refused sale leaves both as they
        // were.
        player().gems -= gems;
        record().buyCountsJson[productId] = bought + 1;
        const Items given = realm().give(player(), prizes(member(*row, "items")));
        return {{"productId", productId}, {"items", writeValue(given)}, {"costGems", gems}};
    }
};

Json buyGemShopItem(Request& request) {
    // Null when the shop is not open for the player; the client is then told that the product is
    // unknown.
    const auto shop = openEvent<GemShop>(request.player, request.realm);
    if (!shop) return failure(NetErrorCode::Common::IAP_INVALID_PRODUCT_ID);
    Json reply = shop->sell(request.text("productId"));
    // Only a sale has changed the record, so a refusal goes back without news of events.
    if (!reply.contains("errorCode")) tellChangedEvents(request, reply);
    return reply;
}

const EventClass<GemShop> gemShopRules{ActivityType::GEM_SHOP};
const Route gemShopRoutes[] = {{"logic.logicHandler.buyGemShopItem", "S2CBuyGemShopItem", buyGemShopItem}};

}  // namespace
