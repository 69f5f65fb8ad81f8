#pragma once

#include "engine/motion/flow.h"
#include "engine/world/component.h"

// The daily wheel's win: a sea of coins that rises from the screen's foot, and then streams into the counter.
class WheelCoins : public Component {
public:
    Flow<> rise();
    Flow<> streamAway();

    void destroyed() override;

private:
    Ref<Object> place(std::string_view effect);

    Ref<Object> coinFloatObj;
    int floatCoinAudio = 0;
};
