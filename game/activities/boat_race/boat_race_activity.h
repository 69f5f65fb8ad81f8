#pragma once

#include "game/activities/activity_base.h"

// A race of boats that the slot's symbols drive on.
class BoatRaceActivity : public ActivityBase {
public:
    static BoatRaceActivity* getBoatRaceActivity();  // none while there is no race

    bool checkRaceValueChanged(int symbolCount, int bet);  // true when the spin has scored
    static void checkRaceAttackRaidResult(bool isAttack, bool succeeded,
                                          int bet);  // a hit, or a perfect raid
};
