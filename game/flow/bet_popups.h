#pragma once

#include <functional>

#include "game/ui/ui_base.h"

// Says for a moment by how much the new bet multiplies all wins.
class BetChangeController : public UIPanelBase {
public:
    static void createAndPopup(int bet, std::function<void()> closeCallback);
};

// Says beside the super bet's marker how high the player can bet now.
class SuperBetShowController : public UIPanelBase {
public:
    static void createAndPopup(Vec3 markerPosition);
};
