/*
 * Three requests for the pass with their replies: claiming a reward, claiming the bonus bank and
 * refreshing the quests. The requests only name what is wanted; the replies bring the items,
 * amounts or event state to take over.
 */
#pragma once

#include "game/data/records/activity_data.h"
#include "game/data/records/reward.h"
#include "game/net/messages/message.h"

// Sends no activityId, unlike the other two requests. The index alone is not enough: passActive
// tells apart the two rewards at the same index.
struct C2SClaimPassReward : C2S {
    int32_t rewardIndex = 0;
    int32_t passActive = 0;  // 1: the reward for owners of the pass

    Str Route() const override { return "logic.activityHandler.claimPassReward"; }
    void keys(Keys& key) override;
};

struct S2CClaimPassReward : Reply<S2CClaimPassReward> {
    Items items;
    Rewards cardPackRewards;
    int64_t coins = 0;
    int32_t spins = 0;
    // This and passActive repeat the request, so the reward can be marked without remembering what
    // was asked.
    int32_t rewardIndex = 0;
    int32_t passActive = 0;
    ActivityList activityList;

    void keys(Keys& key) override;
};

struct C2SClaimPassBonusBank : C2S {
    int32_t activityId = 0;

    Str Route() const override { return "logic.activityHandler.claimPassBonusBank"; }
    void keys(Keys& key) override;
};

struct S2CClaimPassBonusBank : Reply<S2CClaimPassBonusBank> {
    Items items;
    int64_t coins = 0;
    int32_t spins = 0;

    void keys(Keys& key) override;
};

struct C2SRefreshPassQuests : C2S {
    int32_t activityId = 0;

    Str Route() const override { return "logic.activityHandler.refreshPassQuests"; }
    void keys(Keys& key) override;
};

struct S2CRefreshPassQuests : Reply<S2CRefreshPassQuests> {
    Shared<ActivityData> activityData;

    void keys(Keys& key) override;
};
