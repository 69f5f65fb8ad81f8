#pragma once

#include "engine/world/fields.h"
#include "game/slot/reels/slot_records.h"

// Turns a press of the spin button into a settled result.
class KSkerrinSpinLayer : public Component {
public:
    KSlotState getSlotState() const { return KSlotState::ready; }
    bool isAutoSpin() const { return false; }
    void StopAutoSpin();
    void resetActivitySymbolObjPool();  // the player has joined an event, which may bring its symbol

    Field<Object> coinAnimCenter{this, "coinAnimCenter"};
};
