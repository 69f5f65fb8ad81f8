/*
 * Draws a switch from one share between 0 for off and 1 for on.
 */
#include "game/menu/settings/sliding_switch.h"

REGISTER_COMPONENT(SlidingSwitch);

void SlidingSwitch::show(bool on) {
    on_ = on;
    const auto place = [this](float share) {
        // With travel 30, share 0 gives x -30, 0.5 gives 0 and 1 gives 30.
        knob->setPosition({(share * 2 - 1) * travel, knob->position().y, 0});
        onTrack->setAlpha(share);
    };
    sliding_.kill();
    // A slide starts from the present alpha, so a quick second click turns back midway.
    if (std::exchange(shownBefore_, true))
        sliding_ = valueTo(*this, onTrack->alpha.get(), on ? 1.0f : 0.0f, 0.15, place);
    else place(on ? 1 : 0);
}
