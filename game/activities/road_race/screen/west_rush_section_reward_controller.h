/*
 * Declares the popup that ties one milestone's index to its claim and keeps the race screen at
 * hand for the flight of the rewards.
 */
#pragma once

#include "game/activities/road_race/west_rush_activity.h"
#include "game/rewards/popups/gift_box_claim_popup.h"

class WestRushUIController;

// Opens the box of a milestone, which flies in from the bar.
class WestRushSectionRewardController : public GiftBoxClaimPopup {
public:
    static Ref<WestRushSectionRewardController> createAndPopup(const WestRushActivity& race,
                                                               WestRushUIController& screen);
    void Open(const WestRushActivity& race, WestRushUIController& screen);

private:
    Ask claim() override {
        // The capture copies the three values instead of holding this, so the static coroutine
        // needs nothing of the popup while it waits.
        return [id = _activityId, box = boxIndex, name = _reason] { return claimBox(id, box, name); };
    }
    static Flow<Claim> claimBox(int activityId, int seq, std::string name);
    Finish fly(const Claim& paid) override;

    int _activityId = 0;
    Ref<WestRushUIController> uiController;
    int boxIndex = 0;
};
