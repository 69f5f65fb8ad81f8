#pragma once

#include "game/data/records/activity_data.h"
#include "game/data/records/product.h"
#include "game/data/records/profile.h"
#include "game/data/records/target_info.h"
#include "game/data/tables/island_tables.h"
#include "game/net/messages/bet_sections.h"
#include "game/net/messages/message.h"

struct C2SLogin : C2S {
    Str udid;
    Str fbToken;  // empty for guests and Apple players
    PlatformType platform = PlatformType::Android;
    Str appleId;
    int32_t reconnect = 0;  // 1 after a lost connection
    int32_t appVersion = 0;
    Str fbId, fbName, fbFullName;
    Str oldUid, oldFbId;  // of the player who was here before
    Str email;
    Str abtest;  // the test group for the server

    Str Route() const override { return "connector.entryHandler.login"; }
    void keys(Keys& key) override;
};

// All that the player starts with.
struct S2CLogin : Reply<S2CLogin>, BetSections {
    int32_t minAppVersion = 0;
    Shared<KProfile> profile;
    Shared<TableIsland> islandConfig;
    Shared<TargetInfo> raidTarget;
    int32_t reconnect = 0;
    int32_t newUser = 0;
    List<Str> finishedGuides;
    int32_t recoverSpinCount = 0;
    Json activityConfig;  // of the open events
    Json activityItems;   // which items open which events
    ActivityList activityList;
    int64_t serverTime = 0;
    Str projectVersionMD5;  // of the content
    List<Str> productList;
    Json petLevelConfigMap;
    List<Str> islandList;
    List<Shared<Product>> superSaleStore;
    List<Shared<Product>> multiTiersStore;
    List<Shared<TriggerProduct>> triggerStore;
    List<int32_t> badgeList;
    int32_t recoverSpinThreshold = 0;
    Json socialConfig;
    int32_t accountDeletionOn = 0;
    Shared<SeasonCardData> currentSeasonalCardData;
    Str luaMd5;  // of the patch script

    void keys(Keys& key) override;
};
