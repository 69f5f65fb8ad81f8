#pragma once

#include "engine/world/fields.h"
#include "engine/world/timer.h"

// The way to the merge board, with a dot while something new waits there.
class EquipEntranceController : public Component {
public:
    void init();  // harmless a second time
    void refreshUI();
    void setPosition(float x, float y, float z) { object().setPosition({x, y, z}); }
    void onClick();

private:
    void refreshTime();
    void onGetNewEquip() { redDot->setActive(true); }

    Field<Object> redDot{this, "redDot"};
    Setting<float> interval{this, "interval", 5.0f};  // seconds between two looks at the board
    Action tap{this, "onClick", [this] { onClick(); }};
    Timer timer;
    bool isInited = false;
};
