/*
 * Holds the product lists of one island and finds products in them. A load stops the one before it
 * and asks the server until an answer comes; success replaces the lists, then the waiting
 * callbacks get the error code, and only after a success are the events sent. Login starts such a
 * load and adds the activities' products from its own reply, while a new island starts over. The
 * scenes and order context of purchases are kept here as well, apart from the lists.
 */
#include "game/store/store_manager.h"

#include <algorithm>
#include <ranges>

#include "engine/base/log.h"
#include "game/core/event_manager.h"
#include "game/core/login_order.h"
#include "game/core/release_order.h"
#include "game/data/profile_manager.h"
#include "game/net/messages/login.h"
#include "game/net/messages/store.h"
#include "game/net/request.h"
#include "game/store/prices.h"

static const ReleasedAtRestart storeAtRestart{ReleaseStep::Store, StoreManager::Release};

// The load only starts here and its answer comes later; the activities' products are in the login
// reply and don't wait for it.
static const AtLogin storeAtLogin{LoginStep::Store, [](const S2CLogin& reply) {
                                      StoreManager& store = StoreManager::Instance();
                                      store.initSoreData(KProfileManager::Instance().IslandId());
                                      store.updateActivityProducts(reply.superSaleStore,
                                                                   reply.multiTiersStore);
                                      store.updateTriggerStore(reply.triggerStore);
                                  }};

// A step of its own, so the purchases take their own place in the order of login.
static const AtLogin purchasesAtLogin{LoginStep::Purchases, [](const S2CLogin& reply) {
                                          StoreManager::Instance().initPurchaseData(reply.productList);
                                      }};

StoreManager::StoreManager() {
    EventManager& events = EventManager::Instance();
    events.AddListener(EventKeys::OnGoToNextIsland, {this, &StoreManager::onGoToNextIsland});
    events.AddListener(EventKeys::OnReconnectSuccess, {this, &StoreManager::onReconnect});
}

StoreManager::~StoreManager() = default;

// Lists that are there answer at once with 0, within the call. Another island, or lists not yet
// loaded, means a fresh load and a later callback.
void StoreManager::getStoreData(int island, StoreCallback callback) {
    if (island != islandId || !isInit) resetStoreData(island, std::move(callback));
    else if (callback) callback(0);
}

// Clears the waiting callbacks before the new one is added; initSoreData called directly keeps
// them. isInit drops first, so the old island's lists don't pass for the new one's while loading.
void StoreManager::resetStoreData(int island, StoreCallback callback) {
    initStoreCallback.clear();
    isInit = false;
    initSoreData(island, std::move(callback));
}

void StoreManager::initSoreData(int island, StoreCallback callback) {
    islandId = island;
    if (callback) initStoreCallback.push_back(std::move(callback));
    // The earlier flow is stopped before the next starts; otherwise its late answer could fill the
    // lists with another island's products under the new islandId.
    loading.stop();
    loading = run(*this, loadStoreData());
}

Flow<> StoreManager::loadStoreData() {
    C2SGetStore ask;
    ask.islandId = islandId;
    auto answer = co_await request<S2CGetStore>(ask);
    // No answer is tried again every 5 seconds without telling the callbacks. An answer that
    // refuses ends the loop and is passed on as an error code.
    while (!answer) {
        co_await seconds(5);
        answer = co_await request<S2CGetStore>(ask);
    }

    isInit = answer.succeeded();
    if (isInit) {
        onGetStoreResponse(*answer.reply);
    } else {
        // Forgets the island of a refused load, and isInit is false by now, so the next
        // getStoreData asks the server again.
        islandId = 0;
        logError("[StoreManager] get store error, code is : {}", answer->errorCode);
    }
    // The list is emptied before the callbacks run, so one that asks for the store again adds to a
    // new list and not to the one being walked.
    for (const auto& callback : std::exchange(initStoreCallback, {})) callback(answer->errorCode);
    if (!answer.succeeded()) co_return;
    EventManager::Instance().TriggerEvent(EventKeys::CreateNewActivity);
    EventManager::Instance().TriggerEvent(EventKeys::CreateNewTriggerPack);
}

// Each list is replaced whole, so products of the island before don't linger. The activity
// products and the trigger product aren't touched: they come by other ways.
void StoreManager::onGetStoreResponse(const S2CGetStore& reply) {
    coinProducts = reply.coinsStore;
    spinProducts = reply.spinsStore;
    gemProducts = reply.gemsStore;
    specialProducts = reply.specialStore;
    chestProducts = reply.chestStore;
    equipChestProducts = reply.equipChestStore;
    petProducts = reply.petStore;
    boomProducts = reply.boomStore;
    dailyWheelProducts = reply.dailyWheelStore;
    battlePassProducts = reply.passStore;
    AchievementPack = reply.achievementStore;
    storeIslandRangeDic = reply.storeIslandRangeDic;
}

void StoreManager::onGoToNextIsland() { resetStoreData(KProfileManager::Instance().IslandId()); }

// Null entries are skipped, which lets getProductById pass in slots that may be empty.
static Shared<Product> productWithId(std::ranges::range auto&& products, std::string_view productId) {
    for (const auto& product : products)
        if (product && std::string_view(product->id) == productId) return product;
    return nullptr;
}

// Other item types give an empty list, which the store screen takes as no section.
StoreManager::Products StoreManager::getProducts(ItemType itemType) const {
    switch (itemType) {
        case ItemType::Coin: return coinProducts;
        case ItemType::Spins: return spinProducts;
        case ItemType::Gem: return gemProducts;
        default: return std::vector<Shared<Product>>();
    }
}

Shared<Product> StoreManager::getFirstChargeProduct() const {
    return specialProducts.empty() ? nullptr : specialProducts.front();
}

Shared<Product> StoreManager::getBattlePassProduct() const {
    return battlePassProducts.empty() ? nullptr : battlePassProducts.front();
}

Shared<Product> StoreManager::getDailyWheelProduct(std::string_view productId) const {
    return productWithId(dailyWheelProducts, productId);
}

// Filters a copy, so boomProducts keeps its entries and their order; the products themselves are
// shared.
StoreManager::Products StoreManager::getDiscountProducts(ItemType itemType) const {
    Products products = boomProducts;
    std::erase_if(products, [&](const auto& product) { return mainItemOf(*product).itemType != itemType; });
    return products;
}

// Takes the first product that covers the need, in the server's order, or the last if none does.
// With a price of 5000 and 3200 coins held, 1800 are needed: of 1000, 2000 and 6000 the 2000 is
// chosen. A need of 9000 gets the 6000. Only coins are set off against what is held; for spins the
// count is taken as given.
Shared<Product> StoreManager::getDiscountProduct(ItemType itemType, std::int64_t itemCount) const {
    if (itemType == ItemType::Coin) itemCount -= KProfileManager::Instance().Coins();
    const Products products = getDiscountProducts(itemType);
    for (const auto& product : products)
        if (mainItemOf(*product).itemCount >= itemCount) return product;
    return products.empty() ? nullptr : products.back();
}

// Each source gives its match or null, and the last line returns the first that isn't null. When
// an id stands in several lists, the order here decides, so special products win over the plain
// ones. A new list must be added here to be found by id.
Shared<Product> StoreManager::getProductById(std::string_view productId) const {
    const Shared<Product> candidates[] = {
        productWithId(specialProducts, productId),
        productWithId(multiTiersProductDic | std::views::values, productId),
        productWithId(specialOfferProductDic | std::views::values, productId),
        triggerProduct,
        productWithId(boomProducts, productId),
        productWithId(dailyWheelProducts, productId),
        AchievementPack,
        productWithId(gemProducts, productId),
        productWithId(petProducts, productId),
        productWithId(spinProducts, productId),
        productWithId(coinProducts, productId),
        productWithId(battlePassProducts, productId),
        productWithId(votGemsProducts, productId),
    };
    return productWithId(candidates, productId);
}

// A product with a known id replaces the old one; ids missing from the new lists stay.
void StoreManager::updateActivityProducts(const Products& superSale, const Products& multiTiers) {
    for (const auto& product : superSale) specialOfferProductDic[product->id] = product;
    for (const auto& product : multiTiers) multiTiersProductDic[product->id] = product;
}

// The last scene is kept, since getLogicScene reads back() and that needs at least one entry.
void StoreManager::popLogicScene() {
    if (orderSceneStack.size() > 1) orderSceneStack.pop_back();
}

// The scene's number is the index, so the names must stand in the order of LogicScene; a new scene
// needs its name at the same place.
std::string_view StoreManager::getLogicScene() const {
    constexpr std::string_view names[] = {"spin", "build", "merge", "shop",  "voyage",
                                          "card", "wheel", "pet",   "quest", "westrush"};
    return names[static_cast<int>(orderSceneStack.back())];
}

// find adds no entry for an unknown key, so asking leaves the context as it was and gives the
// fallback.
Str StoreManager::getOrderContext(const std::string& key, Str fallback) const {
    const auto found = orderContextDic.find(key);
    return found == orderContextDic.end() ? fallback : Str(found->second);
}
