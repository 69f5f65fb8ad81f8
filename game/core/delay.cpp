#include "game/core/delay.h"

#include "engine/object.h"
#include "engine/timer.h"

REGISTER_COMPONENT(Delay);

void Delay::started() {
    object().setActive(false);
    after(*this, delayTime, [this] { DelayFunc(); });
}

void Delay::DelayFunc() { object().setActive(true); }
