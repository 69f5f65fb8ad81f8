#pragma once

#include <functional>
#include <string>

#include "game/activities/activity_manager.h"
#include "game/ui/ui_popup_base.h"

class KSlotActivityController;
struct ActivityRewardHelper;
struct S2CClaimActivityReward;

// Hands out the reward of a full section: it flies from the slot's bar to the middle of the screen, and a tap claims
// it. The back key doesn't close it.
class ActivitySectionRewardController : public UIPopupBase {
public:
    using Callback = std::function<void(bool isError)>;  // once, when the popup is gone or couldn't open

    static Ref<ActivitySectionRewardController> createAndPopup(const std::string& path,
                                                               const ActivityBase& activity,
                                                               Callback callback);
    void Open(const ActivityBase& event, Callback callback);
    void DestroySelf() override;

private:
    void refreshUI(const ActivityBase& event);
    Flow<> flyIn(Ref<KSlotActivityController> bar);
    void onClickCollect();
    static Flow<> claim(Ref<ActivitySectionRewardController> popup, ActivityRef<> event);
    static Flow<> payOut(Ref<ActivitySectionRewardController> popup, Shared<S2CClaimActivityReward> reply,
                         std::string reason);
    Tween shrinkAway();

    Ref<ActivityRewardHelper> view;
    ActivityRef<> activity;
    Callback closeCallback;
    bool clickFlag = false;
    bool isError = false;
    bool isRewardBoomOpen = false;
};
