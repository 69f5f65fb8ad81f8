// The offers. The "packs" of an event's row are keys of products.json with their limits; no product is in two events.

#include <algorithm>

#include "game/core/saturate.h"
#include "game/net/net_error_code.h"
#include "server/routes/events/event.h"
#include "server/routes/store/sales.h"

namespace {

// Sells its packs one after the other. What is paid is delivered in any case; only the counts wait for their turn.
class PackEvent : public ServerEvent {
public:
    void describe(Json& entry) override {
        Json& packs = entry[isSpecialOffer() ? "superSaleProducts" : "multiTiers"] = Json::array();
        for (int32_t i = 0; i < count(); ++i)
            packs.push_back({{"productId", Products::idOf(keyOf(i), realm())}, {"countLimit", limitOf(i)}});
        entry.erase("packs");
    }
    void onListed(Json& reply) override {
        if (isSpecialOffer())
            reply["superSaleStore"] = Products::store(Product::SuperSale, player(), realm());
        else reply["multiTiersStore"] = Products::store(Product::MultiTiers, player(), realm());
    }
    void onJoin() override { record().buyCounts = std::vector<int32_t>(count()); }

    int32_t positionOf(const ProductRow& product) const {
        int32_t position = 0;
        while (position < count() && keyOf(position) != product.key) ++position;
        return position;
    }
    bool isOnSale(int32_t position) const {
        return isOpen() && position < count() && (picksOne() || position == current());
    }
    bool isTaken(int32_t position) const { return position < current() || (picksOne() && !record().isOpen); }

    void countPurchase(int32_t position) {
        record().buyCounts.resize(count());
        if (++record().buyCounts[position] >= limitOf(position)) ++current();
        // The picture of a flip pack stays to be looked at.
        if (picksOne() || (current() >= count() && !flips())) close();
    }

    // For testers: the tiers before that one count as bought, and no other.
    void setTierIndex(int32_t index) {
        if (isSpecialOffer() || picksOne()) return;
        current() = std::clamp(index, 0, count());
        record().buyCounts.resize(count());
        for (int32_t i = 0; i < count(); ++i) record().buyCounts[i] = i < current() ? limitOf(i) : 0;
    }

private:
    bool isSpecialOffer() const { return row().type == ActivityType::SPECIAL_OFFER; }
    bool picksOne() const { return config("subType") == 430; }
    bool flips() const { return config("subType") == 401 || config("subType") == 411; }
    int32_t& current() const { return isSpecialOffer() ? record().productIndex : record().tierIndex; }
    int32_t count() const { return static_cast<int32_t>(config("packs").size()); }
    Str keyOf(int32_t position) const { return as<Str>(element(element(config("packs"), position), 0)); }
    int32_t limitOf(int32_t position) const {
        return as<int32_t>(element(element(config("packs"), position), 1));
    }
};

void countPack(Sale& sale) {
    for (const auto& event : openEvents(sale.request.player, sale.request.realm))
        if (auto* packs = dynamic_cast<PackEvent*>(event.get());
            packs && packs->isOnSale(packs->positionOf(sale.product)))
            packs->countPurchase(packs->positionOf(sale.product));
}

void allowFreePack(FreeClaim& claim) {
    const auto packs = joinedEvent<PackEvent>(claim.request);
    if (!packs) return;
    const int32_t position = packs->positionOf(claim.product);
    if (packs->isOnSale(position)) claim.refusal = 0;
    else if (packs->isTaken(position)) claim.refusal = NetErrorCode::Common::IAP_FREE_PRODUCT_REACH_LIMIT;
}

Json setTierIndex(Request& request) {
    for (const auto& event : openEvents(request.player, request.realm))
        if (auto* packs = dynamic_cast<PackEvent*>(event.get()))
            packs->setTierIndex(as<int32_t>(member(request.body, "param1")));
    return Json::object();
}

// Its row names stores, all of whose products it covers. Whether the player has applied it, only their phone knows.
struct Coupon : ServerEvent {
    void describe(Json& entry) override {
        Json& groups = entry["couponProducts"] = Json::array();
        for (const Json& store : config("stores")) {
            Json ids = Json::array();
            for (const auto& row : Products::rows(realm()))
                if (store == row->store) ids.push_back(Products::idOf(row->key, realm()));
            groups.push_back({{"subStoreType", store}, {"products", std::move(ids)}});
        }
        entry.erase("stores");
    }
};

void raiseByCoupon(Sale& sale) {
    const auto coupon = openEvent<Coupon>(sale.request.player, sale.request.realm);
    if (!coupon || coupon->record().buyCount >= as<int32_t>(coupon->config("couponCountLimit"))) return;
    if (std::ranges::count(as<List<int32_t>>(coupon->config("stores")), sale.product.store) == 0) return;
    ++coupon->record().buyCount;
    for (const auto& item : sale.goods)
        item->itemCount =
            saturatedProduct(item->itemCount, 100 + as<int64_t>(coupon->config("couponPercent"))) / 100;
}

// The packs that belong to no event.
bool getsOffers(const Request& request) {
    return request.player.island->id >= 3 && request.realm.setting("offers") != "none";
}

void listTriggerPacks(Request& request, Json& reply) {
    if (getsOffers(request))
        reply["triggerStore"] = Products::store(Product::Trigger, request.player, request.realm);
}

void triggerWhenDry(Request& request, Json& reply) {
    if (reply.contains("spinResult") && request.player.spins < 5) listTriggerPacks(request, reply);
}

// The pack of the player's island, or of the last one that had any: its window may still be open. That only the
// phone knows, and it shows none whose window is over.
void listAchievementPack(Request& request, Json& reply) {
    if (!getsOffers(request)) return;
    for (const auto& row : Products::rows(request.realm))
        if (row->store == Product::Achievement &&
            as<int32_t>(member(row->more, "islandId")) <= request.player.island->id)
            reply["achievementStore"] = Products::describe(*row, request.player, request.realm);
}

const EventClass<PackEvent> packRules{ActivityType::MULTI_TIERS_PACK, ActivityType::SPECIAL_OFFER};
const EventClass<Coupon> couponRules{ActivityType::COUPON};
const BeforeSale couponBeforeSale{raiseByCoupon};
const AtSale packsAtSale{countPack};
const AtFreeClaim packsAtFreeClaim{allowFreePack};
const TesterCommand tierCommand{"setTierIndex", setTierIndex};
const LoginShare triggerPacksAtLogin{listTriggerPacks};
const ReplyShare triggerPacksAtSpin{triggerWhenDry};
const StoreShare achievementPackInStore{listAchievementPack};

}  // namespace
