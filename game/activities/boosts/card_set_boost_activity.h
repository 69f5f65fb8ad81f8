#pragma once

#include "game/activities/activity_base.h"

// While it is open, a finished set of cards pays more.
class CardSetBoostActivity : public ActivityBase {
public:
    static int getCardSetBoostPercent();  // 0 while none is open

    int getExtraPercent() const { return extraPercent; }

    void onInit(const Json& config) override;
    void onEntranceClicked() override;
    bool showRedDot() const override { return true; }

private:
    int extraPercent = 0;
};
