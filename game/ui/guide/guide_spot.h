#pragma once

#include <optional>

#include "engine/world/object.h"

// What the tutorial points at: a widget, or a part of it. Hole, hand and tip follow it, however the screen
// changes.
struct GuideSpot {
    GuideSpot() : everywhere(true) {}  // no target: the hole is the whole mask
    GuideSpot(Object& target) : target(&target) {}
    GuideSpot(Object& target, Vec2 size, Vec2 offset = Vec2(0))  // in its units, around its pivot
        : target(&target), part(Rect::at(offset - size / 2.0f, size)) {}

    bool IsGone() const { return !everywhere && !target; }
    Vec3 Centre() const;  // among the screens, where a target in the world shows through the camera
    Rect In(const Object& plane) const;  // in the units of that object

    Ref<Object> target;
    std::optional<Rect> part;
    bool everywhere = false;
};

enum class GuideHole { None, Circle, Rect, NoMask };
enum class GuidePointer { None, Hand, Arrow };
