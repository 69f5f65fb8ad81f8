#pragma once

#include <functional>

#include "game/rewards/popups/claim_popup.h"

// The base of the popups that present a list of won items and wait for the player to collect them. Their templates
// use common/RewardGridStage.
class RewardGridPopup : public ClaimPopup {
public:
    void onClickCollect();  // not in the first second

protected:
    // The callback runs when the popup is gone.
    void Open(const Items& items, std::function<void()> callback, std::string reason = {});

    double pace = 1;  // below 1 the items pop in faster

private:
    Field<Object> rewardNode{this, "rewardNode"};
    Field<Object> tipsLabel{this, "tipsLabel"};
    Action clickCollect{this, "onClickCollect", [this] { onClickCollect(); }};

    bool clickFlag = false;
};

// What a box has held. It credits nothing: the items fly when it has closed.
class SubRewardController : public RewardGridPopup {
public:
    static void createAndPopup(const Items& items, std::function<void()> callback);
    using RewardGridPopup::Open;

private:
    Flow<> present(Items) override { co_return; }
};
