#pragma once

#include "game/activities/entrances/activity_entrance_controller.h"

class BattlePassActivity;
struct BattlePassEntranceHelper;

// The pass's icon in the left column. It renews the quests when their day is over, and slides out a bar for new badges.
class BattlePassEntranceController : public ActivityEntranceController {
public:
    void setActivity(int id) override;

private:
    BattlePassActivity* pass() const;
    void refreshTime() override;
    void onClick() override;
    void refreshBattlePassRedDot() { refreshRedDot(true); }
    void checkActivityTaskUpdate();

    Flow<> showPendingValue();
    Flow<> showActivityAnim() override;
    Flow<> slideBar(int lastTotal, Later<bool> filled);

    Ref<BattlePassEntranceHelper> holder;
    bool renewing = false;  // also for good, after a refusal
    bool showing = false;
    Routine slide;
};
