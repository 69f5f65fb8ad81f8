#pragma once

#include "engine/world/object.h"

// The rectangle that the tutorial points at: a widget's, or one in the world.
struct GuideSpot {
    GuideSpot() : everywhere(true) {}  // no target: the hole is the whole mask
    GuideSpot(Object& target) : target(&target) {}
    GuideSpot(Vec3 centre, Vec2 size) : centre(centre), size(size) {}

    Vec3 Centre() const;  // among the screens, where a target in the world shows through the camera
    Rect In(const Object& plane) const;  // in the units of that object

    Ref<Object> target;
    Vec3 centre{0};
    Vec2 size{0};
    bool everywhere = false;
};

enum class GuideHole { None, Circle, Rect, NoMask };
enum class GuidePointer { None, Hand, Arrow };
