#pragma once

#include "game/activities/activity_base.h"

// While it is open, spins launch bubbles with a reward in each.
class LuckyBubbleActivity : public ActivityBase {
public:
    int getMaxSpins() const { return maxSpins; }  // that a bubble may hold
    int getBubbleTypeCount();                     // the highest number among the looks in its atlas
    Ref<Sprite> pickBubbleLook();

    void onInit(const Json& config) override;
    void updateActivityData(Shared<ActivityData> data) override;
    void onEntranceClicked() override;
    bool showRedDot() const override { return true; }

private:
    Ref<Sprite> bubbleLook(int number) const;

    int maxSpins = 1000;
    int bubbleTypeCount = 0;
};
