#pragma once

#include "game/activities/entrances/activity_entrance_controller.h"

// The icon of save the dog. What attacks and raids bring flies to it, and its dot says that the bar is full.
class SaveTheDogEntranceController : public ActivityEntranceController {
public:
    void setActivity(int id) override;

private:
    void refreshTime() override;
    void onClick() override;
    Flow<> showActivityAnim() override;
    void onCheckRedDot();
};
