#pragma once

#include "game/data/records/activity_data.h"
#include "game/data/records/equip_info.h"
#include "game/data/records/island_message.h"
#include "game/data/records/product.h"
#include "game/data/records/reward.h"
#include "game/data/records/target_info.h"
#include "game/data/tables/island_tables.h"
#include "game/net/messages/bet_sections.h"
#include "game/net/messages/message.h"

// The player's island and those of others.

struct C2SBuildOrFix : C2S {
    int32_t islandId = 0;
    int32_t buildingType = 0;
    int32_t buildingLevel = 0;  // before
    int32_t fixFlag = 0;        // 1 for a repair
    Str extraInfo;              // where the player did it
    int32_t adFlag = 0;         // 1: paid by an ad

    Str Route() const override { return "logic.islandHandler.buildOrFix"; }
    void keys(Keys& key) override;
};

// With all that finishing an island brings.
struct S2CBuildOrFix : Reply<S2CBuildOrFix>, BetSections {
    int32_t islandId = 0;
    int32_t buildingType = 0;
    int32_t buildingLevel = 0;  // after
    int32_t fixFlag = 0;
    int32_t adFlag = 0;
    int64_t costCoins = 0;
    int32_t addedStars = 0;
    int32_t nextIslandId = 0;  // above 0 when the island is finished
    Shared<TableIsland> nextIslandConfig;
    int32_t newIslandResVersion = 0;
    Shared<Reward> newIslandReward;
    int32_t reachedMaxIsland = 0;
    Str extraInfo;
    int64_t coins = 0;  // the player's
    int32_t stars = 0;
    Rewards cardPackRewards;
    ActivityList activityList;
    Json activityConfig;
    Json futureActivityConfig;
    Shared<Item> equipChest;
    int64_t lastIslandCosttime = 0;
    Shared<Reward> islandMasterReward;
    List<Shared<Product>> superSaleStore;
    List<Shared<Product>> multiTiersStore;
    int32_t recoverSpinThreshold = 0;
    List<Shared<EquipInfo>> bagData;

    void keys(Keys& key) override;
};

// Lets a wheel choose what is built.
struct C2SExchangeRandomBuilding : C2S {
    int64_t guid = 0;  // of the item that pays for it

    Str Route() const override { return "logic.logicHandler.exchangeRandomBuilding"; }
    void keys(Keys& key) override;
};

struct S2CExchangeRandomBuilding : Reply<S2CExchangeRandomBuilding> {
    int32_t buildingType = 0;
    int32_t buildingLevel = 0;
    int32_t addedStars = 0;
    int64_t attackProtectionTime = 0;  // until when nobody can attack the island

    void keys(Keys& key) override;
};

struct C2SVisitPlayerIsland : C2S {
    Str uid;

    Str Route() const override { return "logic.rankHandler.visitPlayerIsland"; }
    void keys(Keys& key) override;
};

struct S2CVisitPlayerIsland : Reply<S2CVisitPlayerIsland> {
    Shared<TargetInfo> visitTarget;

    void keys(Keys& key) override;
};

struct C2SGetIslandMessages : C2S {
    Str Route() const override { return "logic.logicHandler.getIslandMessages"; }
};

struct S2CGetIslandMessages : Reply<S2CGetIslandMessages> {
    List<Shared<IslandMessage>> islandMessages;

    void keys(Keys& key) override;
};

struct C2SGetRank : C2S {
    Str rankType;  // "country" or "global"
    Str country;

    Str Route() const override { return "logic.rankHandler.getRank"; }
    void keys(Keys& key) override;
};

struct S2CGetRank : Reply<S2CGetRank> {
    Str rankType;
    List<Shared<RankInfo>> rankInfoList;

    void keys(Keys& key) override;
};
