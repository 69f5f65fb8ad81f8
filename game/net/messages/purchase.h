#pragma once

#include "game/data/records/activity_data.h"
#include "game/data/records/player.h"
#include "game/data/records/product.h"
#include "game/data/records/reward.h"
#include "game/net/messages/message.h"

// Purchases for money, and ads.

// Hands a purchase to the server, which checks it and delivers. A free product of a pack has no receipt.
struct C2SVerifyPurchase : C2S {
    PlatformType platform{};
    int32_t islandId = 0;
    Str productId;
    Str receiptId;
    Str receipt;
    Str signature = "";
    int32_t activityId = 0;  // of the pack's event

    Str Route() const override { return "logic.logicHandler.verifyPurchase"; }
    void keys(Keys& key) override;
};

struct S2CVerifyPurchase : Reply<S2CVerifyPurchase> {
    Items items;
    Str productId;
    Str receiptId;
    int32_t iapCount = 0;  // the player's purchases
    int32_t iapTotal = 0;
    int32_t price = 0;  // in US cents
    Rewards cardPackRewards;
    ActivityList activityList;
    Json activityConfig;
    List<Shared<Product>> superSaleStore;
    List<Shared<Product>> multiTiersStore;

    bool answers(const Json& request) const override;
    void keys(Keys& key) override;
};

struct C2SClaimAdReward : C2S {
    Str adType = "rewardAd";
    int32_t islandId = 0;
    int32_t adId = 0;
    int32_t count = 0;  // watched today

    Str Route() const override { return "logic.logicHandler.claimAdReward"; }
    void keys(Keys& key) override;
};

struct S2CClaimAdReward : Reply<S2CClaimAdReward> {
    Items items;

    void keys(Keys& key) override;
};

// Which ads the player's island offers.
struct C2SGetAdConfigNew : C2S {
    int32_t islandId = 0;
    PlatformType platform = PlatformType::Android;

    Str Route() const override { return "logic.logicHandler.getAdConfigNew"; }
    void keys(Keys& key) override;
};

struct S2CGetAdConfigNew : Reply<S2CGetAdConfigNew> {
    Json clientConfig;

    void keys(Keys& key) override;
};

// The same, as older servers know it.
struct C2SGetAdConfig : C2SGetAdConfigNew {
    Str Route() const override { return "logic.logicHandler.getAdConfig"; }
};

struct S2CGetAdConfig : Reply<S2CGetAdConfig> {
    Json clientConfig;

    void keys(Keys& key) override;
};
