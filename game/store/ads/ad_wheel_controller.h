#pragma once

#include <functional>

#include "engine/widgets/widgets.h"
#include "game/data/records/item.h"
#include "game/rewards/popups/claim_popup.h"
#include "game/ui/ui_popup_base.h"
#include "game/ui/wheel/wheel_motion.h"

// A wheel of free spins, turned once for a video. The server picks the prize; the wheel only stops on it.
class AdWheelController : public UIPopupBase {
public:
    static Ref<AdWheelController> createAndPopup(std::function<void()> closeCallback = {});
    void Open();

private:
    void onClickAd();
    void setBusy(bool busy);
    static Flow<> runWheel(Ref<AdWheelController> wheel);

    Field<WheelMotion> commonTurntable{this, "commonTurntable"};
    Fields<Text> commonValueList{this, "commonValueList"};
    Field<Object> adButton{this, "adButton"};
    Field<Text> maxLabel{this, "maxLabel"};
    Action clickAd{this, "onClickAd", [this] { onClickAd(); }};
};

// Shows the wheel's prize, and closes the wheel when it has landed.
class AdClaimController : public ClaimPopup {
public:
    static void createAndPopup(const Ref<AdWheelController>& wheel, const Items& items);
    void Open(const Ref<AdWheelController>& wheel, const Items& items);

private:
    Flow<> present(Items) override;
    void rewardAnimOver(const Items&) override;

    Field<Object> rewardNode{this, "contentNode"};
    Action claimReward{this, "onClaimReward", [this] { collect(); }};
    Ref<AdWheelController> _controller;
};
