#pragma once

#include "game/data/records/reward.h"
#include "server/realm.h"

// The rewards that wait for a player. `getRewards` lists them, and only `claimRewards` pays.
struct WaitingRewards {
    static constexpr auto name = "rewards";

    Rewards rewards;

    void keys(Keys& key) { key("rewards", rewards, When::Given); }
};

// Adds one, and returns it as the client gets it.
Shared<Reward> fileReward(Player& player, Realm& realm, Reward::RewardReason reason, const Items& items,
                          Json data = Json::object());
