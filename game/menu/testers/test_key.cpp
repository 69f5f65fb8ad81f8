/*
 * Opens the avatar screen when the t key is let go, with more than two seconds between two
 * openings.
 */
#include "game/menu/testers/test_key.h"

#include "engine/base/clock.h"
#include "engine/platform/input.h"
#include "engine/platform/window.h"
#include "game/island/player/set_avatar_controller.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(Test);

void Test::update(float) {
    constexpr double secondsBetween = 2;
    if (!Input::keyWentUp('t') || Clock::time() - prevTime <= secondsBetween) return;
    UIManager& ui = UIManager::Instance();
    if (!ui.topUIController || Window::isTyping()) return;
    // Set only after the checks, so a t typed into a text field doesn't start the wait.
    prevTime = Clock::time();
    if (!ui.ExistsUI<SetAvatarController>()) ui.Open<SetAvatarController>();
}
