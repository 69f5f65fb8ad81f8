#pragma once

#include "engine/widgets/widgets.h"
#include "game/flow/rewards/waiting_reward_popup.h"

// Greets a player who has been away for days.
class WelcomeBackController : public WaitingRewardPopup {
private:
    Manner manner() const override;
};

// A newcomer's present, at the end of the tutorial.
class BeginnerRewardController : public WaitingRewardPopup {
private:
    Manner manner() const override;
};

// Makes up for a mishap, in the server's own words. One with a "url" leads there instead, and is never claimed.
class CompensateController : public WaitingRewardPopup {
private:
    Manner manner() const override;
    bool canShow() const override;
    void refreshUI() override;
    void onClickCollect() override;
    Str url() const { return as<Str>(member(reward->data, "url")); }

    Field<Object> rootNode{this, "rootNode"};
    Field<Text> titleLabel{this, "title"};
    Field<Text> contentLabel{this, "contentLabel"};
};
