// Chests for coins, gems or a video. What the server has booked arrives, whether or not the store is still open.
#include "engine/base/log.h"
#include "game/activities/activity_manager.h"
#include "game/analytics/item_change_reason.h"
#include "game/cards/card_manager.h"
#include "game/core/device_helper.h"
#include "game/core/event_manager.h"
#include "game/core/server_clock.h"
#include "game/core/time_util.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/net/messages/store.h"
#include "game/net/net_error_code.h"
#include "game/net/request.h"
#include "game/pets/merge/equip_chest_manager.h"
#include "game/store/notices.h"
#include "game/store/store_manager.h"
#include "game/ui/locale/locale_manager.h"

namespace {

constexpr RequestOptions chestRequest{.spinner = Spinner::WhenSlow, .timeout = 30};

// The key holds the product key, so each chest has a free turn of its own on this device.
std::string freeChestKey(const ChestProduct& chest) { return "AD_" + chest.productKey; }

// The stored time is in seconds because LocalStorage keeps 32-bit numbers: 1,700,000,000,000 ms
// would not fit, 1,700,000,000 s does. The event follows the write, so a listener that asks
// secondsUntilFree already gets the new wait.
void useUpFreeChest(const ChestProduct& chest) {
    const std::int64_t tomorrow = TimeUtil::getTomorrowTimestamp(ServerClock::now());
    LocalStorage::SetInt(freeChestKey(chest), static_cast<std::int32_t>(tomorrow / 1000));
    commonParam taken;
    taken.strParam = chest.productKey;
    EventManager::Instance().TriggerEvent(EventKeys::OnWatchCardPackAd, taken);
}

// Nothing tells a chest's request from the next one, so it can't be repeated: whether it was booked, only a login says.
Flow<> tellUnanswered(NetManager::TimeoutReason reason) {
    // Other reasons are told in a notice that is waited for. After a timeout the notice offers a
    // restart, and the flow goes on without waiting for it.
    if (reason != NetManager::TimeoutReason::Timeout) co_await noticeRead(NetManager::timeOutText(reason));
    else
        ReLoginNoticeController::Show("", LocaleManager::L("store_chest_unanswered"),
                                      [] { DeviceHelper::Instance().RestartApplication(); });
}

}  // namespace

// A chest never taken reads as -1, which gives a negative difference and so 0, free now. With
// 1,700,000,000 stored and a clock of 1,699,996,400,000 ms, 3600 seconds are left.
std::int64_t StoreManager::secondsUntilFree(const ChestProduct& chest) {
    return std::max<std::int64_t>(LocalStorage::GetInt(freeChestKey(chest), -1) - ServerClock::now() / 1000,
                                  0);
}

// The purse is tested only when coins pay, and holding exactly the price is enough.
void StoreManager::buyCardChest(const ChestProduct& chest, bool buyByAd) {
    if (!buyByAd && KProfileManager::Instance().Coins() < chest.price)
        return showErrorCode(NetErrorCode::Common::INSUFFICIENT_COINS);
    // exchange tests and raises the flag in one step: a second tap while a request is out finds it
    // true and does nothing.
    if (!std::exchange(buyCardChestNetFlag, true)) run(*this, requestCardChest(chest, buyByAd));
}

// The chest is taken by value because the flow outlives the call, and a reload may replace the
// list it came from during the wait.
Flow<> StoreManager::requestCardChest(ChestProduct chest, bool buyByAd) {
    C2SBuyChest ask;
    ask.chestProductId = chest.id;
    ask.buyByAd = buyByAd;
    const auto answer = co_await request<S2CBuyChest>(ask, chestRequest);
    if (!answer) co_await tellUnanswered(answer.reason);
    // Lowered on both paths, before any return; left up, it would block every later card chest.
    buyCardChestNetFlag = false;
    if (!answer) co_return;

    KProfileManager& profile = KProfileManager::Instance();
    // A refusal for the reached limit also uses up the free turn here, so the device's wait falls
    // in line with the server's count.
    if (buyByAd &&
        (answer.succeeded() || answer->errorCode == NetErrorCode::Common::IAP_FREE_PRODUCT_REACH_LIMIT))
        useUpFreeChest(chest);
    if (!answer.succeeded()) {
        // A total of 0 or less is not taken over, so such a refusal leaves the purse alone.
        if (answer->coins > 0) profile.SetCoins(answer->coins);
        logError("buy chest error,code is :{}", answer->errorCode);
        co_return showErrorCode(answer->errorCode);
    }

    // The server's cost is booked, not the price shown. It comes before checkCoins, which is then
    // given the server's total to hold against a purse that has already paid.
    profile.CostCoins(answer->costCoins, ItemChangeReason::BUY_CHEST);
    CardManager::Instance().OnGetCardChest(answer->chest, answer->cardPackRewards, "reward", Vec3(0), {});
    profile.checkCoins(answer->coins);
    if (!answer->activityList.missing()) ActivityManager::Instance().updateActivitys(answer->activityList);
}

// It has a flag of its own, so a card chest on its way doesn't hold up an equipment chest.
void StoreManager::BuyEquipChest(const ChestProduct& chest) {
    if (KProfileManager::Instance().Gems() < chest.price)
        return showErrorCode(NetErrorCode::Common::INSUFFICIENT_GEMS);
    if (!std::exchange(buyEquipChestNetFlag, true)) run(*this, requestEquipChest(chest));
}

// Follows the card chest's order of steps, with gems and without a free turn; a refusal changes
// nothing in the purse.
Flow<> StoreManager::requestEquipChest(ChestProduct chest) {
    C2SBuyEquipChest ask;
    ask.productId = chest.id;
    const auto answer = co_await request<S2CBuyEquipChest>(ask, chestRequest);
    if (!answer) co_await tellUnanswered(answer.reason);
    buyEquipChestNetFlag = false;
    if (!answer) co_return;

    if (!answer.succeeded()) {
        logError("buy equip chest error,code is :{}", answer->errorCode);
        co_return showErrorCode(answer->errorCode);
    }
    KProfileManager::Instance().CostGems(answer->costGems, ItemChangeReason::BUY_EQUIP_CHEST);
    EquipChestManager::Instance().OnGetEquipChest(answer->equipChest, Vec3(0), "store_purchase", {});
}
