/*
 * Requests and replies for four small events that share nothing but their form: an activityId goes
 * out, and rewards come back, mostly with the event's new state. Opening a jar is also numbered by
 * seq, and the puzzle names its level.
 */
#pragma once

#include "game/data/records/activity_data.h"
#include "game/data/records/reward.h"
#include "game/net/messages/message.h"

// The treasure hunt, the egg raids, the jigsaw and the save-the-dog puzzle.

// Opens a jar.
struct C2SHuntTreasure : C2S {
    int32_t activityId = 0;
    int32_t seq = 0;

    Str Route() const override { return "logic.activityHandler.huntTreasure"; }
    void keys(Keys& key) override;
};

struct S2CHuntTreasure : Reply<S2CHuntTreasure> {
    int64_t coins = 0;
    int32_t spins = 0;
    int32_t seq = 0;
    Shared<ActivityData> activityData;
    // An empty list is a normal outcome and not a failure, so check for success separately.
    Items rewards;  // empty like the jar
    int32_t levelUp = 0;
    Json activityConfig;
    // Kept apart from rewards, so showing only those would miss it.
    Items grandReward;

    void keys(Keys& key) override;
};

struct C2SClaimTreasure : C2S {
    int32_t activityId = 0;

    Str Route() const override { return "logic.activityHandler.claimTreasure"; }
    void keys(Keys& key) override;
};

// Has the same fields and keys as S2CExchangeEasterEgg, so both can be taken over in the same way.
struct S2CClaimTreasure : Reply<S2CClaimTreasure> {
    Items items;
    Rewards cardPackRewards;
    Shared<ActivityData> activityData;

    void keys(Keys& key) override;
};

struct C2SExchangeEasterEgg : C2S {
    // An index into a list that starts at 0 needs 1 taken off: id 1 is entry 0.
    int32_t eggExchangeId = 0;  // from 1
    int32_t activityId = 0;

    Str Route() const override { return "logic.activityHandler.exchangeEasterEgg"; }
    void keys(Keys& key) override;
};

struct S2CExchangeEasterEgg : Reply<S2CExchangeEasterEgg> {
    Items items;
    Rewards cardPackRewards;
    Shared<ActivityData> activityData;

    void keys(Keys& key) override;
};

struct C2SClaimJigsawReward : C2S {
    int32_t activityId = 0;

    // The last part of the route differs from the name of the struct, so it cannot be derived from
    // it.
    Str Route() const override { return "logic.activityHandler.claimJigsawActivityReward"; }
    void keys(Keys& key) override;
};

struct S2CClaimJigsawReward : Reply<S2CClaimJigsawReward> {
    Shared<ActivityData> activityData;
    Items items;
    Rewards cardPackRewards;
    Json activityConfig;

    void keys(Keys& key) override;
};

struct C2SCompleteSaveDogLevel : C2S {
    int32_t activityId = 0;
    int32_t levelId = 0;

    Str Route() const override { return "logic.activityHandler.completeSaveDogLevel"; }
    void keys(Keys& key) override;
};

// Unlike the other replies here it brings no ActivityData: progress comes as the energy and the
// stage rewards.
struct S2CCompleteSaveDogLevel : Reply<S2CCompleteSaveDogLevel> {
    Items items;
    int32_t saveDogEnergy = 0;  // the player's
    // Since it covers all levels, it is not the gain of the level just completed; that is in
    // items.
    List<Json> stageRewards;    // of all levels
    Rewards cardPackRewards;

    void keys(Keys& key) override;
};
