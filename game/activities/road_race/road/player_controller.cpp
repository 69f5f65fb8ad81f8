/*
 * Moves the runner of the road race along a planned stretch and keeps the camera with him. A move
 * may begin with a charge, goes through its hops, may close with a jump, and ends in the idle
 * pose, with each touched step reported to the scene. Runs let lateUpdate drag the camera along,
 * while the other gaits give it a tween of its own. The tweens and timers are kept in members, so
 * that stopMoveAnim can break off a move at any point. init must come first, since the rest relies
 * on the scene, the camera and the distance measured there.
 */
#include "game/activities/road_race/road/player_controller.h"

#include <cmath>
#include <glm/trigonometric.hpp>

#include "game/activities/road_race/road/west_rush_scene_manager.h"
#include "game/activities/road_race/screen/west_rush_ui_controller.h"
#include "game/content/audio_manager.h"

REGISTER_COMPONENT(PlayerController);

static constexpr float facingThePlayer = 180;

void PlayerController::init(WestRushSceneManager& roadScene, Object& cameraNode) {
    scene = roadScene;
    camera = cameraNode;
    // Measured from step 0, whose z is 2: with the camera at z -8 the distance is 10, and
    // cameraGap is zero whenever the runner is 10 ahead.
    originCameraDiffPosZ = RoadLayout::placeOf(0).z - camera->position().z;
    object().setAngles({0, facingThePlayer, 0});
    idle();
}

void PlayerController::setPlayerPos(Vec3 position) {
    object().setPosition(position);
    if (std::abs(cameraGap()) > cameraDiffMax)
        camera->setPosition(camera->position() + Vec3(0, 0, cameraGap()));
}

void PlayerController::idle() {
    playAnim("Idle");
    turn(facingThePlayer, 0.4);
}

void PlayerController::playAnim(std::string_view action) {
    // An action that is already playing isn't started over. The name is kept as a view, so callers
    // must pass text that outlives the call, such as a literal.
    if (std::exchange(lastAnimName, action) != action) animator->play(action);
}

// The short way round.
void PlayerController::turn(float yaw, double seconds) {
    // From 170 to -170 the remainder of -340 is 20, so he turns on to 190 instead of going back
    // through 340 degrees.
    const float from = object().angles().y;
    turning.kill();
    turning = turnTo(object(), {0, from + std::remainder(yaw - from, 360.0f), 0}, seconds);
}

void PlayerController::turnTowards(int step, double seconds) {
    const Vec3 way = RoadLayout::placeOf(step) - object().position();
    // With x before z, a way straight along z gives a yaw of 0, which is the back view.
    turn(glm::degrees(std::atan2(way.x, way.z)), seconds);
}

void PlayerController::lateUpdate(float) {
    // Brought into -180 to 180 first, since turns may add up past a full circle. Then 30 shows the
    // back, 180 the front and 90 the side, which is mirrored for negative yaws.
    const float yaw = std::remainder(object().angles().y, 360.0f);
    backView->setActive(std::abs(yaw) < 42);
    frontView->setActive(std::abs(yaw) > 135);
    sideView->setActive(!backView->isActive() && !frontView->isActive());
    sideView->setScale({yaw < 0 ? -1 : 1, 1, 1});

    // Only the excess is made up: with a limit of 3 and a gap of 3.5 the camera moves 0.5. It
    // doesn't move back here.
    if (cameraTracking && cameraGap() > cameraDiffMax)
        camera->setPosition(camera->position() + Vec3(0, 0, cameraGap() - cameraDiffMax));
}

// The camera

float PlayerController::cameraGap() const {
    return object().position().z - camera->position().z - originCameraDiffPosZ;
}

Flow<> PlayerController::cameraAlign() {
    // Tracking stops first, or lateUpdate would move the camera against the tween.
    cameraTracking = false;
    if (cameraGap() <= cameraDiffMax) co_return;
    cameraSequence.kill();
    cameraSequence =
        moveTo(*camera, camera->position() + Vec3(0, 0, cameraGap()), cameraAlignTime).ease(Ease::Linear);
    co_await cameraSequence;
}

// A move

Flow<> PlayerController::moveAnim(Stretch stretch, Gait gait, TrailMark endMark, bool quiet) {
    // A cheer left over from the last jump would otherwise break into this move's animation.
    cheer.cancel();
    animator->setFloat("RunSpeed", stretch.runSpeed);
    // Without hops only the jump is left, so he faces the end instead.
    if (gait != Gait::Run) co_await charge(gait, stretch.hops.empty() ? stretch.end : stretch.hops.front());
    scene->stepOff();

    if (!stretch.hops.empty()) {
        cameraSequence.kill();
        cameraTracking = gait == Gait::Run;
        if (gait == Gait::Run) playAnim("Run");
        else showTrail(gait, quiet);
        co_await (sequence = hop(stretch, gait));
    }
    clearTrail(gait);
    if (stretch.jumpTo >= 0) co_await jump(stretch, gait, endMark);
    idle();
}

Flow<> PlayerController::charge(Gait gait, int firstStep) {
    if (gait == Gait::Dash) {
        scene->getUIController().showDashTip();
        co_await seconds(0.5);
        chargeEffect->setActive(true);
        scene->getUIController().playSound("westrush_charge_short");
    }
    playAnim(gait == Gait::Dash ? "Accelerate" : "MegaMove");
    turnTowards(firstStep, 0.7);
    co_await seconds(0.7);
    chargeEffect->setActive(false);
}

// One sequence, so that a hundred short hops lose no time between them.
Tween PlayerController::hop(const Stretch& stretch, Gait gait) {
    Sequence hops(*this);
    for (const int step : stretch.hops) {
        hops.call([this, step, time = stretch.turnTime] { turnTowards(step, time); })
            .append(moveTo(object(), RoadLayout::placeOf(step), stretch.hopTime).ease(Ease::Linear))
            .call([this, step, gait, isLast = step == stretch.end] {
                scene->touchStage(step, isLast);
                if (gait == Gait::Run) playStepSound();
            });
    }
    if (gait != Gait::Run) {
        const Vec3 from = camera->position();
        const float endZ = RoadLayout::placeOf(stretch.hops.back()).z - originCameraDiffPosZ;
        // The camera starts one hop late and takes as long as all the hops: ten hops of 0.15
        // seconds give a delay of 0.15 and a ride of 1.5. It stops where the gap to the last hop
        // is zero. The list must not be empty, which moveAnim checks.
        cameraSequence = moveTo(*camera, {from.x, from.y, endZ},
                                stretch.hopTime * static_cast<double>(stretch.hops.size()))
                             .ease(Ease::Linear)
                             .delay(stretch.hopTime);
    }
    return hops;
}

Flow<> PlayerController::jump(Stretch stretch, Gait gait, TrailMark endMark) {
    playAnim(stretch.endsAtBox ? "JumpToChest" : "JumpToCoin");
    if (!stretch.endsAtBox && endMark != TrailMark::Dash)
        cheer = after(*this, actionJumpTime, [this] {
            scene->getUIController().playSound("westrush_reward");
            scene->getUIController().playSound("skerrin_cheer");
            playAnim("Cheer");
        });
    scene->getUIController().playSound("jump");

    turn(facingThePlayer, actionJumpToGroundTime);
    sequence =
        moveTo(object(), RoadLayout::placeOf(stretch.jumpTo), actionJumpToGroundTime).ease(Ease::Linear);
    co_await sequence;
    scene->touchStage(stretch.jumpTo, true);
    if (gait != Gait::MegaMove) playStepSound();
    // By default this waits 1.4 - 0.8 - 0.1 = 0.5 seconds, so the move ends shortly before the
    // cheer is due, and a next move can still cancel it.
    co_await seconds(actionJumpTime - actionJumpToGroundTime - 0.1);
}

void PlayerController::stopMoveAnim() {
    for (Tween* motion : {&sequence, &turning, &cameraSequence}) motion->kill();
    cheer.cancel();
    cameraTracking = false;
    for (Object* effect : {&*dashEffect, &*chargeEffect, &*megaMoveEffect}) effect->setActive(false);
    clearMegaSound(false);
}

void PlayerController::playStepSound() {
    scene->getUIController().playSound("westrush_step" + std::to_string(stepIndex + 1));
    stepIndex = (stepIndex + 1) % 6;
}

// Dust and fire

void PlayerController::showTrail(Gait gait, bool quiet) {
    (gait == Gait::Dash ? dashEffect : megaMoveEffect)->setActive(true);
    if (quiet) return;
    megaMoveAudioId = scene->getUIController().playSound("mega_move_start");
    // After a second the opening sound gives way to the looping one, whose id replaces it so that
    // the same cleanup stops either.
    megaMoveLoop = after(*this, 1, [this] {
        clearMegaSound(false);
        megaMoveAudioId = scene->getUIController().playSound("mega_move", true);
    });
}

void PlayerController::clearTrail(Gait gait) {
    dashEffect->setActive(false);
    megaMoveEffect->setActive(false);
    clearMegaSound(true);
    if (gait == Gait::MegaMove) scene->getUIController().clearMegaMoveEffect();
}

void PlayerController::clearMegaSound(bool endSound) {
    // Read before the timer is cancelled: the closing sound belongs only to a roar that had
    // reached its loop.
    const bool looped = megaMoveLoop.done();
    megaMoveLoop.cancel();
    // Taking the id out makes a second call harmless, and a quiet move, which has no id, ends here
    // without a sound.
    const int playing = std::exchange(megaMoveAudioId, 0);
    if (playing <= 0 || !AudioManager::InstanceExists()) return;
    AudioManager::Instance().stopAudio(playing);
    if (looped && endSound) scene->getUIController().playSound("mega_move_end");
}
