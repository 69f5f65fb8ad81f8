#pragma once

#include "engine/widgets/widgets.h"

// Two rings that burst from a reward when its section is full.
class CollectRewardEffect : public Component {
public:
    void startPulse();
    void created() override;

private:
    Field<Image> solidAperture{this, "solidAperture"};
    Field<Image> hollowAperture{this, "hollowAperture"};
    Setting<float> pulseScale{this, "pulseScale", 2.5f};  // of both; the hollow one goes on from there
};
