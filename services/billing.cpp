/*
 * Plays the store on this device: prices come from a table, an option or a dialog decides how a
 * purchase ends, and paid purchases stay in a JSON file until they are confirmed. A purchase goes
 * from initiatePurchase through answerWith to pay or fail, and pay writes the file before it
 * reports. The listener hears everything in posted calls, which use the owner and listener of the
 * latest initialize. Before the first initialize the catalogue is empty, and nobody would hear of
 * a failure.
 */
#include "services/billing.h"

#include <algorithm>
#include <random>

#include "engine/app.h"
#include "engine/assets/assets.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "services/alert.h"
#include "services/receipt.h"
#include "services/sink.h"

namespace Billing {
namespace {

// Stands for the listener's life: the listener itself is a bare pointer and may be used only while
// this owner is there.
Ref<Entity> listenerOwner;
Listener* listening = nullptr;
std::vector<Product> catalogue;

// Takes owner and listener as they are now, so a notice already posted still goes to the right
// listener after another initialize. Whether the owner lives is checked when the notice runs,
// since it may have gone in between.
void tell(std::function<void(Listener&)> notice) {
    App::post([owner = listenerOwner, listener = listening, notice = std::move(notice)] {
        if (owner) notice(*listener);
    });
}

std::string textAt(const Json& json, std::string_view name) {
    const Json& value = member(json, name);
    return value.is_string() ? value.get<std::string>() : "";
}

// What a real store is told in its console, this one reads from the app's table of products.
Product lookUp(const Json& rows, const std::string& id) {
    // Only the part after the last dot counts: "shop.gems.small" is looked up as "small". Without
    // a dot npos + 1 wraps to 0, and the whole id is the key.
    const std::string key = id.substr(id.rfind('.') + 1);
    for (const Json& row : rows) {
        // A row without a whole number as its price is passed over, and a later row with the same
        // key can still match.
        if (textAt(row, "key") != key || !member(row, "price").is_number_integer()) continue;
        const int cents = row["price"];
        // The cents are padded to two digits: 1205 becomes "US$12.05" and 99 becomes "US$0.99".
        return {id, Options::text("billing.answer") != "unavailable", textAt(row, "title"),
                fmt::format("US${}.{:02}", cents / 100, cents % 100), cents};
    }
    // An id without a row still gives a product, not available and priced at 0, so the catalogue
    // has one entry for each id asked for.
    return {.id = id};
}

Files::Path pendingFile() { return Files::Path(App::options().data) / "services" / "billing_pending.json"; }

// An unreadable file may hold what somebody has paid for: it is kept beside the new one.
Json readPending() {
    const Files::Path file = pendingFile();
    if (!Files::exists(file)) return Json::array();
    // A failed read becomes an empty text, which holds no array, so it is treated like a damaged
    // file.
    const Json pending = parseJson(Files::read(file).value_or(""));
    if (pending.is_array()) return pending;
    Files::putAside(file);
    return Json::array();
}

// Serves the purchase just paid and those left from earlier starts alike. The entry stays in the
// file until confirmPendingPurchase takes it out.
void report(const Json& stored) {
    const Purchase purchase{textAt(stored, "productId"), textAt(stored, "transactionId"),
                            textAt(stored, "receipt")};
    tell([purchase](Listener& listener) { listener.ProcessPurchase(purchase); });
}

void fail(const std::string& productId, std::string reason, std::string errorCode) {
    const Failure failure{productId, "", std::move(reason), std::move(errorCode), "No money was charged."};
    tell([failure](Listener& listener) { listener.OnPurchaseFailed(failure); });
}

void pay(const std::string& productId, const std::string& key) {
    // The id begins with the time in 12 hexadecimal digits, padded with zeros so that sorting as
    // text sorts by time. The two random numbers keep purchases of the same millisecond apart.
    std::random_device chance;
    // Purchases that wait are taken up in the order of their ids.
    const std::string transactionId = fmt::format("{:012x}{:08x}{:08x}", Clock::utcMs(), chance(), chance());
    // Each level is turned into text and put into the next as a string: data into payload, payload
    // into receipt. The signature covers exactly this text, so it has to be checked before the
    // text is parsed or written anew.
    const std::string data = writeJson({{"orderId", fmt::format("LOCAL.{}", chance())},
                                        {"productId", productId},
                                        {"purchaseTime", Clock::utcMs()},
                                        {"purchaseToken", transactionId}});
    const std::string payload = writeJson({{"json", data}, {"signature", signReceipt(data, key)}});

    Json pending = readPending();
    pending.push_back({{"productId", productId},
                       {"transactionId", transactionId},
                       {"receipt", writeJson({{"TransactionID", transactionId}, {"Payload", payload}})}});
    // Written before it is reported, so that a game which ends in between gets the purchase at its
    // next start. If the write fails, the listener hears of a failure instead.
    if (Files::writeSafely(pendingFile(), writeJson(pending))) report(pending.back());
    else fail(productId, "Unknown", "Error");
}

// Both the option and the dialog's buttons end here. "forged" goes the whole way of a payment but
// signs with another key; a word without a branch, "decline" among them, counts as declined.
void answerWith(const std::string& answer, const std::string& productId) {
    if (answer == "pay") pay(productId, Options::text("billing.key"));
    else if (answer == "forged") pay(productId, "not " + Options::text("billing.key"));
    else if (answer == "cancel") fail(productId, "UserCancelled", "UserCanceled");
    else fail(productId, "PaymentDeclined", "BillingUnavailable");
}

}  // namespace

void initialize(const Owner& owner, Listener& listener, std::vector<std::string> productIds) {
    writeServiceCall("billing", "initialize", {{"products", productIds.size()}});
    listenerOwner = owner;
    listening = &listener;
    if (Options::text("billing.answer") == "offline")
        return tell([](Listener& listener) {
            listener.OnServiceDisconnected();
            listener.OnInitializeFailed("PurchasingUnavailable");
        });

    const Ref<TextAsset> table = Resources::load<TextAsset>("Billing/products");
    // Without the table the rows are null, and each product comes out as not available.
    const Json rows = table ? parseJson(table->text) : Json();
    catalogue.clear();
    for (const std::string& id : productIds) catalogue.push_back(lookUp(rows, id));
    tell([products = catalogue](Listener& listener) { listener.OnInitialized(products); });
    // Posted after OnInitialized, so the products are announced before the purchases left over
    // from earlier.
    for (const Json& stored : readPending()) report(stored);
}

void initiatePurchase(const std::string& productId) {
    writeServiceCall("billing", "initiatePurchase", {{"productId", productId}});
    const auto product = std::ranges::find(catalogue, productId, &Product::id);
    if (product == catalogue.end()) return fail(productId, "ProductUnavailable", "ItemUnavailable");
    // Read anew at each purchase, so a changed option counts without another initialize. An empty
    // one means the same as "ask".
    if (const std::string answer = Options::text("billing.answer"); !answer.empty() && answer != "ask")
        return answerWith(answer, productId);

    // The buttons keep copies of the id, because the caller's string may be gone when one is
    // pressed.
    Alert::show("Test store",
                fmt::format("{} for {}\n\nThis is a test store: no money is charged.",
                            product->localizedTitle, product->localizedPriceString),
                {{"Decline", [productId] { answerWith("decline", productId); }},
                 {"Cancel", [productId] { answerWith("cancel", productId); }},
                 {"Pay", [productId] { answerWith("pay", productId); }}});
}

void confirmPendingPurchase(const std::string& transactionId) {
    writeServiceCall("billing", "confirmPendingPurchase", {{"transactionId", transactionId}});
    // Writes the list anew without this purchase, which then isn't reported at the next start. An
    // unknown id leaves the entries as they are.
    Json rest = Json::array();
    for (const Json& stored : readPending())
        if (textAt(stored, "transactionId") != transactionId) rest.push_back(stored);
    Files::writeSafely(pendingFile(), writeJson(rest));
}

}  // namespace Billing
