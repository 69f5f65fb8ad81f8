/*
 * Fetches rewards for joined friends and for liking the game, and shows them when the popup order
 * allows. The search for joined friends repeats until the server answers, while the like is
 * reported once, when its event arrives.
 */
#include "game/social/friend_rewards.h"

#include "engine/base/log.h"
#include "game/app/game_manager.h"
#include "game/core/event_manager.h"
#include "game/core/release_order.h"
#include "game/flow/popup_order.h"
#include "game/flow/popup_turn.h"
#include "game/flow/rewards/system_reward_controller.h"
#include "game/net/messages/items.h"
#include "game/net/messages/social.h"
#include "game/net/request.h"
#include "game/social/invite/new_join_controller.h"
#include "game/ui/ui_manager.h"

static const ReleasedAtRestart friendRewardsAtRestart{ReleaseStep::Checks, FriendRewards::Release};

void FriendRewards::showFriendJoinedReward() {
    // A new push replaces the search under way, so two loops don't ask for and show the same
    // rewards.
    joined_.stop();
    joined_ = run(*this, fetchAndShow());
}

Flow<> FriendRewards::fetchAndShow() {
    constexpr double secondsBetweenTries = 5;
    // The spinner is handed over on the first try; the exchange leaves None for the repeats, which
    // then don't disturb the player.
    Spinner spinner = Spinner::AtOnce;
    while (!co_await showWaiting(std::exchange(spinner, Spinner::None)))
        co_await seconds(secondsBetweenTries);
}

// Asks when it may show them, since a reward that shows already would be listed again.
Flow<bool> FriendRewards::showWaiting(Spinner spinner) {
    // Held until this try returns, so other popups wait while these rewards are shown one after
    // another.
    const Turn turn = co_await nextTurn(*this);
    const auto answer = co_await request<S2CGetRewards>(C2SGetRewards(), {.spinner = spinner});
    // No answer means another try in five seconds. An answer with an error is logged and ends the
    // search.
    if (!answer) co_return false;
    if (!answer.succeeded()) logError("[FriendRewards] {}", answer.errorText());
    for (const auto& reward : answer->rewards)
        if (reward && NewJoinController::shows(*reward))
            co_await closed(UIManager::Instance().Open<NewJoinController>(reward));
    co_return true;
}

void FriendRewards::expectLike() {
    EventManager& events = EventManager::Instance();
    // Removed first, so that repeated calls leave one listener and a like is reported once.
    events.RemoveListener(EventKeys::LikeUsEnd, {this, &FriendRewards::onLikeUsEnd});
    events.AddListener(EventKeys::LikeUsEnd, {this, &FriendRewards::onLikeUsEnd});
    GameManager::Instance().gameOnResumeEvent = EventKeys::LikeUsEnd;
}

void FriendRewards::onLikeUsEnd() {
    const auto onLikeUsResponse = [this](const Answer<S2CLikeUs>& answer) {
        // No answer ends the matter here; unlike the joined rewards, this isn't tried again.
        if (!answer) return;
        if (!answer.succeeded()) return logError("[FriendRewards] {}", answer.errorText());
        // Shows the first reward given for the like and passes over the others. The closure holds
        // it until its turn comes.
        for (const auto& reward : answer->rewards)
            if (reward && reward->reason == Reward::RewardReason::LikeUsReward)
                return openInTurn(*this, [reward] { SystemRewardController::createAndPopup(reward); });
    };
    request<S2CLikeUs>(*this, C2SLikeUs(), onLikeUsResponse, {.spinner = Spinner::AtOnce});
}
