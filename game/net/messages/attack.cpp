/*
 * Ties the fields of attacks, raids and target queries to their names, and decides which attack
 * and raid replies still count. Requests carry a seq that the reply repeats; usable() compares it
 * with the number kept by ProtocolSequencer, separately for attacks and raids.
 */
#include "game/net/messages/attack.h"

#include "game/net/protocol_sequencer.h"

void C2SAttack::keys(Keys& key) {
    key("targetId", targetId)("buildingType", buildingType)("islandId", islandId);
    key("bet", bet)("seq", seq)("revenge", revenge);
}

// With AttackSeq() at 8, a successful reply with seq 7 is too old, while 8 or more is usable. A
// failure passes whatever its seq, so that it is not swallowed as a late answer.
bool S2CAttack::usable() const { return !Succeed() || seq >= ProtocolSequencer::AttackSeq(); }

void S2CAttack::keys(Keys& key) {
    key.always()("targetId", targetId)("islandId", islandId)("buildingType", buildingType);
    key("buildingLevel", buildingLevel)("attackResult", attackResult)("bet", bet)("seq", seq);
    key("attackReward", attackReward)("attackRewardExtra", attackRewardExtra);
    key("petSkillRet", petSkillRet, When::Present);
    // petSkillRet has to be handled first: when reading, the value just read decides whether the
    // pet's reward is looked for at all. Without a skill result the key is left out in both
    // directions.
    if (petSkillRet) key("petAttackReward", petAttackReward);
    key("boomReward", boomReward, When::Present)("shieldByPet", shieldByPet);
    key("activityData", activityList, When::Given)("activityConfigs", activityConfigs);
}

void C2SRaid::keys(Keys& key) { key("raidTarget", raidTarget)("bet", bet)("seq", seq); }

// Same rule as for attacks, but against the raids' own number, so an attack in between does not
// make a raid's reply too old.
bool S2CRaid::usable() const { return !Succeed() || seq >= ProtocolSequencer::RaidSeq(); }

void S2CRaid::keys(Keys& key) {
    key.always()("raidRewards", raidRewards)("petRaidReward", petRaidReward, When::Present);
    key("petSkillRet", petSkillRet, When::Present);
    key("raidRewardsExtra", raidRewardsExtra)("nextRaidTarget", nextRaidTarget)("bet", bet)("seq", seq);
    key("cardPackRewards", cardPackRewards, When::Present)("activityData", activityList, When::Given);
    key("stars", stars)("boomReward", boomReward, When::Present)("activityConfigs", activityConfigs);
}

void C2SRandomAttackTargetInfo::keys(Keys& key) { key("excludeIds", excludeIds, When::Given); }

void S2CRandomAttackTargetInfo::keys(Keys& key) { key.always()("targetInfo", targetInfo); }

void C2SQueryTargetInfo::keys(Keys& key) { key("targetId", targetId); }

void S2CQueryTargetInfo::keys(Keys& key) { key.always()("targetInfo", targetInfo); }

void S2CGetEnemies::keys(Keys& key) { key.always()("enemies", enemies); }

void C2SAdReturnRaidCoins::keys(Keys& key) { key("raidCoins", raidCoins); }

void S2CAdReturnRaidCoins::keys(Keys& key) { key("coins", coins); }
