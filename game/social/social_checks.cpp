/*
 * Steps for the popup queues at login, after the guide, after a raid and when spins run out. Each
 * step opens its popup if there is cause, waits until it has closed, and then lets the queue go
 * on. The table at the end ties the steps to their places in those queues.
 */
#include "game/analytics/log_manager.h"
#include "game/data/profile_manager.h"
#include "game/flow/favours.h"
#include "game/flow/popup_order.h"
#include "game/flow/rewards/pending_rewards.h"
#include "game/flow/rewards/system_reward_controller.h"
#include "game/social/invite/invite_controller.h"
#include "game/social/invite/like_us_controller.h"
#include "game/social/invite/new_join_controller.h"
#include "game/social/island_message_manager.h"
#include "game/social/news/island_message_controller.h"
#include "game/social/social_reward_manager.h"
#include "game/ui/ui_manager.h"

// The steps of the popup queues that concern friends and the fan page.
Flow<Then> checkNewFriendJoinReward(CheckRun&) {
    // The store is asked again after each popup closes, so a reward that arrives in the meantime
    // is shown in the same run.
    while (const auto reward = PendingRewards::Instance().takeOldestOf(NewJoinController::shows))
        co_await closed(UIManager::Instance().Open<NewJoinController>(reward));
    co_return Then::GoOn;
}

// Shows one reward at most; with none waiting for this reason it ends at once and the queue isn't
// held up.
static Flow<> showWaiting(Reward::RewardReason reason) {
    if (const auto reward = PendingRewards::Instance().takeLatest(reason))
        co_await closed(UIManager::Instance().Open<SystemRewardController>(reward));
}

Flow<Then> checkLikeUsReward(CheckRun&) {
    co_await showWaiting(Reward::RewardReason::LikeUsReward);
    co_return Then::GoOn;
}

Flow<Then> checkNewIslandMessage(CheckRun&) {
    // The flag isn't lowered here because the popup does that itself when it opens.
    if (!IslandMessageManager::Instance().HasNewMessage) co_return Then::GoOn;
    LogManager::Instance().logIslandNewsShow("app_start");
    co_await closed(UIManager::Instance().Open<IslandMessageController>());
    co_return Then::GoOn;
}

Flow<Then> checkFanpageReward(CheckRun&) {
    co_await showWaiting(Reward::RewardReason::Fanpage);
    // Without a stored code this answers false at once. If the server can't be reached it answers
    // after the first failed try, so the queue doesn't wait for the retries.
    co_await SocialRewardManager::Instance().ResolveFanpageReward();
    co_return Then::GoOn;
}

Flow<Then> checkLikeUs(CheckRun&) {
    // The order matters: takesTurnToAsk is called only for a player whose likeUs is still 0.
    if (KProfileManager::Instance().Profile()->likeUs == 0 && takesTurnToAsk(Favour::Like))
        co_await closed(UIManager::Instance().Open<LikeUsController>());
    co_return Then::GoOn;
}

Flow<Then> checkInviteFriend(CheckRun&) {
    co_await closed(InviteController::createAndPopup("spin_lack"));
    co_return Then::GoOn;
}

// The fan page step stands in two queues, so a code left waiting at login gets another chance
// after the guide.
static const PopupCheck socialChecks[] = {
    {LoginCheck::NewFriendJoinReward, checkNewFriendJoinReward},
    {LoginCheck::LikeUsReward, checkLikeUsReward},
    {LoginCheck::NewIslandMessage, checkNewIslandMessage},
    {LoginCheck::FanpageReward, checkFanpageReward},
    {AfterGuideCheck::FanpageReward, checkFanpageReward},
    {AfterRaidCheck::LikeUs, checkLikeUs},
    {LackSpinCheck::InviteFriend, checkInviteFriend},
};
