/*
 * Registers the button as a component; its class is whole in the header.
 */
#include "game/ui/ui_button.h"

REGISTER_COMPONENT(UIButton);
