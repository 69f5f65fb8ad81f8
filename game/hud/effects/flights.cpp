/*
 * Builds the curves and tweens for icons, stars and prizes in flight. The tweens are handed back
 * for the caller to await or extend, and apart from `intoBag` nothing here destroys what has
 * flown.
 */
#include "game/hud/effects/flights.h"

#include "engine/widgets/widgets.h"
#include "game/content/audio_manager.h"
#include "game/core/util.h"
#include "game/hud/effects/burst.h"

std::vector<Vec3> Flights::bendSideways(Vec3 from, Vec3 to) {
    const Vec3 middle = (from + to) / 2.0f;
    // The destination comes first, then the two points that bend the curve. From (0, 0) to (4, 2)
    // they are (2, 0) and (4, 1), so it sets off level.
    return {to, {middle.x, from.y, middle.z}, {to.x, middle.y, middle.z}};
}

std::vector<Vec3> Flights::bendUpright(Vec3 from, Vec3 to) {
    const Vec3 middle = (from + to) / 2.0f;
    return {to, {from.x, middle.y, middle.z}, {middle.x, to.y, middle.z}};
}

Tween Flights::popUpAndLeave(Object& icon, Object& backdrop, const PopUp& popUp) {
    constexpr Vec3 small{0.3f, 0.3f, 1};
    icon.setScale(small);
    backdrop.setActive(true);
    backdrop.setScale(1);
    AudioManager::Instance().playEffectSound(AudioNames::SymbolFly);

    const double pace = popUp.pace;
    // At pace 1 and a stay of 0.15 this takes 1.1 seconds: 0.2 to grow, 0.15 to stay, 0.75 on the
    // path. What is joined runs beside the step before it.
    return Sequence(icon)
        .append(scaleTo(icon, 1, 0.2 * pace))
        .join(scaleTo(backdrop, {25, 25, 1}, 0.15 * pace))
        .call(popUp.onPoppedUp)
        .wait(popUp.stay * pace)
        .append(scaleTo(icon, small, 0.6 * pace).ease(Ease::InOutSine))
        .join(pathTo(icon, popUp.path, 0.75 * pace, popUp.space).ease(Ease::InQuart))
        .join(scaleTo(backdrop, {0, 0, 1}, 0.375 * pace).ease(Ease::InQuart));
}

Tween Flights::starTo(Graphic& star, int turn, Vec3 counter, double seconds) {
    star.object().setAngles(Vec3(0));
    // Turn 3 with 0.55 seconds of flight leaves at 0.45, lands at 1.0 and has faded at 1.1.
    return Sequence(star)
        .wait(turn * 0.15)
        .append(worldMoveTo(star.object(), counter, seconds))
        .join(turnTo(star.object(), {0, 0, -360}, seconds))
        .append(fadeTo(star, 0, 0.1));
}

Flow<> Flights::intoBag(Ref<Object> prize, Ref<Object> bag, double seconds) {
    const auto path = Util::getAverageBezierPath(prize->worldPosition(), bag->worldPosition(), false);
    scaleTo(*prize, 0.05f, seconds).ease(Ease::Linear);
    co_await pathTo(*prize, path, seconds).ease(Ease::Linear);
    // Either may have gone during the flight.
    if (!prize || !bag) co_return;
    prize->destroy();
    AudioManager::Instance().playEffectSound(AudioNames::TokenRewardFlyEnd);
    playBurst("daily_bonus_item_boom", *bag, bag->worldPosition());
}
