#pragma once

#include "game/activities/activity_base.h"

// While it is open, chests and boxes hold half as many cards again.
class CardsBoomActivity : public ActivityBase {
public:
    static bool isCardBoomAvaliable();

    void onEntranceClicked() override;
    bool showRedDot() const override { return true; }
};
