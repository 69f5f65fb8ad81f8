/*
 * Shows a stage number with digit pictures from an atlas, hiding the tens and moving the ones to x
 * 0 below ten.
 */
#include "game/activities/voyage/vot_item_helper.h"

#include <fmt/format.h>

REGISTER_COMPONENT(VotItemHelper);

void VotItemHelper::setStage(int stage) {
    if (stage <= 9) {
        num1->object().setActive(false);
        num2->object().setPosition({0, num2->object().position().y, 0});
    }
    if (!atlas.get()) return;
    // Stage 42 takes vot_gem_4 and vot_gem_2.
    num1->setSprite(atlas.get()->sprite(fmt::format("vot_gem_{}", stage / 10)));
    num2->setSprite(atlas.get()->sprite(fmt::format("vot_gem_{}", stage % 10)));
}
