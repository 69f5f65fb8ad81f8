#pragma once

#include "game/activities/activity_base.h"

// While it is open the slot offers higher bets.
class BetBlastActivity : public ActivityBase {
public:
    static bool isBetBlastOpen();

    void setActivityData(Shared<ActivityData> data) override;
    void onEntranceClicked() override;
    bool showRedDot() const override { return true; }
};
