/*
 * Spins a wheel to a chosen angle as a coroutine, one step a frame. `Spin` runs through the states
 * in order: up to speed, steady until the time is up, then a braking whose strength is worked out
 * from the way that is left. Each step sets the angle and then calls `Tick`, which notices when
 * another sector comes up. `TurnToRest` works only after a finished spin.
 */
#include "game/ui/wheel/wheel_motion.h"

#include <algorithm>
#include <cmath>

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "game/content/audio_manager.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(WheelMotion);

float WheelMotion::AngleOfGrid(int grid) const {
    const float sector = 360.0f / static_cast<float>(std::max(gridCount.get(), 1));
    // With 8 sectors and an offset of -22.5, sector 2 has its middle at -22.5 + 45 * 2.5 = 90, so
    // the wheel must stand at 270.
    return 360 - (originOffset + sector * (static_cast<float>(grid) + 0.5f));
}

void WheelMotion::SetAngle(float degrees) {
    angle = degrees;
    object().setAngles({0, 0, clockwise ? -angle : angle});
}

Flow<> WheelMotion::SpinToReward(std::span<const int> sectors, int reward) {
    const auto sector = std::ranges::find(sectors, reward);
    // If several sectors hold the reward, the first one is taken.
    const int grid = sector == sectors.end() ? -1 : static_cast<int>(sector - sectors.begin());
    logInfo("rewardIndex = {} , gridIndex = {}", reward, grid);
    if (grid >= 0) co_await Spin(AngleOfGrid(grid));
}

Flow<> WheelMotion::Spin(float target) {
    const Hold touches = UIManager::Instance().LockTouches();
    // A turn to rest that is still running would go on setting the angle against this spin.
    regress.kill();
    const double stopTime = Clock::time() + rotationTime;
    state = ROTARYSTATE::WAIT_TO_ROTATE;
    co_await nextFrame();

    float speed = 0;
    state = ROTARYSTATE::ACCELERATE_ROTATE;
    // Full speed is reached even if the time is up before, as the braking starts from it.
    while (state == ROTARYSTATE::ACCELERATE_ROTATE || Clock::time() < stopTime) {
        co_await nextFrame();
        speed = std::min(speed + ROTATE_ACCELERATION * Clock::frameTime(), ROTATE_STEADY_SPEED.get());
        if (speed >= ROTATE_STEADY_SPEED) state = ROTARYSTATE::STEADY_ROTATE;
        // Kept below 360, since the braking adds whole turns to a target within one turn.
        SetAngle(std::fmod(angle + speed * Clock::frameTime(), 360.0f));
        Tick();
    }

    state = ROTARYSTATE::DECELERATE_ROTATE;
    // From 300 to a target of 270 with 2 extra turns: 270 + 3 * 360 = 1350, a way of 1050 degrees.
    // The wheel never turns back.
    target += 360.0f * static_cast<float>(extraTurns + (target < angle ? 1 : 0));
    // From v² / 2s: 450 degrees a second over 1050 - 5 degrees needs about 97 a second squared.
    // The lower bound of 1 keeps the divisor positive on a very short way.
    const float deceleration = speed * speed / (2 * std::max(target - angle - ROTATE_SLOW_DIS, 1.0f));
    while (angle < target) {
        co_await nextFrame();
        // With the mean speed of the frame, so that slow frames leave no longer way to creep.
        const float before = speed;
        speed = std::max(speed - deceleration * Clock::frameTime(), ROTATE_MIN_SPEED.get());
        // The minimum speed makes sure that the target is reached, and the `min` that it isn't
        // overshot.
        SetAngle(std::min(angle + (before + speed) / 2 * Clock::frameTime(), target));
        Tick();
    }

    state = ROTARYSTATE::SHOW_RESULT;
    AudioManager::Instance().playSound(AudioNames::WheelGetReward);
    co_await seconds(resultWaitingTime);
    state = ROTARYSTATE::READY;
    _needResetWheel = true;
}

void WheelMotion::TurnToRest() {
    constexpr float degreesPerSecond = 30;
    if (state != ROTARYSTATE::READY || !std::exchange(_needResetWheel, false)) return;
    state = ROTARYSTATE::REGRESS;
    // After a spin the angle may be 1350, so whole turns are dropped first. An offset of -22.5
    // gives a way of 22.5 degrees in 0.75 seconds.
    const float from = std::fmod(angle, 360.0f), way = -originOffset;
    regress = valueTo(*this, from, from + way, way / degreesPerSecond, [this](float now) { SetAngle(now); })
                  .ease(Ease::Linear)
                  .onDone([this] { state = ROTARYSTATE::READY; });
}

void WheelMotion::Tick() {
    const auto sector = static_cast<float>(360 / std::clamp(gridCount.get(), 1, 360));
    const int index = static_cast<int>(std::ceil((360 - std::fmod(angle, 360.0f)) / sector));
    if (std::exchange(lastIndex, index) == index) return;
    if (ticks) AudioManager::Instance().playSound(AudioNames::WheelRoll);
    if (pointer) pointer->play("flick");
}
