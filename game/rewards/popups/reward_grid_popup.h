#pragma once

#include <functional>

#include "game/data/records/item.h"
#include "game/ui/ui_popup_base.h"

// The base of the popups that present a list of won items and wait for the player to collect them. The back key
// doesn't close them. Their templates use common/RewardGridStage.
class RewardGridPopup : public UIPopupBase {
public:
    void onClickCollect();  // counts once, and not in the first second

    void DestroySelf() override;

protected:
    void Open(const Items& items, std::function<void()> callback);  // which runs when the popup is gone
    virtual void collect() = 0;
    void allowCollect() { clickFlag = true; }  // again, after one that has failed

    double pace = 1;  // below 1 the items pop in faster

private:
    Field<Object> rewardNode{this, "rewardNode"};
    Field<Object> tipsLabel{this, "tipsLabel"};
    Action clickCollect{this, "onClickCollect", [this] { onClickCollect(); }};

    std::function<void()> closeCallback;
    bool clickFlag = false;
};

// What a box has held. It credits nothing: the items fly when it has closed.
class SubRewardController : public RewardGridPopup {
public:
    static void createAndPopup(const Items& items, std::function<void()> callback);
    using RewardGridPopup::Open;

private:
    void collect() override { Close(); }
};
