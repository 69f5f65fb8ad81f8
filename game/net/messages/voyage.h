#pragma once

#include "game/data/records/activity_data.h"
#include "game/data/records/reward.h"
#include "game/net/messages/message.h"

// The dice voyage: one where a revive costs coins, and one where it costs gems or an ad. An item of the type
// `None` under the cup means that the stage is lost.

struct C2SOpenDiceCup : C2S {
    int32_t stage = 0;
    int32_t activityId = 0;

    Str Route() const override { return "logic.activityHandler.openDiceCup"; }
    void keys(Keys& key) override;
};

struct S2COpenDiceCup : Reply<S2COpenDiceCup> {
    int32_t stage = 0;  // the next
    Shared<Item> item;  // under the cup
    Items items;        // under the cups of the next stage
    int64_t reviveCoins = 0;
    int32_t bestRewardIndex = 0;

    void keys(Keys& key) override;
};

struct C2SOpenDiceCupGem : C2S {
    int32_t stageIndex = 0;
    int32_t activityId = 0;

    Str Route() const override { return "logic.activityHandler.openDiceCupGem"; }
    void keys(Keys& key) override;
};

struct S2COpenDiceCupGem : Reply<S2COpenDiceCupGem> {
    int32_t stageIndex = 0;   // the next
    Shared<Item> item;        // under the cup
    Items items;              // under the cups of the next stage
    Shared<Item> reviveItem;  // what a revive costs
    int32_t bestRewardIndex = 0;
    int32_t reviveByAd = 0;  // 1: an ad will do

    void keys(Keys& key) override;
};

struct C2SReviveVoyage : C2S {
    int32_t stage = 0;
    int32_t activityId = 0;

    Str Route() const override { return "logic.activityHandler.reviveVoyage"; }
    void keys(Keys& key) override;
};

struct S2CReviveVoyage : Reply<S2CReviveVoyage> {
    int64_t coins = 0;  // the player's
    int32_t stage = 0;
    Shared<Item> item;
    Items items;
    int64_t reviveCoins = 0;
    int32_t bestRewardIndex = 0;

    void keys(Keys& key) override;
};

struct C2SReviveVoyageGem : C2S {
    int32_t stageIndex = 0;
    int32_t reviveByAd = 0;
    int32_t activityId = 0;

    Str Route() const override { return "logic.activityHandler.reviveVoyageGem"; }
    void keys(Keys& key) override;
};

struct S2CReviveVoyageGem : Reply<S2CReviveVoyageGem> {
    int64_t coins = 0;  // the player's
    int32_t stageIndex = 0;
    Shared<Item> item;
    Items items;
    int64_t gems = 0;  // the player's
    int32_t bestRewardIndex = 0;

    void keys(Keys& key) override;
};

struct C2SQuitVoyage : C2S {
    int32_t reason = 0;  // 1 given up, 2 finished, 3 lost, 4 made to give up
    int32_t stage = 0;
    int32_t activityId = 0;

    Str Route() const override { return "logic.activityHandler.quitVoyage"; }
    void keys(Keys& key) override;
};

struct S2CQuitVoyage : Reply<S2CQuitVoyage> {
    Items items;
    Rewards cardPackRewards;
    ActivityList activityList;

    void keys(Keys& key) override;
};

struct C2SQuitVoyageGem : C2S {
    int32_t reason = 0;  // as above
    int32_t stageIndex = 0;
    int32_t activityId = 0;

    Str Route() const override { return "logic.activityHandler.quitVoyageGem"; }
    void keys(Keys& key) override;
};

struct S2CQuitVoyageGem : Reply<S2CQuitVoyageGem> {
    Items items;
    Rewards cardPackRewards;
    ActivityList activityList;

    void keys(Keys& key) override;
};
