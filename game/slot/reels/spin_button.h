#pragma once

#include "engine/world/fields.h"

// The button of a slot machine.
class SpinButton : public Component {
public:
    void setClickEnabled(bool enabled) { clickFlag = enabled; }

private:
    bool clickFlag = true;
};
