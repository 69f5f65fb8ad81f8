#include "game/app/camera/screen_swiper.h"

#include <cmath>
#include <glm/geometric.hpp>

#include "engine/drawing/camera.h"
#include "engine/widgets/input.h"
#include "engine/world/app.h"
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
    if (!camera || !slot()) return false;
    const Object& button = slot()->spinBtn->object();
    return button.rect().contains(button.toLocal(camera->toWorld(screen)));
}

ScreenSwipeDirection directionOf(Vec2 moved) {
    using enum ScreenSwipeDirection;
    if (std::abs(moved.x) < std::abs(moved.y)) return moved.y > 0 ? Up : Down;
    return moved.x > 0 ? Right : Left;
}

}  // namespace

void ScreenSwiper::update(float) {
    const Vec2 start = Input::pointerStart();
    if (Input::pointerWentDown() && !Input::isOverUi(start) && !IsOverSpinButton(start)) _beginPos = start;
    if (_beginPos && glm::distance(*_beginPos, Input::pointer()) > MoveSensitivity * Screen::size().y)
        OnMoved(Input::pointer() - *_beginPos);
    if (Input::pointerWentUp()) _beginPos.reset();
}

void ScreenSwiper::OnMoved(Vec2 moved) {
    if (!slot() || !slot()->canLeaveSlotUI(false)) return;
    SwipingScreenEventParam swipe;
    swipe.Direction = directionOf(moved);
    swipe.BeginPos = *std::exchange(_beginPos, std::nullopt);
    EventManager::Instance().TriggerEvent(EventKeys::ScreenSwiped, swipe);
}
