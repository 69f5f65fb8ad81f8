// Rewarded videos: one table tells the client what each pays, and pays it.
#include "server/routes/store/ads.h"

#include <algorithm>

#include "game/data/records/ad_bonus.h"
#include "game/net/net_error_code.h"
#include "server/realm.h"
#include "server/route.h"
#include "server/routes/by_weight.h"
#include "server/routes/store/products.h"

namespace {

struct AdViews {
    static constexpr auto name = "ads";
    Map<int32_t, DailyCount> bySlot;

    void keys(Keys& key) { key("bySlot", bySlot); }
};

// Searches the table for the slot's row. The result is a reference and is not to be changed;
// getAdConfigNew copies the table for its edits.
const Json& adSlot(const Realm& realm, std::int64_t slotId) {
    for (const Json& slot : member(realm.table("ad_slots"), "configRewardAd"))
        if (as<int32_t>(member(slot, "id")) == slotId) return slot;
    // An unknown id gives a value without keys instead of an error. The routes below notice it by
    // the empty lists they read from it.
    return member(nullptr, "");
}

// The client asks for its slots once a run and shows those amounts, also when the player has moved on.
Items atShownPrices(const Items& bonus, const Request& request) {
    const auto& islands = request.realm.islands();
    const std::int64_t last = std::min<std::int64_t>(request.player.island->id, std::ssize(islands));
    // Limits the client's island to those the player has reached and the table knows: on island 7,
    // a request for 9 counts as 7, one for 4 stays 4, and 0 becomes 1. Ids start at 1, hence the
    // index island - 1.
    const std::int64_t island = std::clamp<std::int64_t>(request.number("islandId"), 1, last);
    return Products::atIslandPrices(bonus, islands[island - 1]->buildings[0]->prices[0]);
}

Json getAdConfigNew(Request& request) {
    // A copy, since the weights are taken out and the amounts rewritten for this player alone.
    Json config = request.realm.table("ad_slots");
    for (Json& slot : config["configRewardAd"]) {
        slot.erase("spinWheelWeights");
        // Asked first because the [] of a Json that can be changed would add the missing key to
        // the reply.
        if (slot.contains("countBonus"))
            for (Json& bonus : slot["countBonus"])
                bonus["items"] = writeValue(atShownPrices(as<Items>(member(bonus, "items")), request));
    }
    return {{"clientConfig", std::move(config)}};
}

// The bonus is that of the video as the game has counted it; the server's own count is for the day's limit.
Json claimAdReward(Request& request) {
    auto& [player, body, realm] = request;
    const Json& slot = adSlot(realm, request.number("adId"));
    const auto bonuses = as<List<Shared<AdBonus>>>(member(slot, "countBonus"));
    const int32_t slotId = as<int32_t>(member(slot, "id"));
    // Checked before the view is counted, so a request for a slot without bonuses costs the player
    // nothing of the day's limit.
    if (bonuses.empty()) return failure(NetErrorCode::Common::INVALID_PROTO_ARGUMENTS);
    if (!countAdView(player, realm, slotId))
        return failure(NetErrorCode::Common::IAP_FREE_PRODUCT_REACH_LIMIT);

    const Items bonus = AdBonus::of(bonuses, as<int32_t>(member(body, "count")));
    return {{"items", writeValue(realm.give(player, atShownPrices(bonus, request)))}};
}

Json runSpinWheel(Request& request) {
    auto& [player, body, realm] = request;
    const Json& slot = adSlot(realm, request.number("adId"));
    const auto prizes = as<List<int32_t>>(member(slot, "spinWheelRewards"));
    const auto weights = as<List<int32_t>>(member(slot, "spinWheelWeights"));
    // The drawn index is used on both lists, so they must be equally long; otherwise it could
    // point past the prizes.
    if (prizes.empty() || prizes.size() != weights.size())
        return failure(NetErrorCode::Common::INVALID_PROTO_ARGUMENTS);
    if (!countAdView(player, realm, as<int32_t>(member(slot, "id"))))
        return failure(NetErrorCode::Common::IAP_FREE_PRODUCT_REACH_LIMIT);

    // Drawn on the server and sent as gridIndex, so that the client can show the same field that
    // was paid.
    const std::size_t index = drawByWeight(weights, realm);
    const Items won{realm.give(player, Item(ItemType::Spins, prizes[index]))};
    return {{"gridIndex", index}, {"items", writeValue(won)}};
}

Json clearAdViews(Request& request) {
    request.player.state<AdViews>().bySlot.clear();
    return Json::object();
}

const TesterCommand adCommand{"clearAdViews", clearAdViews};

const Route adRoutes[] = {
    {"logic.logicHandler.getAdConfigNew", "S2CGetAdConfigNew", getAdConfigNew},
    {"logic.logicHandler.claimAdReward", "S2CClaimAdReward", claimAdReward,
     Same{.keys = {"adId", "count"}, .rule = Same::AsLast, .ofDay = true}},
    {"logic.logicHandler.runSpinWheel", "S2CRunSpinWheel", runSpinWheel},
};

}  // namespace

bool countAdView(Player& player, Realm& realm, std::int32_t slotId) {
    // A reference into the player's state, so the increment below is what gets kept.
    int32_t& views = player.state<AdViews>().bySlot[slotId].on(realm.today());
    // With a limit of 3, the calls that find 0, 1 and 2 views pass, and the fourth finds 3 and is
    // refused.
    if (views >= as<int32_t>(member(adSlot(realm, slotId), "limitPerDay"))) return false;
    ++views;
    return true;
}
