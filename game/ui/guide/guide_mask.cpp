/*
 * Draws the dark layer with its hole and turns touches on it into the end of a step, a drag for a
 * handler or events for the objects below. Show stores the shape and the spot and cuts the hole;
 * lateUpdate cuts it again, so it follows a target that moves. Clicks and drags are tested against
 * the rectangle CutHole stored last.
 */
#include "game/ui/guide/guide_mask.h"

#include <glm/geometric.hpp>
#include <utility>

#include "engine/base/log.h"
#include "engine/drawing/camera.h"
#include "game/hud/effects/effect_manager.h"

REGISTER_COMPONENT(GuideMask);
REGISTER_COMPONENT(GuideDragMask);
REGISTER_COMPONENT(GuideArrowMask);

constexpr float darkness = 145 / 255.0f;
constexpr float roomAroundCircle = 5;

// Without a part this is the target's own point (0, 0), its pivot, which need not be the middle of
// its rectangle.
Vec3 GuideSpot::Centre() const {
    return target ? EffectManager::placeOf(*target, part ? part->centre() : Vec2(0)) : Vec3(0);
}

// Two opposite corners are carried over into the plane's units. A part of size {100, 40} without
// offset runs from (-50, -20) to (50, 20) before that.
Rect GuideSpot::In(const Object& plane) const {
    if (!target) return plane.rect();
    const Rect area = part.value_or(target->rect());
    const auto there = [&](Vec2 corner) {
        return Vec2(plane.toLocal(EffectManager::placeOf(*target, corner)));
    };
    return {there(area.min), there(area.max)};
}

void GuideMask::Show(GuideHole what, const GuideSpot& where, bool transparent) {
    object().setActive(true);
    shade->setColor({0, 0, 0, transparent ? 0 : darkness});
    roundRim->setActive(what == GuideHole::Circle && !transparent);
    squareRim->setActive(what == GuideHole::Rect && !transparent);
    shape = what;
    spot = where;
    CutHole();
}

void GuideMask::lateUpdate(float) {
    if (!spot.IsGone()) CutHole();
}

void GuideMask::CutHole() {
    hole = shape == GuideHole::None ? Rect() : spot.In(object());
    Vec2 half = hole.size() / 2.0f;
    bool round = shape == GuideHole::Circle;
    // The circle goes around the whole rectangle: a hole of 60 by 80 has the half size (30, 40),
    // whose length is 50, so the radius is 55 and the rim 110 wide.
    if (round) half = Vec2(glm::length(half) + roomAroundCircle);
    shade->setHole({hole.centre(), half, round});
    Object& rim = round ? *roundRim : *squareRim;
    rim.setPosition({hole.centre(), 0});
    rim.setSize(half * 2.0f);
}

void GuideMask::SetTap(Tap what, Callback callback, double anywhereFrom) {
    tap = what;
    onTap = std::move(callback);
    anywhereTimer.cancel();
    // The timer does nothing when it runs out; pointerClick only asks whether it is done. With
    // 0.7, taps in the first 0.7 seconds don't end the step.
    anywhereTimer = after(*this, anywhereFrom, [] {});
}

// The rectangle decides even when the hole is drawn round, and a point exactly on its edge counts
// as outside.
bool GuideMask::IsInHole(Vec2 screen) const {
    Vec2 at = Canvas::screenToLocal(object(), screen);
    bool inside = at.x > hole.min.x && at.x < hole.max.x && at.y > hole.min.y && at.y < hole.max.y;
    logInfo("[GuideMaskBase]: clicked mask. ({:.1f}, {:.1f})", at.x, at.y);
    logInfo("[GuideMaskBase]: clicked {}target.", inside ? "" : "outside ");
    return inside;
}

void GuideMask::pointerClick(const Pointer& pointer) {
    bool ends = tap == Tap::Anywhere ? anywhereTimer.done() : tap == Tap::InHole && IsInHole(pointer.screen);
    if (!ends) return;
    // Hiding comes first and the callback leaves `onTap` before it runs, so it may show this mask
    // again and set a new tap without losing either.
    Hide();
    if (auto callback = std::exchange(onTap, nullptr)) callback();
}

void GuideDragMask::ShowDrag(const GuideSpot& spot, Component& dragHandler, bool transparent,
                             std::string dragItemTag) {
    Show(GuideHole::Rect, spot, transparent);
    // If the mask was hidden between finger down and finger up, it would otherwise come back
    // untouchable.
    object().getOrAdd<Group>().touchable = true;
    handler = &dragHandler;
    object().tag = std::move(dragItemTag);  // drop targets ask for it
}

void GuideDragMask::pointerDown(const Pointer&) { object().getOrAdd<Group>().touchable = false; }
void GuideDragMask::pointerUp(const Pointer&) { object().getOrAdd<Group>().touchable = true; }

void GuideDragMask::dragBegin(const Pointer& pointer) {
    // What counts is where the finger began, not where it is when the drag is recognised.
    if (handler && IsInHole(pointer.start)) handler->dragBegin(pointer);
}
void GuideDragMask::drag(const Pointer& pointer) {
    if (handler) handler->drag(pointer);
}
void GuideDragMask::dragEnd(const Pointer& pointer) {
    if (handler) handler->dragEnd(pointer);
}

void GuideArrowMask::pointerDown(const Pointer& pointer) {
    if (auto callback = std::exchange(onTouch, nullptr)) callback();
    PassOn(Input::PointerEvent::Down, pointer);
}

void GuideArrowMask::PassOn(Input::PointerEvent event, const Pointer& pointer) {
    std::vector<Ref<Object>> takers;  // one may destroy the next
    // The mask leaves itself out, or it would receive its own event and pass it on without end.
    for (Object* hit : Input::hits(pointer.screen))
        if (hit != &object()) takers.push_back(hit);
    for (auto& taker : takers)
        if (taker) Input::send(*taker, event, pointer);
}
