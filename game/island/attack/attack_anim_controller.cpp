/*
 * Plays one shot as a flow: Fire turns the cannon, starts the recoil, flies the ball and then
 * shows the hit or the block. For a blocked shot a timer raises the shield while the ball is still
 * in the air, and Block later works on that same shield. created has to run first, because the
 * flight uses cannonBall without a check. The other weapon parts may be missing, and the steps
 * that need them then do less.
 */
#include "game/island/attack/attack_anim_controller.h"

#include <cmath>
#include <glm/trigonometric.hpp>

#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine/platform/input.h"
#include "engine/world/timer.h"
#include "game/content/audio_manager.h"
#include "game/content/res_manager.h"
#include "game/core/util.h"
#include "game/data/profile_manager.h"
#include "game/hud/effects/effect_manager.h"

REGISTER_COMPONENT(AttackAnimController);

namespace {

// The look of the player's weapon, else that of the first one.
Object* placeWeaponPart(std::string_view folder, const std::string& prefix, Object& parent) {
    ResManager& content = ResManager::Instance();
    Ref<Template> view = content.loadShareAnimPrefab(
        folder, prefix + std::to_string(KProfileManager::Instance().AttackWeapon()));
    if (!view) view = content.loadShareAnimPrefab(folder, prefix + "1");
    return view ? &view->instantiate(&parent) : nullptr;
}

Object* partOfView(const Ref<Object>& view, std::string_view name) {
    return view ? view->findBelow(name) : nullptr;
}

void restart(Object* effect) {
    if (!effect) return;
    effect->setActive(false);
    effect->setActive(true);
}

// Plays a pet's skill and ends the pet with it; says how long that takes.
double playPetSkill(Object* pet) {
    if (!pet) return 0;
    Skeleton* skeleton = pet->inChildren<Skeleton>();
    // Without a skeleton the length is 0, so a caller that waits for it goes straight on.
    const double length = skeleton ? skeleton->play("pet_skill") : 0;
    pet->destroyAfter(length);
    return length;
}

}  // namespace

void AttackAnimController::created() {
    hitEffect->setActive(false);
    shield->object().setActive(false);
    Screen::fit(*this, [this] {
        // With a half height of 5 the cannon gets y = 0.75 - 5 = -4.25, so its distance to the
        // lower edge stays the same on every screen shape.
        if (const Camera* camera = Camera::main()) cannon->setPosition({0, 0.75f - camera->halfHeight, 0});
    });
    model = placeWeaponPart("attack_pao", "attack_pao_", *cannon);
    cannonBall = placeWeaponPart("attack_paodan", "Attack_paodan_", object());
    // An empty object stands in when no look loads, so the flight keeps its timing and only shows
    // no ball.
    if (!cannonBall) cannonBall = Object::create("cannonBall", &object());
    cannonBall->setActive(false);
    forTesters = Options::flag("testers");
}

void AttackAnimController::update(float) {
    if (forTesters && Input::keyWentUp('t'))
        run(*this, Fire(testTarget->worldPosition(), Util::getRandomNum(0, 2) ? Shot::Hit : Shot::Shield));
}

// onAttacked runs at the impact, before the closing wait, so what it changes is seen together with
// the hit effect.
Flow<> AttackAnimController::Fire(Vec3 target, Shot shot, std::function<void()> onAttacked) {
    AudioManager& audio = AudioManager::Instance();
    co_await TurnTo(target);
    if (Animator* recoil = model ? model->inChildren<Animator>() : nullptr) recoil->setTrigger("fire");
    co_await seconds(0.39);

    restart(partOfView(model, "boom"));
    audio.playSound(AudioNames::AttackBomb);
    audio.playEffectSound(AudioNames::AttackFly);
    const double flight = GetCannonBallFlyDuration(target);
    // The shield has to stand before the ball lands, so it starts 0.3 seconds ahead of that, or
    // 0.6 for the pet's. A flight of 0.7 seconds raises the pet's shield after 0.1. The timer runs
    // beside the flight, which is awaited next.
    if (shot != Shot::Hit)
        after(*this, std::max(flight - (shot == Shot::PetShield ? 0.6 : 0.3), 0.0),
              [=, this] { ShowShield(target, shot); });
    co_await FlyCannonBall(target, flight);

    if (shot == Shot::Hit) {
        audio.playEffectSound(AudioNames::AttackHit);
        hitEffect->setWorldPosition(target);
        restart(&*hitEffect);
        if (onAttacked) onAttacked();
    } else {
        Block(shot);
    }
    // Whoever awaits the shot goes on only after this pause, which leaves the outcome time to
    // play.
    co_await seconds(shot == Shot::Hit ? 0.8 : shot == Shot::Shield ? 1 : 2);
}

double AttackAnimController::GetCannonBallFlyDuration(Vec3 target) {
    constexpr float middle = 1.1359999f;  // a fifth of the screen
    // A higher target takes longer: y = 2 gives 0.8 seconds, y = 0 gives 0.7 and y = -2 gives 0.6.
    const double duration = target.y > middle ? 0.8 : target.y > -middle ? 0.7 : 0.6;
    logInfo("GetCannonBallFlyDuration={}", duration);
    return duration;
}

Tween AttackAnimController::TurnTo(Vec3 target) {
    const Vec3 way = target - cannon->worldPosition();
    cannon->setAngles(Vec3(0));
    // The angle is measured from straight up, and positive angles turn left: a target one unit
    // right and one up gives atan2(-1, 1), which is -45 degrees.
    return turnTo(*cannon, {0, 0, glm::degrees(std::atan2(-way.x, way.y))}, 0.5);
}

Tween AttackAnimController::FlyCannonBall(Vec3 target, double seconds) {
    const Object* head = partOfView(model, "Head");
    Object& ball = *cannonBall;
    ball.setWorldPosition((head ? *head : *cannon).worldPosition());
    ball.setScale(1);
    ball.setActive(true);
    // The moves in x and y run together with different easing, which bends the path. The limit for
    // the curve is not that of the duration: a target at y = -0.8 takes the middle 0.7 seconds but
    // uses nearCurve.
    return Sequence(ball)
        .append(
            worldMoveYTo(ball, target.y, seconds).ease(target.y > -0.5f ? farCurve.get() : nearCurve.get()))
        .join(worldMoveXTo(ball, target.x, seconds).ease(Ease::OutSine))
        .join(scaleTo(ball, 0.5f, seconds).ease(Ease::InSine))
        .call([&ball] { ball.setActive(false); })
        .asTween();
}

void AttackAnimController::ShowShield(Vec3 target, Shot shot) {
    if (shot == Shot::PetShield) {
        petShield = EffectManager::Instance().getEffectObject("Effect/Prefab/PetShield", &object());
        // Block copes with a pet shield that did not load, because partOfView and restart both
        // accept none.
        if (!petShield) return;
        petShield->setWorldPosition(target);
        petShield->moveToBack();
        playPetSkill(petShield.get());
    } else {
        shield->object().setWorldPosition(target);
        shield->object().setActive(true);
        shield->toSetupPose();
        shield->play("dunchuxian");
    }
}

void AttackAnimController::Block(Shot shot) {
    AudioManager::Instance().playEffectSound(AudioNames::AttackDefense);
    restart(partOfView(shot == Shot::PetShield ? petShield : shield->object(), "baozha"));
    // Only the plain shield breaks here. The pet's goes away with its skill, as playPetSkill
    // arranged.
    if (shot == Shot::Shield)
        after(*this, 0.35, [this] {
            shield->toSetupPose();
            shield->play("dunsui");
        });
}

Flow<> AttackAnimController::ShowPetAttackAnim() {
    AudioManager::Instance().playEffectSound(AudioNames::PetSharkSkill);
    co_await seconds(
        playPetSkill(EffectManager::Instance().getEffectObject("Effect/Prefab/PetAttack", &object())));
}
