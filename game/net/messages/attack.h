#pragma once

#include "game/data/records/activity_data.h"
#include "game/data/records/pet.h"
#include "game/data/records/reward.h"
#include "game/data/records/target_info.h"
#include "game/net/messages/message.h"

// Attacks, raids and the choice of their targets. Coins won are for each unit of the reply's bet.

struct C2SAttack : C2S {
    Str targetId;
    int32_t buildingType = 0;
    int32_t islandId = 0;
    int32_t bet = 0;
    int32_t seq = 0;
    int32_t revenge = 0;  // 1 for an enemy

    Str Route() const override { return "logic.islandHandler.attack"; }
    void keys(Keys& key) override;
};

struct S2CAttack : Reply<S2CAttack> {
    Str targetId;
    int32_t islandId = 0;
    int32_t buildingType = 0;
    int32_t buildingLevel = 0;  // after the attack
    int32_t attackResult = 0;   // 1: hit; else a shield stopped it
    int32_t bet = 0;
    int32_t seq = 0;
    Shared<Item> attackReward;
    Shared<Item> attackRewardExtra;  // by the player's weapon
    Shared<PetSkillRet> petSkillRet;
    Shared<Item> petAttackReward;  // comes with the pet's skill only
    Shared<Item> boomReward;
    int32_t shieldByPet = 0;  // 1: the target's pet was the shield
    ActivityList activityList;
    List<Json> activityConfigs;

    bool usable() const override;
    void keys(Keys& key) override;
};

struct C2SRaid : C2S {
    Shared<TargetInfo> raidTarget;
    int32_t bet = 0;
    int32_t seq = 0;

    Str Route() const override { return "logic.islandHandler.raid"; }
    void keys(Keys& key) override;
};

struct S2CRaid : Reply<S2CRaid> {
    Items raidRewards;  // one for each hole
    Shared<Item> petRaidReward;
    Shared<PetSkillRet> petSkillRet;
    Items raidRewardsExtra;  // by the player's weapon, for the same holes
    Shared<TargetInfo> nextRaidTarget;
    int32_t bet = 0;
    int32_t seq = 0;
    Rewards cardPackRewards;
    ActivityList activityList;
    int32_t stars = 0;  // the player's
    Shared<Item> boomReward;
    List<Json> activityConfigs;

    bool usable() const override;
    void keys(Keys& key) override;
};

struct C2SRandomAttackTargetInfo : C2S {
    List<Str> excludeIds;  // the player's friends

    Str Route() const override { return "logic.islandHandler.randomAttackTargetInfo"; }
    void keys(Keys& key) override;
};

struct S2CRandomAttackTargetInfo : Reply<S2CRandomAttackTargetInfo> {
    Shared<TargetInfo> targetInfo;

    void keys(Keys& key) override;
};

struct C2SQueryTargetInfo : C2S {
    Str targetId;

    Str Route() const override { return "logic.logicHandler.queryTargetInfo"; }
    void keys(Keys& key) override;
};

struct S2CQueryTargetInfo : Reply<S2CQueryTargetInfo> {
    Shared<TargetInfo> targetInfo;

    void keys(Keys& key) override;
};

struct C2SGetEnemies : C2S {
    Str Route() const override { return "logic.logicHandler.getEnemies"; }
};

// Who attacked or raided the player.
struct S2CGetEnemies : Reply<S2CGetEnemies> {
    List<Shared<KPlayer>> enemies;

    void keys(Keys& key) override;
};

// Takes back what a raid took, for a watched ad.
struct C2SAdReturnRaidCoins : C2S {
    int64_t raidCoins = 0;

    Str Route() const override { return "logic.logicHandler.adReturnRaidCoins"; }
    void keys(Keys& key) override;
};

struct S2CAdReturnRaidCoins : Reply<S2CAdReturnRaidCoins> {
    int64_t coins = 0;  // the player's

    void keys(Keys& key) override;
};
