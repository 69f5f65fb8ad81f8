#pragma once

#include "engine/world/fields.h"
#include "engine/world/object.h"
#include "game/ui/hold.h"

// The spinner that covers the screen while something is under way. Prefer the hold that
// `UIManager::ShowWaiting` gives; with these two, every `Show` needs its `Hide`.
class NetWaitingController : public HeldView {
public:
    void Show() { AddHold(); }
    void Hide() { RemoveHold(); }
    bool isNetWaitingShow() const { return IsHeld(); }

    void update(float seconds) override;

private:
    Field<Object> circle{this, "circle"};
};
