#pragma once

#include "game/rewards/popups/reward_grid_popup.h"

// Claims what was won on the token wheel or at the target shooting. When that grants voyages it waits, hidden,
// until the player has made them all.
class TokenWheelRewardController : public RewardGridPopup {
public:
    // Calls back once, when the popup is gone.
    static void createAndPopup(int activityId, const Items& items, std::function<void()> callback,
                               std::string reason);
    void Open(int activityId, const Items& items, std::function<void()> callback, std::string reason);

protected:
    int _activityId = 0;

private:
    Flow<Claim> claim() override { return claimPending(_activityId); }
    static Flow<Claim> claimPending(int activityId);
    void rewardAnimOver(const Items& paid) override;
    Flow<> makeVoyages();
};
