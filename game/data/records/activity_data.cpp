/*
 * Binds the fields of an event record to their key names, with the same code for reading and
 * writing. The shared keys come first, because the switch needs activityType to be known before it
 * can pick the keys of that kind of event. collectKeys, voyageKeys and levelKeys each hold a group
 * that several kinds use. A type without a branch has just the shared keys, and steps meant for
 * one direction ask key.reading().
 */
#include "game/data/records/activity_data.h"

#include "game/data/records/activity_type.h"

void ActivityData::keys(Keys& key) {
    // The key holds a number while the field is a bool, so this local carries the value both ways.
    int32_t status = isOpen ? 1 : 0;
    key("activityId", activityId)("activityType", activityType)("activityStatus", status);
    key("islandId", islandId)("startTime", startTime)("endTime", endTime);
    // Only 1 counts as open. This stands before the switch because the collect branch may set
    // isOpen to true again.
    if (key.reading()) isOpen = status == 1;

    switch (activityType) {
        case ActivityType::COMMON_SYMBOL_COLLECT:
        case ActivityType::NEW_SYMBOL_COLLECT:
            collectKeys(key);
            key("boomSchedule", boomSchedule, When::Present)("boomClaimCount", boomClaimCount);
            // Needs the counts that collectKeys has just read: 50 of 50 opens the event even if
            // its status said 0.
            if (key.reading() && collectCount >= collectMax) isOpen = true;  // until the section is claimed
            break;
        case ActivityType::TOURNAMENT:
        case ActivityType::SAVE_THE_DOG: collectKeys(key); break;
        case ActivityType::MULTI_TIERS_PACK: key("tierIndex", tierIndex)("buyCounts", buyCounts); break;
        case ActivityType::SPECIAL_OFFER: key("productIndex", productIndex)("buyCounts", buyCounts); break;
        case ActivityType::BOAT_RACE:
            key("raceId", raceId)("raceStatus", raceStatus)("raceStartTime", raceStartTime)("names", names);
            break;
        case ActivityType::WEST_RUSH:
            key("collectCount", collectCount)("trailCount", trailCount)("stageIndex", stageIndex);
            // trailMax is kept in collectMax, the field that other kinds fill from the key
            // collectMax.
            key("stageMap", stageMap)("activityRewardIndex", collectRewardIndex)("trailMax", collectMax);
            key("rewardListIndex", rewardListIndex);
            break;
        case ActivityType::LUCKY_BUBBLE: key("bubbles", bubbles); break;
        case ActivityType::COUPON: key("buyCount", buyCount); break;
        case ActivityType::VoyageTreasure:
            key("stage", stage)("reviveCoins", reviveCoins);
            voyageKeys(key);
            break;
        case ActivityType::ZezizoQuest:
            key("questIndex", questIndex)("questParam", questParam)("lastSpinTime", lastSpinTime);
            key("questSpinCount", questSpinCount)("questsName", questsName)("guid", guid);
            key("freeItemsClaimed", freeItemsClaimed);
            break;
        case ActivityType::ISLAND_RUSH: key("rewardIslandId", rewardIslandId); break;
        case ActivityType::BATTLE_PASS:
            key("passActive", passActive)("collectCount", collectCount);
            key("claimedFreeRewardIndexes", claimedFreeRewardIndexes);
            key("claimedPassRewardIndexes", claimedPassRewardIndexes);
            key("passQuestInfoMap", passQuestInfoMap)("refreshTime", refreshTime);
            key("bonusBankSpins", bonusBankSpins)("dynamicCardIds", dynamicCardIds);
            // Turns null into an empty object, so that code using the quests after a read finds an
            // object.
            if (key.reading() && passQuestInfoMap.is_null()) passQuestInfoMap = Json::object();
            break;
        case ActivityType::TOKEN_WHEEL:
        case ActivityType::TARGET_SHOOTING:
            key("lastIndex", lastIndex);
            levelKeys(key);
            break;
        case ActivityType::VOT_GEM:
            // The key stageIndex goes to `stage` here, while WEST_RUSH stores the same key in
            // `stageIndex`. The gems are the itemCount inside reviveItem; the next statement
            // starts from `key` again, back at the outer level.
            key("stageIndex", stage).in("reviveItem")("itemCount", reviveGems);
            key("reviveByAd", reviveByAd);
            voyageKeys(key);
            break;
        // The same key as for the offers, but kept as Json because it goes by product id instead
        // of position.
        case ActivityType::GEM_SHOP: key("buyCounts", buyCountsJson); break;
        case ActivityType::WORLD_CUP: betKeys(key); break;
        case ActivityType::EGG_RAIDS: key("eggExchanges", eggExchangeDic)("eggs", eggDic); break;
        case ActivityType::Jigsaw:
            key("pieces", pieces)("pieceCount", pieceCount)("jigsawIndex", jigsawIndex);
            break;
        case ActivityType::Treasure_Hunt:
            levelKeys(key);
            key("collectCount", collectCount)("rewardListIndex", rewardListIndex);
            key("tokenCount", tokenCount)("smallRewardCount", smallRewardCount);
            break;
    }
}

void ActivityData::collectKeys(Keys& key) {
    key("collectionSymbolId", collectionSymbolId)("collectCount", collectCount)("collectMax", collectMax);
    key("activityRewardIndex", collectRewardIndex)("rewardListIndex", rewardListIndex);
    key("awardClaimStatus", awardClaimStatus)("activityRank", activityRank);
    key("rankGroupName", rankGroupName)("rankIndexOfGroup", rankIndexOfGroup);
}

// The stage is left to the callers, since VoyageTreasure and VOT_GEM name its key differently.
void ActivityData::voyageKeys(Keys& key) {
    key("items", items)("bestRewardIndex", bestRewardIndex)("rewardItems", rewardItems);
    key("lastItemIndex", lastItemIndex)("guid", guid)("stopListIndex", stopListIndex);
}

// lastIndex stays outside, because Treasure_Hunt shares this group without having that key.
void ActivityData::levelKeys(Keys& key) {
    key("totalCount", totalCount)("usedIndexArray", usedIndexArray);
    key("pendingRewards", pendingRewards, When::Present)("level", level);
}

// An object with the bets on each match.
void ActivityData::betKeys(Keys& key) {
    // In memory the bets are one flat list, outside they are grouped by match, so the two
    // directions need separate code.
    if (key.reading()) {
        const Source matches = key["betInfosMap"];
        // Starts from an empty list, so that reading into a used record does not keep the earlier
        // bets.
        worldCupBetList = std::vector<Shared<BetInfo>>();
        // If the value is not an object the loop does not run and the list stays empty. The names
        // of the entries are not read, as each bet has its own matchId.
        for (std::size_t i = 0; matches.isObject() && i < matches.size(); ++i) {
            const auto bets = as<List<Shared<BetInfo>>>(matches[i]);
            worldCupBetList.insert(worldCupBetList.end(), bets.begin(), bets.end());
        }
    } else {
        Map<int32_t, List<Shared<BetInfo>>> matches;
        // Bets on matches 7, 9 and 7 become two under 7 and one under 9, in their old order within
        // each match. Every bet in the list must be non-null.
        for (const auto& bet : worldCupBetList) matches[bet->matchId].push_back(bet);
        key("betInfosMap", matches);
    }
}
