// Builds and repairs: from the tap to the star.

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/log.h"
#include "game/activities/battle_pass/battle_pass_activity.h"
#include "game/analytics/item_change_reason.h"
#include "game/analytics/log_manager.h"
#include "game/app/game_manager.h"
#include "game/content/audio_manager.h"
#include "game/core/event_manager.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/flow/check_manager.h"
#include "game/hud/top_ui_controller.h"
#include "game/island/island_helper.h"
#include "game/island/player_island_manager.h"
#include "game/island/view/building_controller.h"
#include "game/net/messages/island.h"
#include "game/net/net_error_code.h"
#include "game/net/request.h"
#include "game/pets/merge/equip_chest_manager.h"
#include "game/store/ad_manager.h"
#include "game/store/ads/ad_fix_building_controller.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/ui_manager.h"
#include "game/ui/until_answered.h"

namespace {

constexpr std::string_view fromIsland = "island_", fromShop = "shop_";

// A duplicate is a build the server has booked before. The queue takes it as a success, but its
// coins and stars come as totals, so nothing is added or deducted.
bool isDuplicate(const S2CBuildOrFix& reply) {
    return reply.errorCode == NetErrorCode::Island::BUILD_DUPLICATE;
}

// Settles the coins of a booked build. A fresh one deducts its cost; a duplicate takes over the
// server's totals, and as EndBuild skips FlyStar for it, the star sound is played here.
void payFor(const S2CBuildOrFix& reply) {
    KProfileManager& player = KProfileManager::Instance();
    const auto reason = reply.fixFlag == 1 ? ItemChangeReason::BUILDING_FIX : ItemChangeReason::BUILDING_BUY;
    if (!isDuplicate(reply)) {
        player.CostCoins(reply.costCoins, reason);
        return;
    }
    player.SetCoins(reply.coins);
    player.SetStars(reply.stars);
    AudioManager::Instance().playSound("build_star");
    LogManager::Instance().logPropConsume(ItemType::Coin, reply.costCoins, std::string(reason));
}

std::unique_ptr<OnTheWay> hold(const Shared<Reward>& reward) {
    return reward ? std::make_unique<OnTheWay>(reward->items) : nullptr;
}

void logBuild(const S2CBuildOrFix& reply) {
    LogManager& log = LogManager::Instance();
    const bool fixed = reply.fixFlag == 1;
    if (reply.nextIslandId == 3) log.LogGrtFinishIsland2();
    if (fixed && !LocalStorage::GetBool(LocalStorage::Key::LogFixBuildingEvent)) {
        LocalStorage::SetBool(LocalStorage::Key::LogFixBuildingEvent, true);
        log.LogGrtFixIsland1();
    }

    // "shop_x" is logged as a purchase from "x", "island_x" as a repair with "x" if fixed,
    // otherwise as a purchase from "quick_build".
    const std::string origin = reply.extraInfo, kind = fixed ? "fix" : "buy";
    const std::string building = BuildingNameDef::GetLowerName(static_cast<BuildingType>(reply.buildingType));
    const std::int64_t coins = KProfileManager::Instance().Coins(), cost = reply.costCoins;
    const int level = reply.buildingLevel;
    if (log.getLogSwitch("logBuild")) {
        if (origin.starts_with(fromShop))
            log.LogBuildingPurchase(origin.substr(fromShop.size()), kind, building, level, cost, coins);
        else if (origin.starts_with(fromIsland) && fixed)
            log.LogBuildingFix(building, origin.substr(fromIsland.size()), level, cost, coins);
        else if (origin.starts_with(fromIsland))
            log.LogBuildingPurchase("quick_build", kind, building, level, cost, coins);
    }
    // A shop build that cost nothing is reported as an error unless an ad paid: cost 0 with adFlag
    // 0 goes on, with adFlag 1 it returns.
    if (!origin.starts_with(fromShop) || cost >= 1 || reply.adFlag != 0) return;
    logError(
        "[PlayerIslandManager] S2CBuildOrFix.costCoins = {}, fixFlag={}, buildingType={}, buildingLevel={}, "
        "currentCoins={}",
        cost, reply.fixFlag, reply.buildingType, level, coins);
    const Json about{{"purchase_type", kind},
                     {"building_type", building},
                     {"building_level", level},
                     {"cost_coins", cost},
                     {"current_coins", coins}};
    log.logError("BuildOrFixError", about.dump());
}

void countForBattlePass(const S2CBuildOrFix& reply) {
    if (auto* pass = BattlePassActivity::getBattlePassActivity()) pass->updateBuildNumTask(1);
    const bool hasPoints = std::ranges::any_of(reply.activityList, [](const auto& record) {
        return record && record->activityType == BattlePassActivity::activityTypeId;
    });
    if (hasPoints && reply.nextIslandId < 1) CheckManager::Instance().battlePassShowValueChanged();
}

}  // namespace

// A damaged building that is already queued falls through to the shop, as does an intact one
// without quick build access.
void PlayerIslandManager::OnFixOrShowShop(BuildingController& building) {
    const BuildingData& data = building.Data();
    if (data.Damaged && !IsUpgradingBuilding(data.Type)) OfferFix(data.Type, std::string(fromIsland));
    else if (!data.Damaged && GameManager::Instance().isQuickBuildAccess())
        UpgradeBuilding(data, std::string(fromIsland));
    else ShowShop(OpenType::Building);
}

// True means that the build was queued, not that the server has agreed; that comes later through
// ProcessBuildOrFixQueue.
bool PlayerIslandManager::UpgradeBuilding(const BuildingData& data, std::string extraInfo) {
    const auto* bar = TopUIController::Current();
    if ((bar && bar->guideSwipeDown->isActive()) || !CanBegin(data, false)) return false;

    BuildOrFixInfo build{data.Type, std::move(extraInfo)};
    build.guidingFirstBuilding =
        !GuideUtil::IsGuideFinished(GuideStep::FirstBuilding) && !IslandHelper::FirstBuildingBuilt();
    // The guided first building and the second one lock touches. The lock travels inside the queue
    // entry and is released before the notice of a failed request or after the closing animation.
    if (build.guidingFirstBuilding || KProfileManager::Instance().Profile()->island->buildingCount == 1)
        build.lock = UIManager::Instance().LockTouches();
    Enqueue(std::move(build));
    return true;
}

// Without an ad the answer comes at once, otherwise when the popup calls back. By then the manager
// may have gone, hence the check of self, and the building's data is looked up again by type.
Later<bool> PlayerIslandManager::OfferFix(BuildingType type, std::string extraInfo) {
    const Later<bool> begun;
    const auto fix = [=, self = Ref(this)](int useAd) {
        begun.set(self && self->FixBuilding(self->GetBuildingData(type), extraInfo, useAd == 1));
    };
    if (AdManager::Instance().canFixBuildingByAd(type)) AdFixBuildingController::createAndPopup(fix);
    else fix(0);
    return begun;
}

bool PlayerIslandManager::FixBuilding(const BuildingData& data, std::string extraInfo, bool useAd) {
    // A repair needs a price above zero, whereas CanBegin lets a price of zero pass.
    if (!data.Damaged || GetCurrPrice(data) <= 0 || !CanBegin(data, useAd)) return false;
    Enqueue({data.Type, std::move(extraInfo), useAd});
    return true;
}

// An entry leaves the queue once the server has booked it, so a building whose closing animation
// still runs doesn't count here.
bool PlayerIslandManager::IsUpgradingBuilding(BuildingType type) const {
    return std::ranges::any_of(_buildingOrFixOperationQueue,
                               [=](auto& queued) { return queued.type == type; });
}

// Those that no building in the queue costs.
std::int64_t PlayerIslandManager::FreeCoins() const {
    std::int64_t coins = KProfileManager::Instance().Coins();
    // Coins are deducted when the reply arrives, so queued prices are set aside here. With 1000
    // coins, a queued build at 300 and a repair by ad at 200, 700 are free. A negative price
    // counts as 0.
    for (const BuildOrFixInfo& queued : _buildingOrFixOperationQueue)
        if (!queued.useAd) coins -= std::max<std::int64_t>(GetCurrPrice(GetBuildingData(queued.type)), 0);
    return coins;
}

// A player who is short of coins hears of the offers.
bool PlayerIslandManager::CanBegin(const BuildingData& data, bool useAd) {
    if (!CanBuild() || !GetBuildingCtrl(data.Type) || IsUpgradingBuilding(data.Type)) return false;
    const std::int64_t price = GetCurrPrice(data);
    if (price < 0) return false;
    if (useAd || FreeCoins() >= price) return true;
    CheckManager::Instance().showLackCoinTips(price, data.Damaged ? "fix_building" : "build",
                                              static_cast<int>(data.Type), data.Level);
    return false;
}

// The animation starts before the server knows of the build; ClearBuildOrFixQueue ends it and
// takes back the count after a refusal.
void PlayerIslandManager::Enqueue(BuildOrFixInfo operation) {
    EventManager::Instance().TriggerEvent(EventKeys::FixBuilding);
    BeginWork(operation.type);
    _buildingOrFixOperationQueue.push_back(std::move(operation));
    CountBuilds(+1);
    refreshBuildingButtonStatus();
    // One flow sends at a time. A running one looks at the queue again after a success and finds
    // the new entry.
    if (!sending.isRunning()) sending = run(*this, ProcessBuildOrFixQueue());
}

// The next one goes out when the last has succeeded; any other end drops them all.
Flow<> PlayerIslandManager::ProcessBuildOrFixQueue() {
    auto& queue = _buildingOrFixOperationQueue;
    while (!queue.empty()) {
        logInfo("[PlayerIslandManager] ProcessBuildOrFixQueue()");
        const BuildingType type = queue.front().type;
        // Built once, so that a retry sends the same request. If the server booked an earlier try
        // whose answer got lost, it may reply with the duplicate code, which counts as booked
        // below.
        const C2SBuildOrFix build = RequestFor(queue.front());
        Answer<S2CBuildOrFix> answer;
        while (!(answer = co_await request<S2CBuildOrFix>(build))) {
            queue.front().lock.release();  // for the notice
            co_await noticeRead(answer.errorText());
        }

        const bool booked = answer->Succeed() || isDuplicate(*answer.reply);
        // OnBuilt stores the type and level from the reply, so a booked reply for another building
        // or with an invalid level isn't used; it drops the queue with a timeout notice.
        const bool fits = booked && answer->buildingType == static_cast<int>(type) &&
                          IsBuildingValue(answer->buildingLevel);
        if (fits) {
            BuildOrFixInfo done = std::move(queue.front());
            // The entry must be gone before OnBuilt stores the new level, or FreeCoins would still
            // set aside a price for it.
            queue.pop_front();
            OnBuilt(*answer.reply);
            if (!isDuplicate(*answer.reply))
                done.star = std::make_shared<OnTheWay>(Item(ItemType::Star, answer->addedStars));
            // Not awaited, so the next request goes out while this building's animation still
            // runs.
            run(*this, EndBuild(std::move(done), answer.reply));
        } else if (!booked) {
            // Reads the front entry by reference, so the queue may be cleared only afterwards.
            OnRefused(*answer.reply, queue.front());
            ClearBuildOrFixQueue();
        } else {
            ClearBuildOrFixQueue();
            NoticeController::Show("", NetErrorCode::getDescription(NetErrorCode::TimeOut::TIMEOUT));
        }
    }
}

C2SBuildOrFix PlayerIslandManager::RequestFor(const BuildOrFixInfo& operation) const {
    const BuildingData& building = GetBuildingData(operation.type);
    C2SBuildOrFix build;
    build.islandId = islandData.Id;
    build.buildingType = static_cast<int>(operation.type);
    build.buildingLevel = building.Level;
    build.fixFlag = building.Damaged ? 1 : 0;
    build.adFlag = operation.useAd ? 1 : 0;
    build.extraInfo = operation.extraInfo.starts_with(fromIsland)
                          ? std::string(fromIsland) + IslandHelper::GetBuildingFixStatusStr(islandData)
                          : operation.extraInfo;
    return build;
}

// Books the build before its animation ends. payFor must come before logBuild, which reads the
// coins that are left, and before checkCoins, which gets the server's total with the cost already
// taken off.
void PlayerIslandManager::OnBuilt(const S2CBuildOrFix& reply) {
    KProfileManager& player = KProfileManager::Instance();
    player.Profile()->island->AddBuildCount();
    // Held until the journey hands them out: islandReward in ShowNewIslandRewardBox, masterReward
    // at the end of GoToNextIsland.
    if (reply.nextIslandId > 0) {
        islandReward = hold(reply.newIslandReward);
        masterReward = hold(reply.islandMasterReward);
    }
    StoreLevel(static_cast<BuildingType>(reply.buildingType), reply.buildingLevel);
    payFor(reply);
    logBuild(reply);
    player.checkCoins(reply.coins);
}

void PlayerIslandManager::OnRefused(const S2CBuildOrFix& reply, const BuildOrFixInfo& operation) {
    using Client = NetErrorCode::ClientErrorCode;
    logError("[PlayerIslandManager] ResponseBuildOrFixed(): error code={}", reply.errorCode);
    // Without this the next tap would count as the guided first building again and lock touches.
    if (operation.guidingFirstBuilding) GuideUtil::SetGuideFinished(GuideStep::FirstBuilding);
    if (reply.coins > 0) KProfileManager::Instance().SetCoins(reply.coins);
    if (reply.stars > 0) KProfileManager::Instance().SetStars(reply.stars);
    refreshBuildingButtonStatus();

    // The two sides disagree on the damage: a building damaged here is said to be fixed already,
    // an intact one to need fixing. A lack of coins gets no notice here.
    if (reply.errorCode == NetErrorCode::Island::INCORRECT_FIX_FLAG) {
        const bool wasDamaged = GetBuildingData(operation.type).Damaged;
        NoticeController::Show("", NetErrorCode::getDescription(wasDamaged ? Client::BULDING_ALREADY_FIX
                                                                           : Client::BULDING_NEED_FIX));
        if (reply.buildingType == static_cast<int>(operation.type))
            StoreLevel(operation.type, reply.buildingLevel);
    } else if (reply.errorCode != NetErrorCode::Common::INSUFFICIENT_COINS) {
        NoticeController::Show("", reply.showErrorMsg());
    }
}

void PlayerIslandManager::ClearBuildOrFixQueue() {
    // The exchange empties the queue first, so the calls in the loop and the refresh find nothing
    // queued. The entries take their touch locks with them.
    for (const BuildOrFixInfo& dropped : std::exchange(_buildingOrFixOperationQueue, {})) {
        run(*this, EndWork(dropped.type, false));
        CountBuilds(-1);
    }
    refreshBuildingButtonStatus();
}

Flow<> PlayerIslandManager::EndBuild(BuildOrFixInfo operation, Shared<S2CBuildOrFix> reply) {
    co_await EndWork(operation.type, true);
    CountBuilds(-1);
    operation.lock.release();
    if (operation.guidingFirstBuilding) GuideUtil::SetGuideFinished(GuideStep::FirstBuilding);
    if (!GuideUtil::IsGuideFinished(GuideStep::Star) && !guiding.isRunning())
        guiding = run(*this, GuideStar());

    if (!reply->activityList.empty()) ActivityManager::Instance().updateActivitys(reply->activityList);
    operation.star.reset();
    // For a duplicate payFor has already set the star total, so adding the stars here as well
    // would count them twice.
    if (!isDuplicate(*reply)) {
        FlyStar(operation.type, reply->addedStars);
        if (reply->equipChest)
            EquipChestManager::Instance().OnGetEquipChest(reply->equipChest, getBuildingPos(operation.type),
                                                          "build", [] {});
        countForBattlePass(*reply);
    }
    // Another build may end during the journey; onTheWay keeps it from starting a second one.
    if (reply->nextIslandId > 0 && !onTheWay) co_await GoToNextIsland(reply);
}

void PlayerIslandManager::BeginWork(BuildingType type) {
    BuildingController* building = GetBuildingCtrl(type);
    if (!building) return;
    building->BeginBuild();
    _buildAnimManager.BeginAnim(object(), *building);
}

// The building sinks into the dust, and rises as its data has it now.
Flow<> PlayerIslandManager::EndWork(BuildingType type, bool succeeded) {
    // The view is looked up when the animation calls back, as it may have gone by then.
    return _buildAnimManager.EndAnim(type, succeeded, [this, type] {
        if (BuildingController* building = GetBuildingCtrl(type))
            building->EndBuild([this, building] { RefreshBuilding(building); });
    });
}

void PlayerIslandManager::FlyStar(BuildingType type, int addedStars) {
    // The stars are added even without a top bar. Without a view of the building they fly from the
    // island's own object.
    KProfileManager::Instance().AddStars(addedStars, false);
    const BuildingController* building = GetBuildingCtrl(type);
    if (const auto* bar = TopUIController::Current())
        bar->starCtrl->FlyStar((building ? building->object() : object()).worldPosition());
    AudioManager::Instance().playSound("build_star");
}

// Rises with Enqueue and falls when a build is dropped or its closing animation is over: two taps
// give 2, one finished leaves 1.
void PlayerIslandManager::CountBuilds(int change) {
    _underBuildCnt += change;
    logInfo("UnderBuildCnt: {}", _underBuildCnt);
}
