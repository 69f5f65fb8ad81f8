// A purchase for money: the phone's store takes it, the server verifies it, and only then is it confirmed.
#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "game/activities/activity_manager.h"
#include "game/activities/battle_pass/battle_pass_activity.h"
#include "game/analytics/error_log_type.h"
#include "game/analytics/log_manager.h"
#include "game/app/scenes/scene_manager.h"
#include "game/core/device_helper.h"
#include "game/core/event_manager.h"
#include "game/data/profile_manager.h"
#include "game/flow/popup_turn.h"
#include "game/menu/popups/feedback_controller.h"
#include "game/net/messages/purchase.h"
#include "game/net/net_error_code.h"
#include "game/net/net_manager.h"
#include "game/store/ad_manager.h"
#include "game/store/notices.h"
#include "game/store/store_manager.h"
#include "game/store/store_reward_controller.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/notice_controller.h"
#include "game/ui/ui_manager.h"

namespace {

// Counted from the moment the phone's store hands the purchase over, not from the tap. Only the
// waiting ends then; the verification goes on.
constexpr double patienceSeconds = 10;  // then the player may play on
constexpr double resendSeconds = 30;

using PurchaseError = NetErrorCode::ClientErrorCode;

}  // namespace

// Until OnInitialized has set isPaymentInited, a further call starts the billing service again;
// refuseUnready relies on that. Each id is the application id, a dot and the key, so "coins1"
// becomes "<applicationId>.coins1".
void StoreManager::initPurchaseData(const List<Str>& productKeys) {
    if (productKeys.empty() || isPaymentInited) return;
    productList = productKeys;
    std::vector<std::string> ids;
    for (const std::string& key : productList)
        ids.push_back(Options::text("billing.applicationId") + "." + key);
    Billing::initialize(*this, *this, std::move(ids));
}

void StoreManager::OnInitialized(const std::vector<Billing::Product>& products) {
    billingProducts = products;
    isPaymentInited = true;
    EventManager::Instance().TriggerEvent(EventKeys::OnStoreUpdate);
}

void StoreManager::OnServiceDisconnected() {
    gpDisconnectFlag = true;
    logWarning("[StoreManager] the billing service can't be reached");
}

void StoreManager::OnInitializeFailed(const std::string& reason) {
    logWarning("[StoreManager] the billing service has not started: {}", reason);
    LogManager::Instance().logError(ErrorLogType::IAP_INIT_FAIL, reason, reason);
}

// A product without a price text counts as unknown. The pointer leads into billingProducts, so it
// must not be kept across another OnInitialized, which replaces the list.
const Billing::Product* StoreManager::getLocalizedProduct(std::string_view productId) const {
    const auto found = std::ranges::find(billingProducts, productId, &Billing::Product::id);
    return found == billingProducts.end() || found->localizedPriceString.empty() ? nullptr : &*found;
}

// One purchase runs at a time, and a further tap is ignored without a word. A product with an
// unconfirmed purchase is refused with a message, also when that purchase comes from an earlier
// run or the server has turned it down.
void StoreManager::buyProduct(const Shared<Product>& product) {
    if (!product || purchaseInProgress) return;
    const std::string id = product->id;
    if (std::ranges::any_of(purchasingDic, [&](const auto& open) { return open.second.productId == id; }))
        return showErrorCode(PurchaseError::PRODUCT_STILL_PURCHASING);
    if (!isPaymentInited) return refuseUnready(id);

    const Billing::Product* offered = getLocalizedProduct(id);
    if (!offered || !offered->availableToPurchase) {
        showErrorCode(PurchaseError::PRODUCT_NOT_AVAILABLE);
        return LogManager::Instance().logError(ErrorLogType::BUY_PRODUCT_ERROR,
                                               "Product is not available : " + id, "not available : " + id);
    }

    // Set before the phone's store is asked, because ProcessPurchase and OnPurchaseFailed
    // recognise the player's purchase by it. It also holds the spinner, and endRunningPurchase
    // lifts the ban on ads that is set here.
    purchaseInProgress = RunningPurchase{id, UIManager::Instance().ShowWaiting(), {}};
    AdManager::Instance().setInterForbid(true);
    Billing::initiatePurchase(id);
    // Prices are in cents: 499 is logged as 4.99.
    LogManager::Instance().logOrderSubmit(SceneManager::Instance().getShowSceneName(), id,
                                          offered->localizedTitle, product->price / 100.0, "USD");
}

void StoreManager::refuseUnready(const std::string& productId) {
    LogManager& log = LogManager::Instance();
    if (gpDisconnectFlag) {
        showErrorCode(PurchaseError::GP_DISCONNECT);
        log.logError(ErrorLogType::GP_DISCONNECT,
                     "Unable to connect to the Google Play Billing service. : " + productId);
    } else {
        showErrorCode(PurchaseError::PAYMENT_NOT_INIT);
        log.logError(ErrorLogType::BUY_PRODUCT_ERROR, "Payment is initializing : " + productId,
                     "initializing : " + productId);
    }
    // Starts the service once more with the same keys, so that a later tap may find it ready.
    initPurchaseData(productList);
}

// Returns true once for a running purchase, whoever comes first: the timer, the failure or the
// server's answer. Callers use this to tell whether the player was still waiting. Dropping the
// record also lets go of the spinner.
bool StoreManager::endRunningPurchase(std::string_view productId) {
    if (!purchaseInProgress || purchaseInProgress->productId != productId) return false;
    purchaseInProgress->timeOut.cancel();
    purchaseInProgress.reset();
    AdManager::Instance().setInterForbid(false);
    return true;
}

void StoreManager::OnPurchaseFailed(const Billing::Failure& failure) {
    // A failure for another product leaves the running purchase and its spinner alone.
    endRunningPurchase(failure.productId);
    logInfo("[StoreManager] purchase failed: {}, {}", failure.errorCode, failure.message);
    const bool cancelled = failure.reason == "UserCancelled";
    // After a cancellation the contact notice comes at once; after other failures it opens from
    // the error notice's callback.
    if (cancelled) ContactNoticeController::CreateAndPopup("UserCancelled", failure.productId);
    else
        NoticeController::Show(
            "", LocaleManager::FillIn(LocaleManager::L("store_purchase_failed"), {failure.errorCode}),
            [failure] {
                ContactNoticeController::CreateAndPopup("errorCode:" + failure.errorCode, failure.productId);
            });
    LogManager::Instance().logOrderPay(cancelled ? "cancel" : "failure", failure.transactionId,
                                       failure.productId, 0, "error code:" + failure.errorCode, 0, "", "",
                                       failure.reason);
}

void StoreManager::ProcessPurchase(const Billing::Purchase& purchase) {
    // The phone's store can also hand over purchases nobody is waiting for, such as those left
    // from an earlier run. Only a match with the running product counts as this run's, and that
    // later decides when the reward popup may come.
    const bool ofThisRun = purchaseInProgress && purchaseInProgress->productId == purchase.productId;
    // The timer starts before the receipt is looked at, so the spinner ends even if the receipt
    // can't be read and the method returns below.
    if (ofThisRun)
        purchaseInProgress->timeOut = after(*this, patienceSeconds, [this, id = purchase.productId] {
            if (endRunningPurchase(id))
                showErrorCode(NetErrorCode::ClientErrorCode::PRODUCT_STILL_PURCHASING);
        });

    // The receipt is nested: its "Payload" is itself JSON text, with the signed order in "json"
    // and its signature beside it. The order stays as text for the server, since the signature
    // belongs to exactly that text; it is parsed just for the order id.
    const Json payload = parseJson(as<Str>(member(parseJson(purchase.receipt), "Payload")));
    // A transaction already in the map is being verified or was refused. Going on would overwrite
    // its counters and start a second sender.
    if (!payload.is_object() || purchasingDic.contains(purchase.transactionId)) return;
    OpenPurchase& open = purchasingDic[purchase.transactionId];
    open.productId = purchase.productId;
    open.ofThisRun = ofThisRun;
    open.receipt = as<Str>(member(payload, "json"));
    open.signature = as<Str>(member(payload, "signature"));
    open.orderId = as<Str>(member(parseJson(open.receipt), "orderId"));
    open.sending = run(*this, verifyUntilAnswered(purchase.transactionId));
}

// Has no end of its own: onVerifyPurchase stops it when a verdict arrives. The id is taken by
// value because the routine outlives the call that started it.
Flow<> StoreManager::verifyUntilAnswered(std::string receiptId) {
    // One of an earlier run waits for its product, and for a scene in which its popup can stand.
    while (!SceneManager::Instance().GetCurrScene() || (!purchaseInProgress && !isInit && islandId != 0))
        co_await seconds(0.25);
    for (;;) {
        startGoogleVerify(receiptId);
        co_await seconds(resendSeconds);
    }
}

// Without a time limit: however late the answer comes, it counts.
void StoreManager::startGoogleVerify(const std::string& receiptId) {
    // The entry has to exist, as the index operator would add an empty one.
    OpenPurchase& open = purchasingDic[receiptId];
    C2SVerifyPurchase ask;
    ask.platform = DeviceHelper::Instance().getPlatformType();
    ask.islandId = islandId;
    ask.productId = open.productId;
    ask.receiptId = receiptId;
    ask.receipt = open.receipt;
    ask.signature = open.signature;
    // Counts requests sent without a verdict so far. onVerifyPurchase takes one off per verdict,
    // and a null reply takes one off too. The rest tells a duplicate verdict whether an earlier
    // answer went missing.
    ++open.unanswered;
    // The answer may come after the manager or the entry is gone, so the callback holds a weak
    // handle and the id, and looks the entry up again.
    const auto onAnswer = [self = Ref(*this), receiptId](Shared<S2C> reply, auto) {
        if (!self) return;
        const auto open = self->purchasingDic.find(receiptId);
        if (open == self->purchasingDic.end()) return;  // confirmed after an earlier answer
        if (const auto verdict = std::dynamic_pointer_cast<S2CVerifyPurchase>(reply))
            self->onVerifyPurchase(receiptId, verdict);
        else if (!reply) --open->second.unanswered;  // it has never left
    };
    NetManager::Instance().Send(ask, S2CVerifyPurchase::Type(), std::nullopt, onAnswer);
}

// Sends each open purchase again at once instead of waiting out the rest of the 30 seconds.
// Refused ones stay stopped.
void StoreManager::onReconnect() {
    for (auto& [receiptId, open] : purchasingDic) {
        if (open.refused) continue;
        open.sending.stop();
        open.sending = run(*this, verifyUntilAnswered(receiptId));
    }
}

void StoreManager::onVerifyPurchase(const std::string& receiptId, const Shared<S2CVerifyPurchase>& reply) {
    OpenPurchase& open = purchasingDic[receiptId];
    open.sending.stop();
    --open.unanswered;
    // A copy, because consumeOrder erases the entry and with it what `open` refers to.
    const OpenPurchase purchase = open;
    const bool awaited = endRunningPurchase(purchase.productId);

    if (reply->Succeed()) {
        // What was bought is taken from the purchase itself, so the later lookups go by that id.
        reply->productId = purchase.productId;
        if (!awaited) purchase.totals->takeOut(reply->items);
        // The goods are handed on before the order is confirmed. The phone's store brings an
        // unconfirmed purchase again, so a stop in between does not lose it.
        onVerified(reply, purchase.ofThisRun);
        consumeOrder(receiptId);
        return logPurchaseEvent(purchase, receiptId, reply->price, 0, reply->iapCount);
    }

    if (reply->errorCode != NetErrorCode::Common::IAP_DUPLICATE_ORDER) {
        // Two requests may both be refused; the second refusal shows and logs nothing. The entry
        // stays in the map, unconfirmed, and a success that still arrives for it is delivered.
        if (std::exchange(open.refused, true)) return;  // it stays open until the next start
        NoticeController::Show("", reply->showErrorMsg());
    } else {
        consumeOrder(receiptId);
        logPurchaseEvent(purchase, receiptId, reply->price, 1, 0);
        // The answer that had the goods was lost: only a login brings them now.
        if (purchase.unanswered > 0)
            ReLoginNoticeController::Show("", reply->showErrorMsg(),
                                          [] { DeviceHelper::Instance().RestartApplication(); });
        else if (awaited) NoticeController::Show("", reply->showErrorMsg());
        else return;
    }
    LogManager::Instance().logOrderPay("failure", receiptId, purchase.productId, 0, "server verify failed", 0,
                                       "", "", "none");
}

void StoreManager::handRepliesTo(UIPopupBase& popup, Product::SubStoreType type, Takes takes) {
    // Takers hold no popup alive; entries whose popup is gone are swept out whenever a new one
    // registers.
    std::erase_if(replyTakers, [](const ReplyTaker& taker) { return !taker.popup; });
    replyTakers.push_back({popup, type, std::move(takes)});
}

void StoreManager::claimFreeProduct(const Product& product, int activityId) {
    if (!freeClaim.isRunning()) freeClaim = run(*this, requestFreeProduct(product.id, activityId));
}

// Sends the message of a paid purchase, but with no entry in purchasingDic: nothing is resent by
// verifyUntilAnswered or confirmed to the phone's store. The id is a copy, as the product may be
// gone before the answer.
Flow<> StoreManager::requestFreeProduct(std::string productId, int activityId) {
    C2SVerifyPurchase claim;
    claim.platform = DeviceHelper::Instance().getPlatformType();
    claim.islandId = KProfileManager::Instance().IslandId();
    claim.productId = productId;
    claim.receiptId = claim.receipt = "";
    claim.activityId = activityId;
    const auto answer = co_await requestUntilAnswered<S2CVerifyPurchase>(claim, {.spinner = Spinner::AtOnce});
    if (answer.succeeded()) onVerified(answer.reply, true);
    else NoticeController::Show("", answer.errorText());
}

// Paid and free purchases meet here. The answer takes one of three ways: a wheel product is
// announced by its id, a popup registered with handRepliesTo gets the whole reply, and the rest
// goes to deliver. Event settings and event products are updated in all three cases.
void StoreManager::onVerified(const Shared<S2CVerifyPurchase>& reply, bool ofThisRun) {
    KProfileManager::Instance().updateIapCount(reply->iapCount);
    KProfileManager::Instance().updateIapTotal(reply->iapTotal);

    const Shared<Product> product = getProductById(reply->productId);
    const std::int32_t type = product ? product->productType : Product::None;
    // A popup that is already closing no longer counts, so its answer falls back to deliver. A
    // reply without an activityList does too, even when a popup would take it.
    const bool taken = std::ranges::any_of(replyTakers, [&](const auto& taker) {
        return taker.popup && taker.popup->IsOpen() && !taker.popup->IsClosing() && taker.type == type &&
               (!taker.takes || taker.takes(reply->productId));
    });
    if (triggerProduct && triggerProduct->id == reply->productId) addTriggerPackBuyCount(reply->productId);
    if (type == Product::DailyWheel) {
        PurchaseEventParam bought;
        bought.productId = reply->productId;
        EventManager::Instance().TriggerEvent(EventKeys::OnPurchaseSuccess, bought);
    } else if (taken && !reply->activityList.missing()) {
        s2cProtoParam handed;
        handed.s2cProto = reply;
        EventManager::Instance().TriggerEvent(EventKeys::S2CProtoEvent, handed);
    } else {
        deliver(*reply, ofThisRun);
    }
    if (!reply->activityConfig.empty())
        ActivityManager::Instance().updateActivityConfig(reply->activityConfig);
    updateActivityProducts(reply->superSaleStore, reply->multiTiersStore);
}

// The pass brings no goods: its own screen shows that it is there.
static void showBoughtPass(const std::string& productId) {
    const Shared<Product> product = StoreManager::Instance().getProductById(productId);
    const BattlePassActivity* pass = BattlePassActivity::getBattlePassActivity();
    if (product && product->productType == Product::BattlePass && pass)
        pass->openBattlePassMain([] {}, false);
}

void StoreManager::deliver(const S2CVerifyPurchase& reply, bool ofThisRun) {
    OnPurchaseAchievementPack(reply.productId);
    if (!reply.activityList.missing()) ActivityManager::Instance().updateActivitys(reply.activityList);
    // The goods are booked as on the way now, though the popup may open much later. They sit
    // behind a shared pointer because the move-only booking would make the lambda uncopyable.
    // `show` moves them out, so it must run once, and it keeps the product id separately.
    const auto goods = std::make_shared<RewardItem>(reply.productId, reply.items, reply.cardPackRewards,
                                                    std::make_unique<OnTheWay>(reply.items));
    const auto show = [this, goods, productId = reply.productId] {
        showList.push_back(std::move(*goods));
        showRewardView();
        showBoughtPass(productId);
    };
    openInTurn(*this, show, ofThisRun ? Moment::OverAll : Moment::AtHome);
}

void StoreManager::showRewardView() {
    // One reward popup at a time. Goods that arrive meanwhile stay in showList until showNext
    // comes round.
    if (showList.empty() || UIManager::Instance().ExistsUI<StoreRewardController>()) return;
    // Kept as a local to the end of the method, so the booking lasts until the popup has been
    // created.
    const RewardItem next = std::move(showList.front());
    showList.pop_front();
    const auto showNext = [self = Ref(*this)] {
        // Goes through a timer of 0 seconds, because inside the callback the old popup may still
        // exist and the check above would stop the chain.
        if (self) after(self, 0, [self] { self->showRewardView(); });
    };
    StoreRewardController::createAndPopup(next.items, next.productId, showNext, next.rewards);
}

void StoreManager::consumeOrder(const std::string& receiptId) {
    // The erase makes the confirmation happen once per entry; a second call for the same id does
    // nothing.
    if (purchasingDic.erase(receiptId) > 0) Billing::confirmPendingPurchase(receiptId);
}

void StoreManager::logPurchaseEvent(const OpenPurchase& purchase, const std::string& receiptId, int cents,
                                    int duplicate, int iapCount) {
    // The list's price wins over the one in the server's answer, which serves when no list holds
    // the product.
    if (const Shared<Product> product = getProductById(purchase.productId)) cents = product->price;
    else logError("[StoreManager] no list holds the product {}", purchase.productId);

    LogManager& log = LogManager::Instance();
    log.logPurchaseEvent(static_cast<float>(cents) / 100, purchase.productId, "product", receiptId, 1, "USD",
                         iapCount);
    // Without an order id in the receipt the transaction id stands in. A duplicate is logged here
    // as well, marked with 1.
    log.logOrderPay("success", purchase.orderId.empty() ? receiptId : purchase.orderId, purchase.productId,
                    cents / 100.0, "none", duplicate, getLogicScene(), getOrderContext("order_param"),
                    "none");
}
