#pragma once

#include "game/data/records/activity_data.h"
#include "game/data/records/reward.h"
#include "game/net/messages/message.h"

// Daily rewards and wheels.

struct C2SGetDailyBonus : C2S {
    int32_t islandId = 0;

    Str Route() const override { return "logic.logicHandler.getDailyBonus"; }
    void keys(Keys& key) override;
};

struct S2CGetDailyBonus : Reply<S2CGetDailyBonus> {
    int32_t todayClaimed = 0;
    int32_t dayCount = 0;                      // from 1
    int64_t expireTime = 0;                    // what is left of the day, in milliseconds
    List<Items> dailyBonusList;                // by day
    int32_t accumulativeDayCount = 0;          // logins that count for the boxes
    int32_t accumulativeClaimed = 0;           // the last box opened, by its days
    Map<int32_t, Items> accumulativeBonusDic;  // the boxes, by the days that open them

    void keys(Keys& key) override;
};

struct C2SClaimDailyBonus : C2S {
    Str Route() const override { return "logic.logicHandler.claimDailyBonus"; }
    void keys(Keys& key) override;
};

struct S2CClaimDailyBonus : Reply<S2CClaimDailyBonus> {
    Items items;
    Rewards cardPackRewards;
    int32_t accumulativeDayCount = 0;
    int32_t accumulativeClaimed = 0;
    ActivityList activityList;

    void keys(Keys& key) override;
};

// Opens a box for accumulated logins.
struct C2SClaimAccumulativeBonus : C2S {
    int32_t bonusDay = 0;

    Str Route() const override { return "logic.logicHandler.claimAccumulativeBonus"; }
    void keys(Keys& key) override;
};

struct S2CClaimAccumulativeBonus : Reply<S2CClaimAccumulativeBonus> {
    Items items;
    Rewards cardPackRewards;
    int32_t accumulativeDayCount = 0;
    int32_t accumulativeClaimed = 0;
    ActivityList activityList;

    void keys(Keys& key) override;
};

struct C2SGetDailyWheelConfig : C2S {
    int32_t islandId = 0;

    Str Route() const override { return "logic.logicHandler.getDailyWheelConfig"; }
    void keys(Keys& key) override;
};

struct S2CGetDailyWheelConfig : Reply<S2CGetDailyWheelConfig> {
    Json common;
    Json coins;

    void keys(Keys& key) override;
};

// Turns the daily wheel.
struct C2SRunWheel : C2S {
    int32_t wheelType = 0;  // 1 free, 2 bought, 3 for an ad
    int32_t seq = 0;

    Str Route() const override { return "logic.logicHandler.runWheel"; }
    void keys(Keys& key) override;
};

struct S2CRunWheel : Reply<S2CRunWheel> {
    int32_t gridIndex = 0;  // from 1
    int64_t coins = 0;      // won
    int64_t runCDTime = 0;  // when the next free turn comes
    int32_t buyCountDay = 0;
    int64_t lastBuyTime = 0;

    void keys(Keys& key) override;
};

// Turns the wheel after an ad.
struct C2SRunSpinWheel : C2S {
    Str adType = "rewardAd";
    int32_t adId = 0;
    int32_t seq = 0;

    Str Route() const override { return "logic.logicHandler.runSpinWheel"; }
    void keys(Keys& key) override;
};

struct S2CRunSpinWheel : Reply<S2CRunSpinWheel> {
    int32_t gridIndex = 0;
    Items items;

    void keys(Keys& key) override;
};

// What a collect event's sections hold besides while its rewards boom.
struct C2SGetRewardsBoomInfo : C2S {
    int32_t activityId = 0;

    Str Route() const override { return "logic.activityHandler.getRewardsBoomInfo"; }
    void keys(Keys& key) override;
};

struct S2CGetRewardsBoomInfo : Reply<S2CGetRewardsBoomInfo> {
    Map<int32_t, Shared<Item>> itemDic;  // by section

    void keys(Keys& key) override;
};
