#pragma once

#include "engine/widgets/widgets.h"
#include "game/activities/entrances/activity_entrance_controller.h"

class BoatRaceActivity;

// The race's icon, with the player's place of the moment. Points fly into it, and it opens a race that is decided.
class BoatRaceEntranceController : public ActivityEntranceController {
public:
    void setActivity(int id) override;

private:
    BoatRaceActivity* race() const;
    int placeToShow() const;  // from 1; 0 for none
    void refreshRank();
    Flow<> showActivityAnim() override;

    Field<Object> rankNode{this, "rankNode"};
    Field<Text> rankLabel{this, "rankLabel"};
    int nowRank = 0;
};
