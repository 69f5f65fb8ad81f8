#pragma once

#include "game/data/records/activity_data.h"
#include "game/data/records/product.h"
#include "game/data/records/spin_result.h"
#include "game/data/records/target_info.h"
#include "game/net/messages/message.h"

struct C2SSpin : C2S {
    enum class SpinHint : int32_t { None, BetUnlockGuide };

    int32_t bet = 0;
    int32_t seq = 0;
    SpinHint hint{};  // the first spin after the tutorial about higher bets

    Str Route() const override { return "logic.slotsHandler.spin"; }
    void keys(Keys& key) override;
};

struct S2CSpin : Reply<S2CSpin> {
    Shared<KSpinResult> spinResult;
    Shared<TargetInfo> raidTarget;  // the next
    int32_t seq = 0;
    int32_t recoverSpinCount = 0;  // refilled since the last reply that said so
    ActivityList activityList;
    Shared<Item> boomReward;
    List<Shared<TriggerProduct>> triggerStore;  // offers that the spin brought
    List<Json> activityConfigs;

    bool usable() const override;
    void keys(Keys& key) override;
};

struct C2SRefreshSpins : C2S {
    Str Route() const override { return "logic.slotsHandler.refreshSpins"; }
};

struct S2CRefreshSpins : Reply<S2CRefreshSpins> {
    int32_t spins = 0;  // the player's
    int64_t spinsRecoverTime = 0;
    int32_t recoverSpinCount = 0;

    void keys(Keys& key) override;
};
