#pragma once

#include "engine/world/component.h"

// The key T opens the name popup. It stands on the testers' layer, and so sleeps while that is hidden.
class Test : public Component {
public:
    void update(float seconds) override;

private:
    double prevTime = 0;
};
