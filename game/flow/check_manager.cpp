/*
 * Starts the queue of popups that belongs to a moment of the game and hands it what its steps
 * need, such as the bet, the price of a building or the scene the player comes from. The steps
 * themselves come from CheckSteps, where checks register through static PopupCheck objects like
 * the one below. What has to follow a queue is passed along as a callback when it starts. Two
 * events let a running login or lack-of-spins queue skip a step.
 */
#include "game/flow/check_manager.h"

#include "engine/base/log.h"
#include "game/activities/activity_manager.h"
#include "game/analytics/log_manager.h"
#include "game/content/download/island_pre_download_manager.h"
#include "game/core/event_manager.h"
#include "game/core/release_order.h"
#include "game/data/profile_manager.h"
#include "game/flow/rewards/pending_rewards.h"
#include "game/ui/ui_manager.h"

static const ReleasedAtRestart checksAtRestart{ReleaseStep::Checks, CheckManager::Release};

// A step needn't show a popup: this one writes its log in its turn and lets the queue go on.
Flow<Then> logOutOfSpin(CheckRun&) {
    LogManager::Instance().logOutOfSpin();
    co_return Then::GoOn;
}
static const PopupCheck logWithoutSpins{LackSpinCheck::LogOutOfSpin, logOutOfSpin};

CheckManager::CheckManager() {
    EventManager& events = EventManager::Instance();
    events.AddListener(EventKeys::CheckNextLoginPopup, {this, &CheckManager::onCheckNextLoginPopup});
    events.AddListener(EventKeys::CheckNextTip, {this, &CheckManager::OnCheckNextTip});
    // Steps are filled by static objects elsewhere, so the compiler can't notice one that was
    // forgotten; it shows up only here, in the log.
    for (const std::string& place : CheckSteps::missing())
        logError("No popup step is registered for {}", place);
}

void CheckManager::setNewIslandReward(std::shared_ptr<Reward> reward) {
    // Has to come before the move below, which empties `reward`. A null reward clears both fields.
    _bookedReward = reward ? std::make_unique<OnTheWay>(reward->items) : nullptr;
    _islandMasterReward = std::move(reward);
}

std::shared_ptr<Reward> CheckManager::takeNewIslandReward() {
    // The booking ends with the handover. A second call gets null.
    _bookedReward.reset();
    return std::exchange(_islandMasterReward, nullptr);
}

void CheckManager::showAfterLoginPop(Callback callback) {
    const auto finish = [this] {
        IslandPreDownloadManager::Instance().CheckAfterLogin();
        battlePassShowValueChanged();
    };
    loginCheckQueue.start({}, {.afterSteps = std::move(callback), .afterAll = finish});
    ActivityManager::Instance().requestFutureActivity();
}

void CheckManager::showAfterRaidPop() {
    afterRaidCheckQueue.start(
        {}, {.afterAll = [] { EventManager::Instance().TriggerEvent(EventKeys::SlotItemAnimEnd); }});
}

void CheckManager::showSwitchIslandPopup() {
    newIslandCheckQueue.start({}, {.afterAll = [this] { battlePassShowValueChanged(); }});
}

void CheckManager::showLackSpinTips(Callback callback) {
    lackSpinTipQueue.start(
        {.orderScene = "spin", .orderParam = std::to_string(KProfileManager::Instance().Bet())},
        {.afterAll = std::move(callback)});
}

void CheckManager::showLackCoinTips(std::int64_t price, std::string type, int buildingIndex,
                                    int buildingLevel) {
    // Packs island, building and level into one decimal number: island 12, building 3 and level 4
    // give 1234. Index and level must stay below 10 for the digits to remain apart.
    const std::int64_t place =
        KProfileManager::Instance().IslandId() * 100LL + buildingIndex * 10 + buildingLevel;
    lackCoinTipQueue.start({.over = UIManager::Instance().TopScreen(),
                            .buildPrice = price,
                            .orderScene = std::move(type),
                            .orderParam = std::to_string(place)});
}

bool CheckManager::showAfterGuideReward() {
    afterGuideCheckQueue.start();
    // Says only that the queue has been started, not that a popup was shown.
    return true;
}

// Over the popup that has led there: it may be waiting for a voyage's end.
void CheckManager::showReturnMainScenePop(SceneType prevSceneType) {
    returnMainSceneCheckQueue.start(
        {.over = UIManager::Instance().TopScreen(), .prevSceneType = prevSceneType});
}

void CheckManager::cacheBindFBReward() { PendingRewards::Instance().cacheBindFBReward(); }
