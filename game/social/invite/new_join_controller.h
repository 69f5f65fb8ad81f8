#pragma once

#include "game/flow/rewards/waiting_reward_popup.h"

// Greets a friend who has followed the player's invitation, and pays for them.
class NewJoinController : public WaitingRewardPopup {
public:
    static bool shows(const Reward& reward);

private:
    Manner manner() const override { return {.reason = "invite_friend"}; }
    void refreshUI() override;

    Field<Text> contentLabel{this, "contentLabel"}, spinLabel{this, "spinLabel"};
    Field<Image> avatarImage{this, "avatarImage"};
    Field<Object> fbHead{this, "fbHead"}, defaultHead{this, "defaultHead"};
};
