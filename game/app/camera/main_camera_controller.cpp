/*
 * Slides its own object to the height of one of two groups, and shakes the parent when a message
 * tells of a hit. Both moves go through MoveTo, which needs the groups from Init. Each of the two
 * tweens also serves as the flag that keeps a second one of its kind from starting.
 */
#include "game/app/camera/main_camera_controller.h"

#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/data/records/island_message.h"

REGISTER_COMPONENT(MainCameraController);

void MainCameraController::Init(Object& slotGroup, Object& islandGroup) {
    // An empty slot group marks the first call, so a later Init swaps the groups without listening
    // twice.
    if (!_slotGroup)
        EventManager::Instance().AddListener(EventKeys::OnReceivedRealTimeIslandMessage,
                                             {this, &MainCameraController::Shake});
    _slotGroup = slotGroup;
    _islandGroup = islandGroup;
}

void MainCameraController::MoveToIsland(std::function<void()> callback, bool animated) {
    MoveTo(_islandGroup, std::move(callback), animated);
}

void MainCameraController::MoveToSlot(std::function<void()> callback, bool animated) {
    MoveTo(_slotGroup, std::move(callback), animated);
}

void MainCameraController::MoveTo(const Ref<Object>& group, std::function<void()> callback, bool animated) {
    if (_moving.isRunning() || !group) return;
    _moving = moveYTo(object(), group->worldPosition().y, lerpDuration).ease(Ease::Linear);
    if (callback) _moving.onDone(std::move(callback));
    if (!animated) _moving.finish();
}

void MainCameraController::ResetPos() {
    // A move still running would go on changing the position set below.
    _moving.kill();
    object().setPosition(DefaultPos);
}

void MainCameraController::Shake(const ReceivedRealTimeIslandMessageParam& param) {
    using Type = IslandMessage::MessageType;
    const bool isHit = param.Msg && (param.Msg->type == Type::Attack || param.Msg->type == Type::Raid);
    if (!isHit || _shaking.isRunning()) return;
    // The parent rests at the origin, and the end of the shake puts it back there.
    Object& stand = *object().parent();
    _shaking =
        shakePosition(stand, {1, 0.2f, 0}, 0.5, 45, 90).onDone([&stand] { stand.setPosition(Vec3(0)); });
}
