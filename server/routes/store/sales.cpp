/*
 * Sells the store's products: it checks what the client shows as payment and credits the goods. A
 * request enters through verifyPurchase and goes on to sell, which either asks the listeners of
 * AtFreeClaim about a free product or checks a signed receipt. Both ways end in deliver, the one
 * place that credits goods. The Purchases state of the players links the steps: its transactions
 * make a receipt pay once in the whole realm, and its golden spins are counted up here and paid
 * out at login.
 */
#include "server/routes/store/sales.h"

#include <openssl/crypto.h>

#include <algorithm>

#include "game/core/saturate.h"
#include "game/net/net_error_code.h"
#include "server/routes/events/event_hooks.h"
#include "server/routes/rewards/waiting_rewards.h"
#include "services/receipt.h"

namespace {

using SaleError = NetErrorCode::Common;

// The order matters: BeforeSale may still change the goods, then they are given, and AtSale runs
// when the player has them. The IAP counters are read last, so the reply carries what sell has
// just added.
Json deliver(Request& request, const ProductRow& product) {
    auto& [player, body, realm] = request;
    Json reply{{"price", product.price}};
    Sale sale{request, product, Products::atIslandPrices(product.items, realm.unitPrice(player)), reply};
    BeforeSale::run(sale);
    // A daily wheel product adds one spin instead of items, and its reply has no "items".
    if (product.store == Product::DailyWheel) ++player.state<Purchases>().goldenSpins;
    else reply["items"] = writeValue(sale.goods = realm.give(player, sale.goods));
    AtSale::run(sale);
    tellChangedEvents(request, reply);
    reply["iapCount"] = player.iapCount;
    reply["iapTotal"] = player.iapTotal;
    return reply;
}

Json claimFree(Request& request, const ProductRow& product) {
    // The claim starts out refused, so a product that no listener clears is not given away.
    FreeClaim claim{request, product, SaleError::IAP_FREE_PRODUCT_CANNOT_BUY};
    AtFreeClaim::run(claim);
    return claim.refusal != 0 ? failure(claim.refusal) : deliver(request, product);
}

bool isSigned(const std::string& receipt, const std::string& signature, const Realm& realm) {
    const std::string key = realm.setting("billing.key");
    const std::string expected = signReceipt(receipt, key);
    // The sizes must be equal before the comparison, which reads expected.size() bytes from both
    // sides. CRYPTO_memcmp takes the same time wherever the bytes differ.
    return !key.empty() && signature.size() == expected.size() &&
           CRYPTO_memcmp(signature.data(), expected.data(), expected.size()) == 0;
}

bool hasBeenDelivered(const Str& transaction, const Realm& realm) {
    // Looks through all players, not just the buyer, so a receipt can't be used again from another
    // account.
    return std::ranges::any_of(realm.players(), [&](const auto& entry) {
        return std::ranges::count(entry.second.template state<Purchases>().transactions, transaction) > 0;
    });
}

Json sell(Request& request) {
    auto& [player, body, realm] = request;
    const std::string productId = request.text("productId"), receipt = request.text("receipt");
    const ProductRow* product = Products::find(productId, realm);
    if (!product || product->cost) return failure(SaleError::IAP_INVALID_PRODUCT_ID);
    if (receipt.empty())
        return product->price == 0 ? claimFree(request, *product)
                                   : failure(SaleError::IAP_FREE_PRODUCT_CANNOT_BUY);

    // Only what is signed counts: the request's own "receiptId" could be anything.
    const Json signedData = parseJson(receipt);
    const Str transaction = as<Str>(member(signedData, "purchaseToken"));
    if (!isSigned(receipt, request.text("signature"), realm) || transaction.empty())
        return failure(SaleError::IAP_VERIFY_FAILED);
    // Without this a receipt for a cheap product could be shown for a dear one.
    if (as<Str>(member(signedData, "productId")) != productId)
        return failure(SaleError::IAP_VERIFY_PRODUCT_ID_MISMATCH);
    if (hasBeenDelivered(transaction, realm)) return failure(SaleError::IAP_DUPLICATE_ORDER);

    // Recorded before delivery, so the same receipt is a duplicate from here on.
    player.state<Purchases>().transactions.push_back(transaction);
    player.iapCount = saturatedSum(player.iapCount, 1);
    player.iapTotal = saturatedSum(player.iapTotal, product->price);
    return deliver(request, *product);
}

Json verifyPurchase(Request& request) {
    Json reply = sell(request);
    reply["productId"] = request.text("productId");
    reply["receiptId"] = request.text("receiptId");
    return reply;
}

// Their wheel has gone with the last run of the game: the row's goods wait for the player instead.
void payOutGoldenSpins(Request& request, Json&) {
    auto& [player, body, realm] = request;
    const auto row = std::ranges::find(Products::rows(realm), Product::DailyWheel, &ProductRow::store);
    if (request.number("reconnect") != 0 || row == Products::rows(realm).end()) return;
    // The reference counts down the stored number itself: three spins left file three rewards and
    // leave zero, so the next login pays nothing more.
    for (int32_t& left = player.state<Purchases>().goldenSpins; left > 0; --left)
        fileReward(player, realm, Reward::RewardReason::System,
                   Products::atIslandPrices((*row)->items, realm.unitPrice(player)));
}

const LoginShare goldenSpinsAtLogin{payOutGoldenSpins};

// A free claim whose answer was lost gets it again. A receipt never does: it pays once, whoever shows it.
const Route saleRoutes[] = {
    {"logic.logicHandler.verifyPurchase", "S2CVerifyPurchase", verifyPurchase,
     Same{{"productId", "activityId", "receipt"}, Same::WhenRefused, SaleError::IAP_DUPLICATE_ORDER}}};

}  // namespace
