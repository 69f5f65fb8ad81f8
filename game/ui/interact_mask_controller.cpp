/*
 * Registers the touch lock's component, whose behaviour stands in the header.
 */
#include "game/ui/interact_mask_controller.h"

#include "engine/world/object.h"

REGISTER_COMPONENT(InteractMaskController);
