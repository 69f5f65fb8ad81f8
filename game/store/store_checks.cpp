// The store's steps in the queues of popups: at login, and for a player who has run short.
#include "game/data/config_manager.h"
#include "game/data/profile_manager.h"
#include "game/flow/popup_order.h"
#include "game/store/ads/ad_reward_controller.h"
#include "game/store/ads/ad_wheel_controller.h"
#include "game/store/first_charge/first_charge_controller.h"
#include "game/store/gem_shop/gem_shop_main_controller.h"
#include "game/store/shelves/top_ups.h"
#include "game/store/store_manager.h"

namespace {

// Null stands for two cases: the first charge isn't on offer, or the special list is empty.
Shared<Product> offeredFirstPurchase() {
    const StoreManager& store = StoreManager::Instance();
    return store.isFirstChargeAvailable() ? store.getFirstChargeProduct() : nullptr;
}

// The island is tested first, so below adOpen the ad manager isn't asked at all.
bool offersVideo(AdManager::RewardAdType type) {
    return KProfileManager::Instance().IslandId() >= ConfigManager::Instance().adOpen &&
           AdManager::Instance().isRVReady(type);
}

}  // namespace

// Like the other steps here it ends in GoOn whatever the player did, so it delays the queue but
// doesn't end it. The wait on closed keeps the next popup from opening over this one.
Flow<Then> checkFirstCharge(CheckRun& run) {
    if (!run.hasShowSpecialOffer)
        co_await closed(FirstChargeController::createAndPopup(offeredFirstPurchase()));
    co_return Then::GoOn;
}

Flow<Then> checkGemStore(CheckRun&) {
    if (const GemShopActivity* shop = GemShopActivity::getGemShopActivity())
        co_await closed(shop->showIntroducePopup());
    co_return Then::GoOn;
}

// Both shortage queues list this ahead of their offers and endOrderContext after them, so what is
// bought in between carries the scene and parameter of this run.
Flow<Then> setOrderContext(CheckRun& run) {
    StoreManager::Instance().cahceOrderContext("order_scene", run.orderScene);
    StoreManager::Instance().cahceOrderContext("order_param", run.orderParam);
    co_return Then::GoOn;
}

Flow<Then> endOrderContext(CheckRun&) {
    StoreManager::Instance().clearOrderContext();
    co_return Then::GoOn;
}

// The first purchase goes before the discount on spins. The count of 0 is met by the first spins
// product in the discount list, so that one is offered; with none there the product is null and no
// popup opens.
Flow<Then> checkPopSpinBoomOrFirstPurchase(CheckRun&) {
    if (const Shared<Product> pack = offeredFirstPurchase())
        co_await closed(FirstChargeController::createAndPopup(pack));
    else
        co_await closed(ReplenishController::createAndPopup(
            StoreManager::Instance().getDiscountProduct(ItemType::Spins, 0)));
    co_return Then::GoOn;
}

// Needs both the ad group and a ready video; the coin step below has no group test.
Flow<Then> checkSpinAd(CheckRun&) {
    if (AdManager::Instance().isGroup("a") && offersVideo(AdManager::SLOT_SCENE))
        co_await closed(AdWheelController::createAndPopup());
    co_return Then::GoOn;
}

// The whole price goes in, not what is lacking: getDiscountProduct takes off the coins held
// itself.
Flow<Then> checkPopCoinBoomStore(CheckRun& run) {
    const Shared<Product> coins = StoreManager::Instance().getDiscountProduct(ItemType::Coin, run.buildPrice);
    co_await closed(ReplenishController::createAndPopup(coins));
    co_return Then::GoOn;
}

Flow<Then> checkCoinAd(CheckRun&) {
    if (offersVideo(AdManager::ISLAND_SCENE))
        co_await closed(MoreCoinController::createAndPopup(AdManager::ISLAND_SCENE));
    co_return Then::GoOn;
}

// Each row ties a place in a queue to its step. The two context steps serve both shortage queues,
// so a change in them touches spins and coins alike.
static const PopupCheck storeChecks[] = {
    {LoginCheck::FirstCharge, checkFirstCharge},
    {LoginCheck::GemStore, checkGemStore},

    {LackSpinCheck::SetOrderContext, setOrderContext},
    {LackSpinCheck::SpinBoomOrFirstPurchase, checkPopSpinBoomOrFirstPurchase},
    {LackSpinCheck::SpinAd, checkSpinAd},
    {LackSpinCheck::ClearOrderContext, endOrderContext},

    {LackCoinCheck::SetOrderContext, setOrderContext},
    {LackCoinCheck::CoinBoomStore, checkPopCoinBoomStore},
    {LackCoinCheck::CoinAd, checkCoinAd},
    {LackCoinCheck::ClearOrderContext, endOrderContext},
};
