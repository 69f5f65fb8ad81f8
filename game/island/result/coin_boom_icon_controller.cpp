/*
 * Lets the icon of a coin boom fade in, rest for a moment and fly to a given point while it
 * shrinks away; the caller awaits the returned tween.
 */
#include "game/island/result/coin_boom_icon_controller.h"

#include "game/hud/widgets/atlas_sprite.h"

REGISTER_COMPONENT(CoinBoomIconController);

void CoinBoomIconController::setActivityIcon(const Ref<Sprite>& sprite) {
    setNativeSprite(*activityIcon, sprite);
}

Tween CoinBoomIconController::showCoinBoomAnim(Vec3 endPos) {
    // Runs outside the sequence, so the light turns on evenly through all of its steps.
    turnTo(backLight->object(), {0, 0, 360}, 120).ease(Ease::Linear).loop();
    object().setPosition({0, -40, 0});
    backLight->setAlpha(0);
    activityIcon->setAlpha(0);
    tailNode->setActive(false);
    // The steps add up to 0.1 + 1 + 0.4 = 1.5 seconds.
    return Sequence(object())
        .append(moveYTo(object(), 0, 0.1))
        .join(fadeTo(*backLight, 1, 0.1))
        .join(fadeTo(*activityIcon, 1, 0.1))
        .wait(1)
        .call([this] { tailNode->setActive(true); })
        .append(worldMoveTo(object(), endPos, 0.4))
        .join(scaleTo(object(), 0, 0.4))
        .asTween()
        .ease(Ease::InQuart);
}
