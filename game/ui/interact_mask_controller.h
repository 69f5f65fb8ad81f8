#pragma once

#include "game/ui/hold.h"

// The touch lock: a full-screen object that takes every touch. Prefer the hold that `UIManager::LockTouches`
// gives.
class InteractMaskController : public HeldView {
public:
    void Mask(bool mask) { mask ? AddHold() : RemoveHold(); }
    bool isForbidTouch() const { return IsHeld(); }
};
