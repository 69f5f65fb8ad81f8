/*
 * Lists the keys of the spin and refill messages, and tells which spin replies may be used.
 */
#include "game/net/messages/slot.h"

#include "game/net/protocol_sequencer.h"

void C2SSpin::keys(Keys& key) { key("bet", bet)("seq", seq)("hint", hint); }

// A failed reply passes whatever its seq. A success needs a result and a seq that has reached
// SpinSeq(): with 8 there, 7 is refused.
bool S2CSpin::usable() const { return !Succeed() || (seq >= ProtocolSequencer::SpinSeq() && spinResult); }

void S2CSpin::keys(Keys& key) {
    key.always()("spinResult", spinResult)("raidTarget", raidTarget)("seq", seq);
    key("recoverSpinCount", recoverSpinCount)("activityData", activityList, When::Given);
    key("boomReward", boomReward, When::Present);
    readStore(key, "triggerStore", triggerStore);
    key("activityConfigs", activityConfigs);
}

void S2CRefreshSpins::keys(Keys& key) {
    key("spins", spins)("spinsRecoverTime", spinsRecoverTime)("recoverSpinCount", recoverSpinCount);
}
