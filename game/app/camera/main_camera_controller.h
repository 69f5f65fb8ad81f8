#pragma once

#include <functional>

#include "engine/motion/tween.h"
#include "engine/world/fields.h"

struct ReceivedRealTimeIslandMessageParam;

// Moves the camera between slot and island, and shakes it when the player's island is hit. The shake moves
// the camera's parent, so that it never undoes a move.
class MainCameraController : public Component {
public:
    void Init(Object& slotGroup, Object& islandGroup);

    // Asked for while another move runs, it is dropped, callback and all.
    void MoveToIsland(std::function<void()> callback, bool animated);
    void MoveToSlot(std::function<void()> callback, bool animated);
    void ResetPos();

private:
    void MoveTo(const Ref<Object>& group, std::function<void()> callback, bool animated);
    void Shake(const ReceivedRealTimeIslandMessageParam& param);

    static constexpr Vec3 DefaultPos{0, 0, -10};
    Setting<float> lerpDuration{this, "lerpDuration", 0.5f};
    Ref<Object> _slotGroup, _islandGroup;
    Tween _moving, _shaking;
};
