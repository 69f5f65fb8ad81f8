#pragma once

#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/motion/flow.h"
#include "engine/world/timer.h"
#include "game/core/singleton.h"
#include "game/data/on_the_way.h"
#include "game/data/records/product.h"
#include "game/data/records/reward.h"
#include "game/ui/hold.h"
#include "services/billing.h"

class StoreController;
class UIPopupBase;
struct AchievementPackData;
struct S2CGetStore;
struct S2CVerifyPurchase;

// Knows what the player's island sells, and sees each purchase through from the tap to its reward popup. It grants
// nothing itself: the server's answer does. Screens sell with a `BuyButton`.
class StoreManager : public Singleton<StoreManager>, private Billing::Listener {
public:
    using Products = List<Shared<Product>>;
    using ProductMap = std::map<std::string, Shared<Product>, std::less<>>;
    using StoreCallback = std::function<void(std::int32_t errorCode)>;  // 0: the lists are there

    StoreManager();
    ~StoreManager() override;

    // The island's lists. Without an answer it asks again and again.
    void getStoreData(int island, StoreCallback callback);  // at once when they are loaded
    void resetStoreData(int island, StoreCallback callback = {});
    void initSoreData(int island, StoreCallback callback = {});

    Products getProducts(ItemType itemType) const;  // coins, spins or gems
    const List<Shared<ChestProduct>>& getChestProducts() const { return chestProducts; }
    const List<Shared<ChestProduct>>& getEquipChestProducts() const { return equipChestProducts; }
    const Products& GetPetProducts() const { return petProducts; }
    Shared<Product> getFirstChargeProduct() const;
    Shared<Product> getBattlePassProduct() const;
    Shared<Product> getDailyWheelProduct(std::string_view productId) const;
    Products getDiscountProducts(ItemType itemType) const;  // missing until the lists have come
    // The first that is large enough, else the last. For coins the count is a price, of which the player holds some.
    Shared<Product> getDiscountProduct(ItemType itemType, std::int64_t itemCount) const;
    Shared<Product> getProductById(std::string_view productId) const;

    // The products that events bring
    void updateActivityProducts(const Products& superSale, const Products& multiTiers);
    const ProductMap& getSpecialOfferList() const { return specialOfferProductDic; }
    const ProductMap& getMultiTiersProducts() const { return multiTiersProductDic; }
    void setVotGemProducts(Products products) { votGemsProducts = std::move(products); }

    // Buying for money: store_purchases.cpp
    void initPurchaseData(const List<Str>& productKeys);
    const Billing::Product* getLocalizedProduct(std::string_view productId) const;  // from "OnStoreUpdate" on
    void buyProduct(const Shared<Product>& product);
    void claimFreeProduct(const Product& product, int activityId);  // of a pack; it arrives like a paid one
    // While the popup is open it gets the answers for products of that type as "S2CProtoEvent", and has to credit
    // their items and event records itself. There is no reward popup then.
    using Takes = std::function<bool(std::string_view productId)>;  // without one: all of them
    void handRepliesTo(UIPopupBase& popup, Product::SubStoreType type, Takes takes = {});
    // All that an answer brings. The reward popup of an earlier run's purchase waits for its turn.
    void deliver(const S2CVerifyPurchase& reply, bool ofThisRun = true);

    // Chests, whose requests outlive the store's screen: store_chests.cpp
    void buyCardChest(const ChestProduct& chest, bool buyByAd);
    void BuyEquipChest(const ChestProduct& chest);
    bool isBuyingCardChest() const { return buyCardChestNetFlag; }
    static std::int64_t secondsUntilFree(const ChestProduct& chest);  // 0: a video gets it now

    // The packs that come by rule: store_pack_rules.cpp
    bool isFirstChargeAvailable() const;

    void updateTriggerStore(const List<Shared<TriggerProduct>>& products);
    Shared<TriggerProduct> getTriggerProduct(bool needGenerate);  // none outside a window, which it may open
    std::int32_t getTriggerPackExpire() const { return triggerPackExpire; }  // UTC seconds
    int getTriggerPackBuyCount(const std::string& productId) const;
    bool isBoughtUp(const TriggerProduct& pack) const;
    void addTriggerPackBuyCount(const std::string& productId) { ++triggerPackBuyDic[productId]; }

    Shared<AchievementProduct> AchievementPack;
    bool IsAchievementPackAvailable();  // in one of its windows
    void openWindowIfDue();             // for whoever is about to show the pack
    bool IsLastPopupAchievementPack();
    std::int64_t GetAchievementPackExpireTime();  // seconds left
    void OnPurchaseAchievementPack(std::string_view productId);

    // Where the player shops from, and why: every purchase reports it
    enum class LogicScene { spin, build, merge, shop, voyage, card, wheel, pet, quest, westrush };
    void pushLogicScene(LogicScene scene) { orderSceneStack.push_back(scene); }
    void popLogicScene();
    std::string_view getLogicScene() const;
    void cahceOrderContext(const std::string& key, std::string value) {
        orderContextDic[key] = std::move(value);
    }
    Str getOrderContext(const std::string& key, Str fallback = {}) const;
    void clearOrderContext() { orderContextDic.clear(); }

    Ref<StoreController> storeUI;  // while it is open

private:
    // Paid for, and not confirmed to the phone's store yet.
    struct OpenPurchase {
        std::string productId, orderId, receipt, signature;
        int unanswered = 0;  // requests that have gone out
        std::shared_ptr<EarlyTotals> totals = std::make_shared<EarlyTotals>();
        bool ofThisRun = false;
        bool refused = false;
        Routine sending;
    };
    // The one that the player waits for.
    struct RunningPurchase {
        std::string productId;
        Hold spinner;
        Timer timeOut;
    };
    struct ReplyTaker {
        Ref<UIPopupBase> popup;
        std::int32_t type;
        Takes takes;
    };
    struct RewardItem {
        std::string productId;
        Items items;
        Rewards rewards;
        std::unique_ptr<OnTheWay> booked;
    };

    Flow<> loadStoreData();
    void onGetStoreResponse(const S2CGetStore& reply);
    void onGoToNextIsland();

    void OnInitialized(const std::vector<Billing::Product>& products) override;
    void OnServiceDisconnected() override;
    void OnInitializeFailed(const std::string& reason) override;
    void ProcessPurchase(const Billing::Purchase& purchase) override;
    void OnPurchaseFailed(const Billing::Failure& failure) override;
    void refuseUnready(const std::string& productId);
    bool endRunningPurchase(std::string_view productId);  // false when another or none runs
    Flow<> verifyUntilAnswered(std::string receiptId);
    void startGoogleVerify(const std::string& receiptId);
    void onReconnect();
    void onVerifyPurchase(const std::string& receiptId, const Shared<S2CVerifyPurchase>& reply);
    Flow<> requestFreeProduct(std::string productId, int activityId);
    void onVerified(const Shared<S2CVerifyPurchase>& reply, bool ofThisRun);
    void consumeOrder(const std::string& receiptId);
    void logPurchaseEvent(const OpenPurchase& purchase, const std::string& receiptId, int cents,
                          int duplicate, int iapCount);
    void showRewardView();

    Flow<> requestCardChest(ChestProduct chest, bool buyByAd);
    Flow<> requestEquipChest(ChestProduct chest);

    std::int32_t loadTriggerPackExpire();
    AchievementPackData& CheckAchievementPackData();
    void saveAchievementPackData() const;

    int islandId = 0;  // whose lists are loaded or asked for; 0 after a refusal
    bool isInit = false;
    Routine loading;
    std::vector<StoreCallback> initStoreCallback;
    Products spinProducts, coinProducts, gemProducts, specialProducts, petProducts, boomProducts,
        dailyWheelProducts, battlePassProducts, votGemsProducts;
    List<Shared<ChestProduct>> chestProducts, equipChestProducts;
    ProductMap multiTiersProductDic, specialOfferProductDic;
    Map<std::string, List<std::int32_t>> storeIslandRangeDic;

    List<Str> productList;
    bool isPaymentInited = false;
    bool gpDisconnectFlag = false;
    std::vector<Billing::Product> billingProducts;
    std::optional<RunningPurchase> purchaseInProgress;
    std::map<std::string, OpenPurchase> purchasingDic;  // by transaction
    Routine freeClaim;  // one at a time: a second request would get the answer of the first
    std::vector<ReplyTaker> replyTakers;
    std::deque<RewardItem> showList;

    bool buyCardChestNetFlag = false;
    bool buyEquipChestNetFlag = false;

    Shared<TriggerProduct> triggerProduct;
    std::int32_t triggerPackExpire = -1;  // not read yet
    std::map<std::string, int> triggerPackBuyDic;
    Shared<AchievementPackData> achievementPackData;

    std::map<std::string, std::string> orderContextDic;
    std::vector<LogicScene> orderSceneStack{LogicScene::spin};
};
