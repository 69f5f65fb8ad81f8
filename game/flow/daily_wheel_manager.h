#pragma once

#include "game/core/singleton.h"

// The wheel that the player may turn once a day.
class DailyWheelManager : public Singleton<DailyWheelManager> {
public:
    bool isOpen = false;           // the server has set it up, and the player has come far enough
    bool canShowEntrance() const;  // it is open, and the player hasn't been there yet
    void switchDailyWheel();       // to its scene, when it is open
};
