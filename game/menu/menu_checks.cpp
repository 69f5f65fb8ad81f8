/*
 * Decides which account popups to show when a queue of popups reaches their step. A check looks
 * for its condition, opens the popup if it holds and waits until that is closed, so that the next
 * step doesn't open on top of it. Each check here answers GoOn, whether or not it showed
 * something.
 */
#include "engine/base/settings.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/flow/favours.h"
#include "game/flow/popup_order.h"
#include "game/flow/rewards/pending_rewards.h"
#include "game/flow/rewards/system_reward_controller.h"
#include "game/menu/popups/bind_fb_controller.h"
#include "game/menu/popups/migration_controller.h"
#include "game/menu/popups/rateus_controller.h"
#include "game/social/facebook_manager.h"
#include "game/ui/ui_manager.h"

// The steps of the popup queues that concern the account.
Flow<Then> CheckMigrationReward(CheckRun&) {
    const Shared<Reward> reward = PendingRewards::Instance().takeLatest(Reward::RewardReason::Migration);
    // Without a package name there is nothing to compare, so neither popup is shown.
    if (!reward || !reward->data.contains("packageName")) co_return Then::GoOn;
    UIManager& ui = UIManager::Instance();
    if (as<Str>(reward->data["packageName"]) == Options::text("packageName"))  // they have moved here
        co_await closed(ui.Open<SystemRewardController>(reward));
    else co_await closed(ui.Open<MigrationController>(reward, nullptr));
    co_return Then::GoOn;
}

// Shared by both bind checks. The popup gets no callback, since the flow itself waits for the
// closing; fromGuide is only handed on.
static Flow<Then> showBindReward(bool fromGuide) {
    if (const auto reward = PendingRewards::Instance().takeLatest(Reward::RewardReason::BindFacebook))
        co_await closed(UIManager::Instance().Open<BindRewardController>(reward, nullptr, fromGuide));
    co_return Then::GoOn;
}

Flow<Then> checkBindFBReward(CheckRun&) { return showBindReward(false); }

Flow<Then> checkBindFBRewardAfterGuide(CheckRun&) {
    // The rewards are fetched first, so that the lookup in showBindReward can find one that came
    // up during the guide.
    co_await PendingRewards::Instance().getRewardsAfterGuide();
    co_return co_await showBindReward(true);
}

Flow<Then> checkBindFB(CheckRun&) {
    if (!FacebookManager::Instance().isFBLogin())
        co_await closed(UIManager::Instance().Open<BindFBController>(nullptr));
    co_return Then::GoOn;
}

Flow<Then> checkRateUs(CheckRun&) {
    // The order matters: a player who has already chosen to rate never uses up a turn to ask.
    // Declining leaves isRatedUs at 0, so the question can come again.
    if (LocalStorage::GetInt("isRatedUs") == 0 && takesTurnToAsk(Favour::Rate))
        co_await closed(UIManager::Instance().Open<RateusController>(nullptr));
    co_return Then::GoOn;
}

static const PopupCheck accountChecks[] = {
    {LoginCheck::MigrationReward, CheckMigrationReward},
    {LoginCheck::BindFBReward, checkBindFBReward},
    {AfterGuideCheck::BindFBReward, checkBindFBRewardAfterGuide},
    {LackSpinCheck::BindFB, checkBindFB},
    {AfterRaidCheck::RateUs, checkRateUs},
};
