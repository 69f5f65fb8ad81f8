#include "game/ui/guide/guide_mask.h"

#include <glm/geometric.hpp>
#include <utility>

#include "engine/input.h"

REGISTER_COMPONENT(GuideMask);
REGISTER_COMPONENT(GuideDragMask);

constexpr float darkness = 145 / 255.0f;
constexpr float roomAroundCircle = 5;

Rect GuideSpot::In(const Object& plane) const {
    Vec3 min = centre - Vec3(size / 2.0f, 0);
    Vec3 max = centre + Vec3(size / 2.0f, 0);
    if (target) {
        auto corners = target->worldCorners();
        min = corners[0];
        max = corners[2];
    }
    return {Vec2(plane.toLocal(min)), Vec2(plane.toLocal(max))};
}

void GuideMask::Show(GuideHole shape, const GuideSpot& spot, bool transparent) {
    object().setActive(true);
    Image& image = object().getOrAdd<Image>();
    image.setColor({0, 0, 0, transparent ? 0 : darkness});

    hole = shape == GuideHole::None ? Rect() : spot.In(object());
    Vec2 half = hole.size() / 2.0f;
    bool round = shape == GuideHole::Circle;
    if (round) half = Vec2(glm::length(half) + roomAroundCircle);
    image.setHole({hole.centre(), half, round});
}

void GuideMask::SetTap(Tap what, Callback callback, double anywhereFrom) {
    tap = what;
    onTap = std::move(callback);
    anywhereTimer.cancel();
    anywhereTimer = after(*this, anywhereFrom, [] {});
}

bool GuideMask::IsInHole(Vec3 world) const {
    Vec2 at = object().toLocal(world);
    return at.x > hole.min.x && at.x < hole.max.x && at.y > hole.min.y && at.y < hole.max.y;
}

void GuideMask::pointerClick(const Pointer& pointer) {
    bool ends = tap == Tap::Anywhere ? anywhereTimer.done() : tap == Tap::InHole && IsInHole(pointer.world);
    if (!ends) return;
    Hide();
    if (auto callback = std::exchange(onTap, nullptr)) callback();
}

void GuideDragMask::ShowDrag(const GuideSpot& spot, Component& dragHandler, bool transparent,
                             std::string dragItemTag) {
    Show(GuideHole::Rect, spot, transparent);
    handler = &dragHandler;
    object().tag = std::move(dragItemTag);  // drop targets ask for it
}

void GuideDragMask::pointerDown(const Pointer&) { object().getOrAdd<Image>().touch = false; }
void GuideDragMask::pointerUp(const Pointer&) { object().getOrAdd<Image>().touch = true; }

void GuideDragMask::dragBegin(const Pointer& pointer) {
    if (handler && IsInHole(pointer.world)) handler->dragBegin(pointer);
}
void GuideDragMask::drag(const Pointer& pointer) {
    if (handler) handler->drag(pointer);
}
void GuideDragMask::dragEnd(const Pointer& pointer) {
    if (handler) handler->dragEnd(pointer);
}
