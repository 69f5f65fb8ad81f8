/*
 * Lists the keys of the two dice voyages, which run alike: open a cup, revive after a loss, quit.
 * The coin voyage calls its place "stage" and the gem one "stageIndex", so their messages cannot
 * stand in for each other. Both revive replies send the balance of coins through always() and the
 * rest through onSuccess().
 */
#include "game/net/messages/voyage.h"

void C2SOpenDiceCup::keys(Keys& key) { key("stage", stage)("activityId", activityId); }

void S2COpenDiceCup::keys(Keys& key) {
    key("stage", stage)("item", item)("items", items)("reviveCoins", reviveCoins);
    key("bestRewardIndex", bestRewardIndex);
}

void C2SOpenDiceCupGem::keys(Keys& key) { key("stageIndex", stageIndex)("activityId", activityId); }

void S2COpenDiceCupGem::keys(Keys& key) {
    // The price of a revive is an item here, not a number of coins, and reviveByAd tells whether
    // an ad can replace it.
    key("stageIndex", stageIndex)("item", item)("items", items)("reviveItem", reviveItem);
    key("bestRewardIndex", bestRewardIndex)("reviveByAd", reviveByAd);
}

void C2SReviveVoyage::keys(Keys& key) { key("stage", stage)("activityId", activityId); }

void S2CReviveVoyage::keys(Keys& key) {
    key.always()("coins", coins);
    // Brings reviveCoins again, so the price of a further revive is renewed with each one.
    key.onSuccess()("stage", stage)("item", item)("items", items)("reviveCoins", reviveCoins);
    key("bestRewardIndex", bestRewardIndex);
}

void C2SReviveVoyageGem::keys(Keys& key) {
    key("stageIndex", stageIndex)("reviveByAd", reviveByAd)("activityId", activityId);
}

void S2CReviveVoyageGem::keys(Keys& key) {
    key.always()("coins", coins);
    // Has the balance of gems but no new price: reviveItem and reviveByAd come only from
    // S2COpenDiceCupGem.
    key.onSuccess()("stageIndex", stageIndex)("item", item)("items", items)("gems", gems);
    key("bestRewardIndex", bestRewardIndex);
}

void C2SQuitVoyage::keys(Keys& key) { key("reason", reason)("stage", stage)("activityId", activityId); }

void S2CQuitVoyage::keys(Keys& key) {
    // The gem voyage's reply below has the same three keys; a change to one most likely belongs in
    // both.
    key("items", items);
    key.always()("cardPackRewards", cardPackRewards, When::Present);
    key("activityData", activityList, When::Present);
}

void C2SQuitVoyageGem::keys(Keys& key) {
    key("reason", reason)("stageIndex", stageIndex)("activityId", activityId);
}

void S2CQuitVoyageGem::keys(Keys& key) {
    key("items", items);
    key.always()("cardPackRewards", cardPackRewards, When::Present);
    key("activityData", activityList, When::Present);
}
