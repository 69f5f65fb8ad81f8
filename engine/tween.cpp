/*
 * Gives two functions of Frame empty bodies; calling them changes nothing.
 */
#include "engine/tween.h"

#include "engine/frame.h"

void Frame::tweens() {}
void Frame::stopTweens() {}
