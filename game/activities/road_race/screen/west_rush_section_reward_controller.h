#pragma once

#include "game/activities/road_race/west_rush_activity.h"
#include "game/rewards/boxes/gift_box_opening.h"
#include "game/ui/ui_popup_base.h"

class WestRushUIController;
struct S2CClaimTrailActivityReward;

// Opens the box of a milestone: it flies in from the bar, one tap claims it and another collects. The back key
// doesn't close it.
class WestRushSectionRewardController : public UIPopupBase {
public:
    static Ref<WestRushSectionRewardController> createAndPopup(const WestRushActivity& race,
                                                               WestRushUIController& screen);
    void Open(const WestRushActivity& race, WestRushUIController& screen);

private:
    Flow<> play(Vec3 from, int activityId, std::string name);
    Flow<Shared<S2CClaimTrailActivityReward>> claim(int activityId,
                                                    std::string name);  // none when it is refused

    Field<GiftBoxOpening> giftBox{this, "giftBox"};
    Ref<WestRushUIController> uiController;
    int boxIndex = 0;
};
