#pragma once

#include <span>

#include "engine/motion/flow.h"
#include "engine/widgets/animator.h"
#include "engine/world/fields.h"

// Turns its object like a wheel of fortune: up to speed, steadily on, and slowing down to a creep that ends on
// the result. Its figures are settings of the template; angles are degrees in the wheel's own direction. A
// "pointer" beside it flicks at each sector.
//
//   <Image name="wheel" class="WheelMotion" gridCount="8" originOffset="-22.5" rotationTime="2"/>
//   co_await wheel->SpinToReward(rewardOfEachSector, reply->gridIndex);
class WheelMotion : public Component {
public:
    enum class ROTARYSTATE {
        READY,
        WAIT_TO_ROTATE,
        ACCELERATE_ROTATE,
        STEADY_ROTATE,
        DECELERATE_ROTATE,
        SHOW_RESULT,
        REGRESS
    };

    // From where it stands, until it has rested on the result; nothing takes a touch meanwhile.
    Flow<> SpinToReward(std::span<const int> sectors, int reward);  // not at all for one that no sector has
    Flow<> Spin(float target);
    float AngleOfGrid(int grid) const;  // at which the middle of that sector stands under the pointer

    // At rest the pointer stands between two sectors.
    void Rest() { SetAngle(originOffset); }
    void TurnToRest();  // slowly on from the result, if it stands on one

    float Angle() const { return angle; }
    void SetAngle(float degrees);

private:
    void Tick();

    OptionalField<Skeleton> pointer{this, "pointer"};
    Setting<int> gridCount{this, "gridCount", 8};
    Setting<float> originOffset{this, "originOffset", -22.5f};  // of the first sector's edge
    Setting<bool> clockwise{this, "clockwise", true};
    Setting<bool> ticks{this, "ticks", true};                 // audibly
    Setting<float> rotationTime{this, "rotationTime", 2.0f};  // seconds until it slows down
    Setting<int> extraTurns{this, "extraTurns", 2};           // while it does
    Setting<float> resultWaitingTime{this, "resultWaitingTime", 0.4f};
    Setting<float> ROTATE_ACCELERATION{this, "acceleration", 820.0f};
    Setting<float> ROTATE_STEADY_SPEED{this, "steadySpeed", 450.0f};
    Setting<float> ROTATE_MIN_SPEED{this, "minSpeed", 10.0f};  // of the creep
    Setting<float> ROTATE_SLOW_DIS{this, "slowDistance",
                                   5.0f};  // it would stand still so far before the result

    ROTARYSTATE state = ROTARYSTATE::READY;
    float angle = 0;
    int lastIndex = 0;
    bool _needResetWheel = false;
    Tween regress;
};
