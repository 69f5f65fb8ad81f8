#pragma once

#include <functional>
#include <string>

#include "game/activities/activity_claim.h"

class KSlotActivityController;
struct ActivityRewardHelper;

// Hands out the reward of a full section: it flies from the slot's bar to the middle of the screen, and a tap claims
// it. The back key doesn't close it.
class ActivitySectionRewardController : public ClaimPopup {
public:
    using Callback = std::function<void(bool isError)>;  // once, when the popup is gone or couldn't open

    static Ref<ActivitySectionRewardController> createAndPopup(const std::string& path,
                                                               const ActivityBase& activity,
                                                               Callback callback);
    void Open(const ActivityBase& event, Callback callback);

private:
    void refreshUI(const ActivityBase& event);
    Flow<> flyIn(Ref<KSlotActivityController> bar);
    void onClickCollect();
    Ask claim() override {
        return [event = activity, section = section] { return claimSection(event, section); };
    }
    static Flow<Claim> claimSection(ActivityRef<> event, ActivityClaim::ShownSection section);
    Flow<> present(Items) override { co_await shrinkAway(); }
    Finish fly(const Claim& paid) override;
    void rewardAnimOver(const Items& paid) override { closeAfterVoyage(paid); }
    void onRefused() override;
    Tween shrinkAway();

    Ref<ActivityRewardHelper> view;
    ActivityRef<> activity;
    ActivityClaim::ShownSection section;
    bool clickFlag = false;
    bool isRewardBoomOpen = false;
};
