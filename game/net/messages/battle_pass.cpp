/*
 * Ties the fields of the pass messages to their names. The reward claim sends rewardIndex and
 * passActive both ways, so its reply tells by itself which reward it is about.
 */
#include "game/net/messages/battle_pass.h"

void C2SClaimPassReward::keys(Keys& key) { key("rewardIndex", rewardIndex)("passActive", passActive); }

void S2CClaimPassReward::keys(Keys& key) {
    key.always()("items", items, When::Filled)("cardPackRewards", cardPackRewards, When::Filled);
    key("coins", coins)("spins", spins)("rewardIndex", rewardIndex)("passActive", passActive);
    key("activityData", activityList, When::Present);
}

void C2SClaimPassBonusBank::keys(Keys& key) { key("activityId", activityId); }

// Names neither the event nor other events, only the winnings and the two amounts.
void S2CClaimPassBonusBank::keys(Keys& key) { key("items", items)("coins", coins)("spins", spins); }

void C2SRefreshPassQuests::keys(Keys& key) { key("activityId", activityId); }

void S2CRefreshPassQuests::keys(Keys& key) { key("activityInfo", activityData, When::Present); }
