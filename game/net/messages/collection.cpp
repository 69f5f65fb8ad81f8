/*
 * Ties the fields of the treasure, egg, jigsaw and puzzle messages to their names. Replies that
 * change an event bring its new state as "activityInfo", which goes into the member activityData.
 */
#include "game/net/messages/collection.h"

void C2SHuntTreasure::keys(Keys& key) { key("activityId", activityId)("seq", seq); }

// seq is sent with the request and repeated here, which links an answer to the jar that was
// opened.
void S2CHuntTreasure::keys(Keys& key) {
    key("coins", coins)("spins", spins)("seq", seq)("activityInfo", activityData, When::Present);
    // The key is "reward" although the member is the list rewards; grandReward has a key of its
    // own, so the two stay apart.
    key("reward", rewards)("levelUp", levelUp)("activityConfig", activityConfig, When::Present);
    key("grandReward", grandReward, When::Present);
}

void C2SClaimTreasure::keys(Keys& key) { key("activityId", activityId); }

void S2CClaimTreasure::keys(Keys& key) {
    key("items", items)("cardPackRewards", cardPackRewards, When::Present);
    key("activityInfo", activityData, When::Present);
}

void C2SExchangeEasterEgg::keys(Keys& key) { key("eggExchangeId", eggExchangeId)("activityId", activityId); }

void S2CExchangeEasterEgg::keys(Keys& key) {
    key("items", items)("cardPackRewards", cardPackRewards, When::Present);
    key("activityInfo", activityData, When::Present);
}

void C2SClaimJigsawReward::keys(Keys& key) { key("activityId", activityId); }

void S2CClaimJigsawReward::keys(Keys& key) {
    // always() is called for this claim only; the other replies here go without it.
    key.always()("activityInfo", activityData, When::Present)("items", items, When::Filled);
    key("cardPackRewards", cardPackRewards, When::Filled)("activityConfig", activityConfig, When::Present);
}

void C2SCompleteSaveDogLevel::keys(Keys& key) { key("activityId", activityId)("levelId", levelId); }

void S2CCompleteSaveDogLevel::keys(Keys& key) {
    key("items", items, When::Present)("saveDogEnergy", saveDogEnergy);
    key("stageRewards", stageRewards, When::Present)("cardPackRewards", cardPackRewards, When::Present);
}
