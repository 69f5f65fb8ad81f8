#pragma once

#include "engine/world/fields.h"

// Lets its object appear a moment after it is shown.
class Delay : public Component {
public:
    Setting<float> delayTime{this, "delayTime", 1.0f};

    void started() override;
    void DelayFunc();
};
