/*
 * Ties the fields of the daily bonus and wheel messages to their names. Most are plain lists of
 * fields. The bonus overview converts between a list of boxes, as sent, and a dictionary by day,
 * as kept; the wheel's reply reads part of its values from a nested object.
 */
#include "game/net/messages/daily.h"

// One box in the form in which it is sent. It exists only to carry a dictionary entry, day and
// rewards, through the list in S2CGetDailyBonus.
struct AccumulativeBonus : Record<AccumulativeBonus, Missing::Blank> {
    int32_t dayCount = 0;
    Items rewards;

    void keys(Keys& key) { key("dayCount", dayCount)("rewards", rewards); }
};

void C2SGetDailyBonus::keys(Keys& key) { key("islandId", islandId); }

void S2CGetDailyBonus::keys(Keys& key) {
    key("todayClaimed", todayClaimed)("dayCount", dayCount)("expireTime", expireTime);
    key("dailyBonusList", dailyBonusList, When::Given);
    key("accumulativeDayCount", accumulativeDayCount)("accumulativeClaimed", accumulativeClaimed);

    List<Shared<AccumulativeBonus>> boxes;
    // Turns the dictionary into boxes for writing: an entry 7 with its rewards becomes a box with
    // dayCount 7.
    for (const auto& [days, rewards] : accumulativeBonusDic) {
        boxes.push_back(std::make_shared<AccumulativeBonus>());
        boxes.back()->dayCount = days;
        boxes.back()->rewards = rewards;
    }
    key("accumulativeBonusList", boxes, When::Given);
    // When writing, the dictionary is the source and must stay as it is. A failed reply leaves it
    // untouched as well.
    if (!key.reading() || !Succeed()) return;
    // A new map drops days from an earlier read.
    accumulativeBonusDic = std::map<int32_t, Items>();
    // If two boxes name the same day, the later one stays.
    for (const auto& box : boxes) accumulativeBonusDic[box->dayCount] = box->rewards;
}

void C2SClaimDailyBonus::keys(Keys& key) {
    // The request has no choice to make: the flag goes out as 1. It needs a variable because a key
    // may also be read into, and what is read here is dropped.
    int32_t one = 1;
    key("accumulativeDayFlag", one);
}

void S2CClaimDailyBonus::keys(Keys& key) {
    key("items", items)("cardPackRewards", cardPackRewards, When::Present);
    key("accumulativeDayCount", accumulativeDayCount)("accumulativeClaimed", accumulativeClaimed);
    key("activityData", activityList, When::Present);
}

void C2SClaimAccumulativeBonus::keys(Keys& key) { key("bonusDay", bonusDay); }

void S2CClaimAccumulativeBonus::keys(Keys& key) {
    // Unlike the reply to the daily claim above, this one calls always().
    key.always()("items", items, When::Present)("cardPackRewards", cardPackRewards, When::Present);
    key("accumulativeDayCount", accumulativeDayCount)("accumulativeClaimed", accumulativeClaimed);
    key("activityData", activityList, When::Present);
}

void C2SGetDailyWheelConfig::keys(Keys& key) { key("islandId", islandId); }

void S2CGetDailyWheelConfig::keys(Keys& key) { key("common", common)("coins", coins); }

void C2SRunWheel::keys(Keys& key) { key("wheelType", wheelType)("seq", seq); }

void S2CRunWheel::keys(Keys& key) {
    key("gridIndex", gridIndex)("coins", coins);
    // These three lie inside "dailyWheel", while gridIndex and coins lie beside it; the chain
    // stays on the object that in() returned.
    key.in("dailyWheel")("runCDTime", runCDTime)("buyCountDay", buyCountDay)("lastBuyTime", lastBuyTime);
}

void C2SRunSpinWheel::keys(Keys& key) { key("adType", adType)("adId", adId)("seq", seq); }

void S2CRunSpinWheel::keys(Keys& key) { key("gridIndex", gridIndex)("items", items, When::Present); }

void C2SGetRewardsBoomInfo::keys(Keys& key) { key("activityId", activityId); }

// The key "boomRewardSequence" and the member itemDic differ in name but belong together.
void S2CGetRewardsBoomInfo::keys(Keys& key) { key("boomRewardSequence", itemDic); }
