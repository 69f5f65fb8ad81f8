/*
 * Hides its object at the start and shows it again once delayTime has passed.
 */
#include "game/core/delay.h"

#include "engine/world/object.h"
#include "engine/world/timer.h"

REGISTER_COMPONENT(Delay);

void Delay::started() {
    object().setActive(false);
    after(*this, delayTime, [this] { DelayFunc(); });
}

void Delay::DelayFunc() { object().setActive(true); }
