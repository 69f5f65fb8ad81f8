/*
 * Gives the four flow steps of a frame empty bodies.
 */
#include "engine/flow.h"

#include "engine/frame.h"

void Frame::flows() {}
void Frame::endOfFrame() {}
void Frame::endOrphanedFlows() {}
void Frame::stopFlows() {}
