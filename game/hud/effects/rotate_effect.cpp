/*
 * Lowers the z angle a little in each update: with rotateTime 20, half a second takes off 9
 * degrees. A rotateTime of 0 stands still, which also avoids the division, and fmod keeps the
 * angle from growing without bound.
 */
#include "game/hud/effects/rotate_effect.h"

#include <cmath>

REGISTER_COMPONENT(RotateEffect);

void RotateEffect::update(float seconds) {
    if (rotateTime == 0) return;
    Vec3 angles = object().angles();
    angles.z = std::fmod(angles.z - seconds * 360 / rotateTime, 360.0f);
    object().setAngles(angles);
}
