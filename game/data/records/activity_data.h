#pragma once

#include "game/data/records/boom_schedule.h"
#include "game/data/records/item.h"
#include "game/data/records/world_cup_bets.h"

// How far the player is in one timed event. One record serves all kinds of events: which fields one reads,
// `keys` tells.
struct ActivityData : Record<ActivityData, Missing::Blank> {
    int32_t activityId = 0;
    int32_t activityType = 0;  // an ActivityType
    bool isOpen = false;
    int32_t islandId = 0;
    int64_t startTime = 0;
    int64_t endTime = 0;
    int64_t guid = 0;  // of this run of the event

    // Sections that fill up, each with a reward
    int32_t collectCount = 0;
    int32_t collectMax = 0;
    int32_t collectRewardIndex = 0;  // the current section
    int32_t collectionSymbolId = 0;
    int32_t rewardListIndex = 0;
    int32_t awardClaimStatus = 0;  // 1: the final award waits, 2: it is claimed
    int32_t activityRank = 0;      // -1 for none
    Str rankGroupName;
    int32_t rankIndexOfGroup = 0;
    Shared<BoomSchedule> boomSchedule;
    int32_t boomClaimCount = 0;

    // Offers
    int32_t tierIndex = 0;
    int32_t productIndex = 0;
    List<int32_t> buyCounts;  // by tier or product
    Json buyCountsJson;       // by product id
    int32_t buyCount = 0;

    // Races
    int32_t raceId = 0;
    int32_t raceStatus = 0;  // 1: it is on
    int64_t raceStartTime = 0;
    List<Str> names;  // of the others
    int32_t trailCount = 0;
    int32_t stageIndex = 0;
    // What lies on the trail, by stage: ten times the step plus the kind
    Map<int32_t, List<int32_t>> stageMap;

    // Voyages
    int32_t stage = 0;
    Items items;  // of the stage
    int32_t bestRewardIndex = 0;
    Items rewardItems;  // won so far
    int32_t lastItemIndex = 0;
    int64_t reviveCoins = 0;
    int64_t reviveGems = 0;
    int32_t reviveByAd = 0;
    int32_t stopListIndex = 0;

    // The quest slot
    int32_t questIndex = 0;
    int64_t questParam = 0;  // how far the quest is
    int64_t lastSpinTime = 0;
    int32_t questSpinCount = 0;
    Str questsName;
    int32_t freeItemsClaimed = 0;

    // The battle pass
    int32_t passActive = 0;  // 1: the player has bought it
    List<int32_t> claimedFreeRewardIndexes;
    List<int32_t> claimedPassRewardIndexes;
    Json passQuestInfoMap;
    int64_t refreshTime = 0;  // of its quests
    int32_t bonusBankSpins = 0;
    List<int32_t> dynamicCardIds;

    // Wheels, targets and treasures
    int32_t lastIndex = 0;
    List<int32_t> usedIndexArray;
    int32_t totalCount = 0;
    Items pendingRewards;
    int32_t level = 0;
    int32_t tokenCount = 0;
    int32_t smallRewardCount = 0;

    // Others
    Items bubbles;
    int32_t rewardIslandId = 0;
    List<Shared<BetInfo>> worldCupBetList;
    Map<int32_t, int32_t> eggExchangeDic;
    Map<int32_t, int32_t> eggDic;
    List<int32_t> pieces;  // of the jigsaw
    int32_t pieceCount = 0;
    int32_t jigsawIndex = 0;

    void keys(Keys& key);

private:
    void collectKeys(Keys& key);
    void voyageKeys(Keys& key);
    void levelKeys(Keys& key);
    void betKeys(Keys& key);
};

using ActivityList = List<Shared<ActivityData>>;
