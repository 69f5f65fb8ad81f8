#pragma once

#include "engine/widgets/widgets.h"
#include "game/flow/rewards/claim_popup_base.h"

// A gift of the game itself: for a code, a like, an update.
class SystemRewardController : public ClaimPopupBase {
public:
    static void createAndPopup(Shared<Reward> reward, Callback callback = {});

private:
    Manner manner() const override;
    void refreshUI() override;
    void onClaimed(const S2CClaimRewards&) override;

    Field<Text> contentLabel{this, "contentLabel"};
};
