/*
 * Shows the icon and count of one stack, lets it drift, and passes a tap to the merge screen among
 * its parents, if there is one.
 */
#include "game/pets/merge/views/bubble_item_controller.h"

#include "game/core/util.h"
#include "game/pets/merge/merge_main_controller.h"
#include "game/pets/merge/merge_manager.h"

REGISTER_COMPONENT(BubbleItemController);

void BubbleItemController::setBubbleInfo(const EquipInfo& info) {
    guid_ = info.guid;
    weaponIcon->setSprite(MergeManager::getWeaponIconName(info.itemId));
    countLabel->setText(std::to_string(info.itemCount));
}

void BubbleItemController::driftAnim() {
    const Vec3 home(0, Util::getRandomNum(-5, 5), 0);
    // The random pause also picks the direction: 3.0 swings up first, 1.5 down, so neighbouring
    // bubbles don't move in step.
    const double pause = Util::getRandomNum(0, 50) / 10.0;
    const Vec3 swing(0, pause > 2 ? 10 : -10, 0);
    rootNode->setPosition(home);
    Sequence(*rootNode)
        .wait(pause + 1)
        .append(lineTo(*rootNode, {swing, -swing, home}, 4, Space::Local).ease(Ease::InOutSine))
        .asTween()
        .loop();
}

void BubbleItemController::onClick() {
    if (auto* screen = object().inParents<MergeMainController>()) screen->onClickBubble(*this);
}
