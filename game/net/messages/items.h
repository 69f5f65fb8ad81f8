#pragma once

#include "game/data/records/activity_data.h"
#include "game/data/records/reward.h"
#include "game/net/messages/message.h"

// Items that the player spends, lost while away, or has waiting.

struct C2SCostItem : C2S {
    ItemType itemType{};
    int32_t itemCount = 0;

    Str Route() const override { return "logic.logicHandler.costItem"; }
    void keys(Keys& key) override;
};

struct S2CCostItem : Reply<S2CCostItem> {
    void keys(Keys&) override;
};

struct C2SGetItemChange : C2S {
    Str Route() const override { return "logic.logicHandler.getItemChange"; }
};

// What others took while the player was away.
struct S2CGetItemChange : Reply<S2CGetItemChange> {
    // Each with "itemType" (0 coins, 1 shields), "reason" (0 attack, 1 raid) and "itemCount"
    List<Json> itemChangeList;

    void keys(Keys& key) override;
};

struct C2SGetRewards : C2S {
    Str Route() const override { return "logic.logicHandler.getRewards"; }
};

struct S2CGetRewards : Reply<S2CGetRewards> {
    Rewards rewards;

    void keys(Keys& key) override;
};

struct C2SClaimRewards : C2S {
    List<int64_t> rewardIds;

    Str Route() const override { return "logic.logicHandler.claimRewards"; }
    void keys(Keys& key) override;
};

struct S2CClaimRewards : Reply<S2CClaimRewards> {
    List<int64_t> rewardIds;
    List<Items> itemsList;  // one for each id
    ActivityList activityList;
    Rewards cardPackRewards;

    bool answers(const Json& request) const override;
    void keys(Keys& key) override;
};
