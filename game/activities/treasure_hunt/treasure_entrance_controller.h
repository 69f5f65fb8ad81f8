#pragma once

#include "game/activities/entrances/activity_entrance_controller.h"

class TreasureHuntActivity;
struct ItemChangeEventParam;
struct TreasureEntranceHelper;

// The icon of the treasure hunt: the hammers held, and a bar in which symbols become the next one.
class TreasureEntranceController : public ActivityEntranceController {
public:
    void setActivity(int id) override;

private:
    TreasureHuntActivity* hunt() const;
    void refreshTime() override;

    void refreshCount();
    void showCount(int count);  // more than before make the badge pulse
    void onRefreshToken(const ItemChangeEventParam& change);
    Flow<> showActivityAnim() override;
    Flow<> refreshProgress(int changeCount);
    Tween fillBar(int symbols, int rate, float glow);

    Ref<TreasureEntranceHelper> holder;
    int _curProgress = 0, _lastCount = 0;  // symbols and hammers, as they show
};
