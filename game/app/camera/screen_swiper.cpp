/*
 * Turns a drag into a swipe event. ScreenSwiper starts the reader when a finger goes down on a
 * free place, then asks it in each frame. A swipe the slot doesn't allow yet leaves the reader
 * running, so the same drag can still succeed later; one that is sent ends it.
 */
#include "game/app/camera/screen_swiper.h"

#include <cmath>
#include <glm/geometric.hpp>

#include "engine/app.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine/platform/input.h"
#include "game/app/game_manager.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/slot/slot_manager.h"

REGISTER_COMPONENT(ScreenSwiper);

namespace {

constexpr float MoveSensitivity = 0.07f;  // of the screen's height

Ref<SlotManager> slot() {
    return GameManager::InstanceExists() ? GameManager::Instance().slotManager : nullptr;
}

bool IsOverSpinButton(Vec2 screen) {
    const Camera* camera = Camera::main();
    // Without a camera or a slot there is no button to hit, so the touch counts as beside it.
    if (!camera || !slot()) return false;
    const Object& button = slot()->spinBtn->object();
    return button.isShown() && button.rect().contains(button.toLocal(camera->toWorld(screen)));
}

ScreenSwipeDirection directionOf(Vec2 moved) {
    using enum ScreenSwipeDirection;
    // A move of (30, -40) is Down; a tie such as (40, 40) goes sideways, to Right.
    if (std::abs(moved.x) < std::abs(moved.y)) return moved.y > 0 ? Up : Down;
    return moved.x > 0 ? Right : Left;
}

}  // namespace

void SwipeReader::begin() { _beginPos = Input::pointerStart(); }

std::optional<SwipeReader::Swipe> SwipeReader::read() {
    std::optional<Swipe> swipe;
    // On a screen 2000 high the finger must go more than 140 from where it began.
    if (_beginPos && glm::distance(*_beginPos, Input::pointer()) > MoveSensitivity * Screen::size().y)
        swipe = {directionOf(Input::pointer() - *_beginPos), *_beginPos};
    // Ended only after the test, so that the frame in which the finger lifts can still give a
    // swipe.
    if (Input::pointerWentUp()) end();
    return swipe;
}

void ScreenSwiper::update(float) {
    const Vec2 start = Input::pointerStart();
    if (Input::pointerWentDown() && !Input::isOverUi(start) && !IsOverSpinButton(start)) reader.begin();
    if (const auto swipe = reader.read()) OnMoved(*swipe);
}

void ScreenSwiper::OnMoved(SwipeReader::Swipe moved) {
    if (!slot() || !slot()->canLeaveSlotUI(false)) return;
    reader.end();
    SwipingScreenEventParam swipe;
    swipe.Direction = moved.direction;
    swipe.BeginPos = moved.beginPos;
    EventManager::Instance().TriggerEvent(EventKeys::ScreenSwiped, swipe);
}
