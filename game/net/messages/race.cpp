/*
 * Lists the keys of the boat race and road race messages. The key "activityInfo" belongs to
 * activityData, and rewardsGroup stays raw Json for its reader to take apart.
 */
#include "game/net/messages/race.h"

void C2SStartRace::keys(Keys& key) { key("activityId", activityId); }

void S2CStartRace::keys(Keys& key) {
    key("activityInfo", activityData, When::Present)("rewardsGroup", rewardsGroup);
}

// The rank goes out with its sign: place 0 is 0 after a finish but -1 when time ran out, which a
// plain minus could not tell apart.
void C2SEndRace::keys(Keys& key) { key("activityId", activityId)("raceId", raceId)("rank", rank); }

void S2CEndRace::keys(Keys& key) { key("items", items)("cardPackRewards", cardPackRewards, When::Present); }

void C2SRunTrailWheel::keys(Keys& key) { key("activityId", activityId)("bet", bet)("seq", seq); }

void S2CRunTrailWheel::keys(Keys& key) {
    key("gridIndex", gridIndex)("seq", seq)("hasDash", hasDash)("trailItem", trailItem, When::Present);
    key("activityInfo", activityData, When::Present);
}

void C2SClaimTrailActivityReward::keys(Keys& key) { key("activityId", activityId)("seq", seq); }

void S2CClaimTrailActivityReward::keys(Keys& key) {
    key("items", items)("cardPackRewards", cardPackRewards, When::Present);
    key("activityInfo", activityData, When::Present);
}
