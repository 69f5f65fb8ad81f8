#pragma once

#include <functional>

#include "engine/motion/flow.h"
#include "engine/widgets/animator.h"

// The player's cannon at the lower edge of the screen, its ball, and what happens where that lands. Places are
// those of the world.
class AttackAnimController : public Component {
public:
    enum class Shot { Hit, Shield, PetShield };

    Flow<> Fire(Vec3 target, Shot shot, std::function<void()> onAttacked = {});  // which is called at a hit
    Flow<> ShowPetAttackAnim();
    static double GetCannonBallFlyDuration(Vec3 target);

    void created() override;
    void update(float) override;

private:
    Tween TurnTo(Vec3 target);
    Tween FlyCannonBall(Vec3 target, double seconds);
    void ShowShield(Vec3 target, Shot shot);
    void Block(Shot shot);

    Field<Object> cannon{this, "cannon"};
    Field<Skeleton> shield{this, "shield"};
    Field<Object> hitEffect{this, "hitEffect"};
    Field<Object> testTarget{this, "testTarget"};
    Setting<Curve> farCurve{this, "farCurve"};  // how the ball rises and falls on its way
    Setting<Curve> nearCurve{this, "nearCurve"};

    Ref<Object> model, cannonBall, petShield;
    bool forTesters = false;
};
