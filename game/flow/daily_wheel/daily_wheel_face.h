#pragma once

#include "engine/widgets/widgets.h"
#include "game/ui/wheel/wheel_motion.h"

// One of the two daily wheels, the common or the golden: its eight figures, and its turn.
class DailyWheelFace : public Component {
public:
    void showCoins(int times);
    Flow<> spinTo(int rewardIndex);  // doesn't turn for a reward that it has no field for

private:
    Field<WheelMotion> turntable{this, "turntable"};
    Fields<Text> coinList{this, "coinList"};  // clockwise from the pointer
};
