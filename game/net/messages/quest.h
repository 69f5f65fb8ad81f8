/*
 * Pairs each request with the reply that answers it. A request gives its handler in Route() and
 * its fields in keys(); a reply takes in the answer through its own keys(). Quest spins and wheel
 * turns carry a seq both ways, but of these replies only S2CQuestSpin overrides usable() to turn
 * away an answer that is out of date.
 */
#pragma once

#include "game/data/records/activity_data.h"
#include "game/data/records/quest_spin_result.h"
#include "game/data/records/reward.h"
#include "game/net/messages/message.h"

// The quest slot, the token wheel and the target shooting.

struct C2SQuestSpin : C2S {
    int64_t bet = 0;
    int32_t questIndex = 0;
    int32_t seq = 0;

    Str Route() const override { return "logic.activityHandler.questSpin"; }
    void keys(Keys& key) override;
};

struct S2CQuestSpin : Reply<S2CQuestSpin> {
    int64_t coins = 0;  // the player's
    // May be null in a failed reply; a success without it is not usable.
    Shared<QuestSpinResult> spinResult;
    // Must have reached ProtocolSequencer::QuestSeq() for a success to count.
    int32_t seq = 0;
    Shared<ActivityData> activityData;

    bool usable() const override;
    void keys(Keys& key) override;
};

struct C2SClaimQuestReward : C2S {
    int32_t questIndex = 0;

    Str Route() const override { return "logic.activityHandler.claimQuestReward"; }
    void keys(Keys& key) override;
};

struct S2CClaimQuestReward : Reply<S2CClaimQuestReward> {
    int32_t spins = 0;  // the player's
    int64_t coins = 0;
    Items items;
    // The state of the quest's own event, from the key "activityInfo"; the key "activityData" goes
    // to the list below.
    Shared<ActivityData> activityData;
    Rewards cardPackRewards;
    ActivityList activityList;  // of other events

    void keys(Keys& key) override;
};

struct C2SClaimQuestFreeItems : C2S {
    // Has no fields and so no keys() of its own: the route alone is the request.
    Str Route() const override { return "logic.activityHandler.claimQuestFreeItems"; }
};

struct S2CClaimQuestFreeItems : Reply<S2CClaimQuestFreeItems> {
    Items items;
    Shared<ActivityData> activityData;
    ActivityList activityList;  // of other events

    void keys(Keys& key) override;
};

// Turns the token wheel, or shoots at a target.
struct C2SRunTokenWheel : C2S {
    int32_t activityId = 0;
    int32_t seq = 0;

    Str Route() const override { return "logic.activityHandler.runTokenWheel"; }
    void keys(Keys& key) override;
};

struct S2CRunTokenWheel : Reply<S2CRunTokenWheel> {
    int64_t coins = 0;
    int32_t spins = 0;
    // Only carried here: this reply has no usable() of its own that compares it.
    int32_t seq = 0;
    Shared<ActivityData> activityData;
    int32_t reset = 0;  // 1: the wheel starts over, with these items
    // Can hold nulls, since a slot that comes empty keeps its place; test an item before using it.
    Items rewards;

    void keys(Keys& key) override;
};

struct C2SClaimTokenWheel : C2S {
    int32_t activityId = 0;

    Str Route() const override { return "logic.activityHandler.claimTokenWheel"; }
    void keys(Keys& key) override;
};

struct S2CClaimTokenWheel : Reply<S2CClaimTokenWheel> {
    Items items;
    Rewards cardPackRewards;
    ActivityList activityList;

    void keys(Keys& key) override;
};
