#pragma once

#include "game/activities/entrances/activity_entrance_controller.h"

struct ItemChangeEventParam;

// The race's icon. Its badge counts the player's tokens, once they have flown in.
class WestRushEntranceController : public ActivityEntranceController {
public:
    void setActivity(int id) override;

private:
    Flow<> showActivityAnim() override;
    void onItemChanged(const ItemChangeEventParam& change);
    void refreshRedNum();
};
