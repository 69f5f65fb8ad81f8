#pragma once

#include "engine/world/fields.h"

// Turns its object clockwise, without end.
class RotateEffect : public Component {
public:
    Setting<float> rotateTime{this, "rotateTime", 20.0f};  // seconds for one turn

    void update(float seconds) override;
};
