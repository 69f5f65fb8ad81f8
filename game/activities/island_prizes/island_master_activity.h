#pragma once

#include "game/activities/activity_base.h"

class UIBase;
struct Reward;

// While it is open, every finished island brings a prize.
class IslandMasterActivity : public ActivityBase {
public:
    static IslandMasterActivity* getIslandMasterActivity();  // open or not

    Items getRewardItem() const;
    // The prize flies into the profile whatever becomes of the popup; none when that can't be opened.
    Ref<UIBase> openCompletePopup(const Reward& reward) const;

    void onInit(const Json& config) override;
    void onEntranceClicked() override;
    bool showRedDot() const override { return true; }

private:
    Shared<Reward> islandMasterReward;
};
