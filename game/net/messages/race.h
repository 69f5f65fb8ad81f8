#pragma once

#include "game/data/records/activity_data.h"
#include "game/data/records/reward.h"
#include "game/net/messages/message.h"

// The boat race and the road race.

struct C2SStartRace : C2S {
    int32_t activityId = 0;

    Str Route() const override { return "logic.activityHandler.startRace"; }
    void keys(Keys& key) override;
};

struct S2CStartRace : Reply<S2CStartRace> {
    Shared<ActivityData> activityData;
    Json rewardsGroup;  // what each rank wins

    void keys(Keys& key) override;
};

struct C2SEndRace : C2S {
    int32_t activityId = 0;
    int32_t raceId = 0;
    int32_t rank = 0;  // from 0; -(rank + 1) when time ran out before the finish

    Str Route() const override { return "logic.activityHandler.endRace"; }
    void keys(Keys& key) override;
};

struct S2CEndRace : Reply<S2CEndRace> {
    Items items;
    Rewards cardPackRewards;

    void keys(Keys& key) override;
};

struct C2SRunTrailWheel : C2S {
    int32_t activityId = 0;
    int32_t bet = 0;
    int32_t seq = 0;

    Str Route() const override { return "logic.activityHandler.runTrailWheel2"; }
    void keys(Keys& key) override;
};

struct S2CRunTrailWheel : Reply<S2CRunTrailWheel> {
    int32_t gridIndex = 0;  // where the wheel stops
    int32_t seq = 0;
    int32_t hasDash = 0;
    Shared<Item> trailItem;  // found on the road
    Shared<ActivityData> activityData;

    void keys(Keys& key) override;
};

struct C2SClaimTrailActivityReward : C2S {
    int32_t activityId = 0;
    int32_t seq = 0;  // the box's place on the road: a claim that comes again must not open the next

    Str Route() const override { return "logic.activityHandler.claimTrailActivityReward"; }
    void keys(Keys& key) override;
};

struct S2CClaimTrailActivityReward : Reply<S2CClaimTrailActivityReward> {
    Items items;
    Rewards cardPackRewards;
    Shared<ActivityData> activityData;

    void keys(Keys& key) override;
};
