#pragma once

#include "engine/widgets/widgets.h"
#include "game/flow/rewards/waiting_reward_popup.h"

// A gift of the game itself: for a code, a like, an update.
class SystemRewardController : public WaitingRewardPopup {
public:
    static void createAndPopup(Shared<Reward> reward, Callback callback = {});

private:
    Manner manner() const override;
    void refreshUI() override;
    void onClaimed() override;

    Field<Text> contentLabel{this, "contentLabel"};
};
