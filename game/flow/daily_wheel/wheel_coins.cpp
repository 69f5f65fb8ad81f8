/*
 * Plays a win in two parts: rise lifts a sea of coins into view with a sound, and streamAway sinks
 * it again while a second effect plays at the coin counter. streamAway moves the object that rise
 * has placed, so rise must come first. Both share the sound's handle, where 0 means that nothing
 * is left to stop.
 */
#include "game/flow/daily_wheel/wheel_coins.h"

#include "game/content/audio_manager.h"
#include "game/content/res_manager.h"
#include "game/core/release_order.h"
#include "game/hud/top_ui_controller.h"

REGISTER_COMPONENT(WheelCoins);

static constexpr float seaDepth = 460;  // so far below the screen's foot it is out of sight

Ref<Object> WheelCoins::place(std::string_view effect) {
    const Ref<Template> view = ResManager::Instance().loadShareAnimPrefab("wheel_coin_effect", effect);
    // Without the prefab an empty object of that name stands in, so the callers can move it
    // unchecked.
    return view ? view->instantiate(&object()) : Object::create(std::string(effect), &object());
}

Flow<> WheelCoins::rise() {
    coinFloatObj = place("wheel_coin_float");
    coinFloatObj->setPosition({0, -seaDepth, 0});
    floatCoinAudio = AudioManager::Instance().playEffectSound(AudioNames::WheelCoinFloat, true);
    co_await moveYTo(*coinFloatObj, 0, 0.5);
}

Flow<> WheelCoins::streamAway() {
    const Ref<Object> stream = place("wheel_coin_fly");
    if (const TopUIController* bar = TopUIController::Current())
        stream->setWorldPosition(bar->currencyController->CoinImageHolder->worldPosition());
    // The handle is cleared as it is read, so destroyed doesn't stop the same sound again.
    AudioManager::Instance().stopAudio(std::exchange(floatCoinAudio, 0));
    AudioManager::Instance().playEffectSound(AudioNames::WheelCoinFly);
    co_await moveYTo(*coinFloatObj, -seaDepth, 2.6).ease(Ease::InSine);
    // Removes both effects, and only after the sea has sunk out of sight.
    object().destroyChildren();
}

void WheelCoins::destroyed() {
    if (floatCoinAudio && !ReleasedAtRestart::isReleasing())
        AudioManager::Instance().stopAudio(floatCoinAudio);
}
