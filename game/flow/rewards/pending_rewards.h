#pragma once

#include "engine/motion/flow.h"
#include "game/core/singleton.h"
#include "game/data/records/reward.h"

// The rewards that wait on the server, from their listing until a step of the popup queues shows them.
class PendingRewards : public Singleton<PendingRewards> {
public:
    using Reason = Reward::RewardReason;

    Flow<> checkReceiveReward();    // asks for all of them; ends without them when no answer comes
    void cacheBindFBReward();       // during the tutorial, for those that are shown at its end
    Flow<> getRewardsAfterGuide();  // the same, until the server answers; ends at once when it has before

    // Hands a reward over to be shown; none when none of that reason waits.
    Shared<Reward> takeLatest(Reason reason);  // the others of that reason wait for the next login
    Shared<Reward> takeOldest(Reason reason);
    Shared<Reward> takeOldestOf(const std::function<bool(const Reward&)>& fits);

private:
    void file(const Rewards& listed, bool forGuide);

    std::vector<Shared<Reward>> rewards_;
    bool isGetRewardsForGuide = false;  // a list has come
    Routine duringGuide_;
};
