#include "game/ui/interact_mask_controller.h"

#include "engine/object.h"

REGISTER_COMPONENT(InteractMaskController);
