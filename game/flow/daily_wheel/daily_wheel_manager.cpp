/*
 * Keeps the wheel's settings for the player's island and carries out its turns. Login and each
 * move to a next island call init, whose reply fills the fields and unlocks the wheel. A free or
 * ad turn goes straight to runWheel; a golden one starts with a purchase and gets there through
 * the success event. The answer updates the profile first, and then the coins go either to the
 * receiver or directly to the player.
 */
#include "game/flow/daily_wheel/daily_wheel_manager.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/analytics/item_change_reason.h"
#include "game/app/game_manager.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/core/login_order.h"
#include "game/core/release_order.h"
#include "game/core/saturate.h"
#include "game/core/server_clock.h"
#include "game/core/time_util.h"
#include "game/data/profile_manager.h"
#include "game/flow/popup_order.h"
#include "game/net/messages/daily.h"
#include "game/net/protocol_sequencer.h"
#include "game/net/request.h"
#include "game/store/store_manager.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/notice_controller.h"

static const ReleasedAtRestart dailyWheelAtRestart{ReleaseStep::DailyWheel, DailyWheelManager::Release};
static const AtLogin dailyWheelAtLogin{
    LoginStep::DailyWheel,
    [](const S2CLogin&) { DailyWheelManager::Instance().init(KProfileManager::Instance().IslandId()); }};

DailyWheelManager::DailyWheelManager() {
    EventManager& events = EventManager::Instance();
    events.AddListener(EventKeys::OnPurchaseSuccess, {this, &DailyWheelManager::onPurchaseSuccess});
    events.AddListener(EventKeys::OnGoToNextIsland, {this, &DailyWheelManager::onGoToNextIsland});
}

void DailyWheelManager::init(int islandId) {
    // A higher island makes the loaded fields stale. With island 3 loaded, init(3) returns at once
    // and init(4) asks again. After a failed reply the same island may be asked for again too.
    if (islandId > _islandId) isInit = false;
    if (isInit) return;
    C2SGetDailyWheelConfig getConfig;
    getConfig.islandId = _islandId = islandId;
    request<S2CGetDailyWheelConfig>(*this, getConfig, [this](const auto& answer) {
        if (answer) onGetDailyWheelConfig(*answer.reply);
    });
}

void DailyWheelManager::onGoToNextIsland() { init(KProfileManager::Instance().IslandId()); }

void DailyWheelManager::onGetDailyWheelConfig(const S2CGetDailyWheelConfig& reply) {
    // Cleared first, so that a refused reply leaves the wheel locked.
    isInit = false;
    if (!reply.Succeed()) return;
    openIsland = as<int>(member(reply.common, "openIsland"));
    buyLimitDay = as<int>(member(reply.common, "buyLimitDay"));
    buyBet = as<int>(member(reply.common, "buyBet"));
    storeItem = as<Str>(member(reply.coins, "storeItem"));
    for (int number = 0; std::int64_t & coins : coinsList)
        coins = as<std::int64_t>(member(reply.coins, fmt::format("coins_{}", ++number)));
    // A single field that pays nothing keeps the whole wheel locked.
    isInit = std::ranges::min(coinsList) > 0;
    EventManager::Instance().TriggerEvent(EventKeys::OnInitDailyWheel);
}

bool DailyWheelManager::isUnlock() const {
    return isInit && KProfileManager::Instance().IslandId() >= openIsland && GuideUtil::IsServerGuideFinish();
}

bool DailyWheelManager::canShowEntrance() const { return isUnlock() && !IsDailyWheelShowOnce; }

void DailyWheelManager::switchDailyWheel() {
    if (!isUnlock()) return;
    IsDailyWheelShowOnce = true;
    GameManager::Instance().SwitchToDailyWheel();
}

std::int64_t DailyWheelManager::getGridCoins(int rewardIndex) const {
    // Numbers out of range are pulled in: 0 reads the first reward and 9 the eighth.
    return coinsList[std::clamp(rewardIndex, 1, gridCount) - 1];
}

std::int64_t DailyWheelManager::timeUntilFree() const {
    return saturatedDifference(KProfileManager::Instance().Profile()->dailyWheelCD, ServerClock::now());
}

bool DailyWheelManager::hasBoughtToday() const {
    const std::int64_t lastBuyTime = KProfileManager::Instance().Profile()->dailyWheelLastBuyTime;
    // Compares whole day numbers and not 24 hours: a purchase in the last millisecond of a day no
    // longer counts one millisecond later.
    return lastBuyTime / TimeUtil::MILLISECS_PER_DAY >= ServerClock::now() / TimeUtil::MILLISECS_PER_DAY;
}

bool DailyWheelManager::isShowGolden() const { return !isFreeAvaliable() && !hasBoughtToday(); }

// The profile's count is that of the day of the last purchase.
bool DailyWheelManager::isReachBuyLimit() const {
    // A count left from an earlier day is taken as 0, so with a limit of 1 yesterday's purchase
    // doesn't block today's.
    return (hasBoughtToday() ? KProfileManager::Instance().Profile()->dailyWheelBuyCount : 0) >= buyLimitDay;
}

void DailyWheelManager::runWheel(WheelType type, Receiver receiver) {
    turning.stop();
    turning = run(*this, askForTurn(type, std::move(receiver)));
}

Flow<> DailyWheelManager::askForTurn(WheelType type, Receiver receiver) {
    C2SRunWheel turn;
    turn.wheelType = static_cast<int>(type);
    // Taken once before the loop, so every retry carries the same number. The sequence is added to
    // only after a successful answer.
    turn.seq = ProtocolSequencer::WheelSeq();
    Answer<S2CRunWheel> answer;
    while (!answer) {  // the turn may be booked, or paid for: it is never given up
        answer = co_await request<S2CRunWheel>(turn, {.spinner = Spinner::AtOnce});
        // Shown both for no answer and for a refusal, but only the former goes round again once
        // the notice is closed.
        if (!answer.succeeded()) co_await closed(NoticeController::Show("", answer.errorText()));
    }
    if (!answer.succeeded()) {
        if (receiver) receiver(std::nullopt);
        co_return;
    }

    KProfileManager& player = KProfileManager::Instance();
    // The profile comes before the receiver, because the screen reads the new waiting time and
    // purchase day from it to choose its next wheel.
    player.Profile()->updateDailyWheel(answer->runCDTime, answer->buyCountDay, answer->lastBuyTime);
    ProtocolSequencer::AddSequence(ProtocolSequencer::Wheel);
    // The coins are credited in one place only: by a receiver that answers true, or here when
    // there is none or it declines.
    if (!receiver || !receiver(Turn{answer->gridIndex, answer->coins}))
        player.AddCoins(answer->coins, ItemChangeReason::DAILY_WHEEL);
}

void DailyWheelManager::purchaseForWheel(Receiver receiver) {
    const Shared<Product> product = StoreManager::Instance().getDailyWheelProduct(storeItem);
    if (!product) return void(receiver(std::nullopt));
    // Kept before buying starts, since success is reported only by the event that
    // onPurchaseSuccess hears.
    buyer = std::move(receiver);
    StoreManager::Instance().buyProduct(product);
}

void DailyWheelManager::onPurchaseSuccess(const PurchaseEventParam& purchase) {
    // The buyer is taken out as it is used. A purchase that nobody waits for still runs its turn,
    // with an empty receiver, and its coins are credited directly.
    if (purchase.productId == storeItem) runWheel(WheelType::Golden, std::exchange(buyer, {}));
}
