#pragma once

#include <functional>

#include "game/flow/rewards/waiting_reward_popup.h"

// Offers a guest to save their game to Facebook, and shows what that pays.
class BindFBController : public UIPopupBase {
public:
    static void createAndPopup(std::function<void()> closeCallback = {});
    void Open(std::function<void()> closeCallback);

private:
    static void bindFacebook();

    Field<Text> coinLabel{this, "coinLabel"};
    Field<Text> spinLabel{this, "spinLabel"};
    Action bind{this, "bindFacebook", bindFacebook};
};

// Pays for it, after the restart that binding ends in.
class BindRewardController : public WaitingRewardPopup {
public:
    static void createAndPopup(Shared<Reward> bindReward, Callback closeCallback, bool fromGuide);
    void Open(Shared<Reward> bindReward, Callback closeCallback, bool fromGuide);

private:
    Manner manner() const override { return {.reason = "bind_fb", .labelHeight = -65}; }
    void onClaimed() override;

    bool _fromGuide = false;
};
