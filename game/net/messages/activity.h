/*
 * Requests about timed events, each with the reply of the same name. A C2S struct supplies its
 * route and the values to send; the S2C struct holds the answer and passes itself to Reply as the
 * template argument. Both list their fields in keys(), so a new field needs a line there as well
 * as a member here. Most requests pick one event by activityId, while claim replies may also
 * update events that were not asked about.
 */
#pragma once

#include "game/data/records/activity_data.h"
#include "game/data/records/activity_rank_info.h"
#include "game/data/records/product.h"
#include "game/data/records/reward.h"
#include "game/net/messages/message.h"

// What all timed events have in common.

struct C2SJoinActivity : C2S {
    // One request can join several events, unlike the claims below, which name one each.
    List<int32_t> activityIds;
    // Only entries of type ItemToActivity with a guid other than 0 are sent, grouped by itemId.
    Items activityItemList;  // those that opened the events

    Str Route() const override { return "logic.activityHandler.joinActivity"; }
    void keys(Keys& key) override;
};

struct S2CJoinActivity : Reply<S2CJoinActivity> {
    Json activityConfig;  // by event
    ActivityList activityData;

    void keys(Keys& key) override;
};

struct C2SQueryActivityInfo : C2S {
    int32_t activityId = 0;

    Str Route() const override { return "logic.activityHandler.queryActivityInfo"; }
    void keys(Keys& key) override;
};

struct S2CQueryActivityInfo : Reply<S2CQueryActivityInfo> {
    // Travels as "activityInfo", not under the name of the member.
    Shared<ActivityData> activityData;

    void keys(Keys& key) override;
};

// The events that open later.
struct C2SGetFutureOpenActivity : C2S {
    // The island selects the events here; no activityId is sent.
    int32_t islandId = 0;

    Str Route() const override { return "logic.activityHandler.getFutureOpenActivity"; }
    void keys(Keys& key) override;
};

struct S2CGetFutureOpenActivity : Reply<S2CGetFutureOpenActivity> {
    // Its key is "activityConfig", the same name that S2CJoinActivity uses for events being
    // joined.
    Json futureActivityConfig;
    // Both stores are filled through readStore and not as plain keys, each under its member's
    // name.
    List<Shared<Product>> superSaleStore;
    List<Shared<Product>> multiTiersStore;

    void keys(Keys& key) override;
};

// Claims. A failure, too, tells what the server holds, so that the player and the event can be set right.

struct C2SClaimActivityReward : C2S {
    int32_t activityId = 0;

    Str Route() const override { return "logic.activityHandler.claimActivityReward"; }
    void keys(Keys& key) override;
};

// Keeps what was won apart from what the player now holds: items, cardPackRewards and boomItems
// are the winnings, coins and spins the server's figures for the player. Adding those two to the
// player's own would count them twice.
struct S2CClaimActivityReward : Reply<S2CClaimActivityReward> {
    Shared<ActivityData> activityData;
    Items items;
    Rewards cardPackRewards;
    Items boomItems;
    int64_t coins = 0;  // the player's
    int32_t spins = 0;
    ActivityList activityList;  // of other events

    void keys(Keys& key) override;
};

struct C2SClaimActivityRankReward : C2S {
    int32_t activityId = 0;

    Str Route() const override { return "logic.activityHandler.claimActivityRankReward"; }
    void keys(Keys& key) override;
};

// Has neither coins and spins nor a record of the claimed event, so code shared with the other
// claim replies must not expect them.
struct S2CClaimActivityRankReward : Reply<S2CClaimActivityRankReward> {
    Items items;
    Rewards cardPackRewards;
    ActivityList activityList;

    void keys(Keys& key) override;
};

struct C2SGetActivityRank : C2S {
    int32_t activityId = 0;

    Str Route() const override { return "logic.activityHandler.getActivityRank"; }
    void keys(Keys& key) override;
};

// An ordinary query: its keys() does not call always(), as the claims do.
struct S2CGetActivityRank : Reply<S2CGetActivityRank> {
    List<Shared<ActivityRankInfo>> rankInfoList;

    void keys(Keys& key) override;
};

struct C2SClaimCollectActivityReward : C2S {
    int32_t activityId = 0;

    Str Route() const override { return "logic.activityHandler.claimCollectActivityReward"; }
    void keys(Keys& key) override;
};

// Has the fields of S2CClaimActivityReward except boomItems.
struct S2CClaimCollectActivityReward : Reply<S2CClaimCollectActivityReward> {
    Shared<ActivityData> activityData;
    Items items;
    Rewards cardPackRewards;
    int64_t coins = 0;  // the player's
    int32_t spins = 0;
    ActivityList activityList;  // of other events

    void keys(Keys& key) override;
};

struct C2SClaimIslandRushReward : C2S {
    int32_t activityId = 0;

    Str Route() const override { return "logic.activityHandler.claimIslandRushReward"; }
    void keys(Keys& key) override;
};

struct S2CClaimIslandRushReward : Reply<S2CClaimIslandRushReward> {
    Shared<ActivityData> activityData;
    Items items;
    Rewards cardPackRewards;
    // Comes beside activityData, since this claim may change the event's configuration as well as
    // its state.
    Json activityConfig;
    int64_t coins = 0;  // the player's
    int32_t spins = 0;
    ActivityList activityList;  // of other events

    void keys(Keys& key) override;
};

struct C2SClaimBubbles : C2S {
    // Whole items are sent, not just their ids, and the reply lists bubbles under the same name.
    Items bubbles;

    Str Route() const override { return "logic.activityHandler.claimBubbles"; }
    void keys(Keys& key) override;
};

struct S2CClaimBubbles : Reply<S2CClaimBubbles> {
    Items bubbles;

    void keys(Keys& key) override;
};
