#include "game/social/friend_rewards.h"

#include "engine/base/log.h"
#include "game/app/game_manager.h"
#include "game/app/scenes/scene_manager.h"
#include "game/core/event_manager.h"
#include "game/core/release_order.h"
#include "game/flow/popup_order.h"
#include "game/flow/rewards/system_reward_controller.h"
#include "game/net/messages/items.h"
#include "game/net/messages/social.h"
#include "game/net/request.h"
#include "game/social/invite/new_join_controller.h"
#include "game/ui/ui_manager.h"

static const ReleasedAtRestart friendRewardsAtRestart{ReleaseStep::Checks, FriendRewards::Release};

static bool isAtHome() {
    const SceneType scene = SceneManager::Instance().CurrSceneType();
    return scene == SceneType::Player || scene == SceneType::DailyWheel;
}

void FriendRewards::showFriendJoinedReward() {
    joined_.stop();
    joined_ = run(*this, fetchAndShow());
}

Flow<> FriendRewards::fetchAndShow() {
    constexpr double secondsBetweenTries = 5;
    // The reward that shows would be listed again.
    while (UIManager::Instance().ExistsUI<NewJoinController>()) co_await nextFrame();

    const C2SGetRewards getRewards;
    auto answer = co_await request<S2CGetRewards>(getRewards, {.spinner = Spinner::AtOnce});
    while (!answer) {
        co_await seconds(secondsBetweenTries);
        answer = co_await request<S2CGetRewards>(getRewards);
    }
    if (!answer.succeeded()) logError("[FriendRewards] {}", answer.errorText());
    for (const auto& reward : answer->rewards)
        if (reward && NewJoinController::shows(*reward) && isAtHome())
            co_await closed(UIManager::Instance().Open<NewJoinController>(reward));
}

void FriendRewards::expectLike() {
    EventManager& events = EventManager::Instance();
    events.RemoveListener(EventKeys::LikeUsEnd, {this, &FriendRewards::onLikeUsEnd});
    events.AddListener(EventKeys::LikeUsEnd, {this, &FriendRewards::onLikeUsEnd});
    GameManager::Instance().gameOnResumeEvent = EventKeys::LikeUsEnd;
}

void FriendRewards::onLikeUsEnd() {
    const auto onLikeUsResponse = [](const Answer<S2CLikeUs>& answer) {
        if (!answer) return;
        if (!answer.succeeded()) return logError("[FriendRewards] {}", answer.errorText());
        for (const auto& reward : answer->rewards)
            if (reward && reward->reason == Reward::RewardReason::LikeUsReward)
                return SystemRewardController::createAndPopup(reward);
    };
    request<S2CLikeUs>(*this, C2SLikeUs(), onLikeUsResponse, {.spinner = Spinner::AtOnce});
}
