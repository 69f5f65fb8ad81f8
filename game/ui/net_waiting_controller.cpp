/*
 * Turns the spinner in proportion to the time passed, so its speed doesn't depend on the frame
 * rate.
 */
#include "game/ui/net_waiting_controller.h"

REGISTER_COMPONENT(NetWaitingController);

constexpr float anglePerSec = 180;

void NetWaitingController::update(float seconds) {
    circle->setAngles(circle->angles() + Vec3(0, 0, anglePerSec * seconds));
}
