/*
 * Switches its object by the count, and writes only positive numbers.
 */
#include "game/hud/widgets/red_point_controller.h"

REGISTER_COMPONENT(RedPointController);

void RedPointController::SetNum(int num) {
    object().setActive(num > 0);
    if (num > 0) numText->setText(std::to_string(num));
}
