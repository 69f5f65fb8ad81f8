/*
 * Widgets that answer the pointer, and others that change how the objects below them are shown.
 * Pointer calls store times or switch a state; the shape() methods turn these and the settings
 * into changes of the Look they are given. Nothing needs an update of its own, since the button's
 * movement follows from the clock alone.
 */
#include <algorithm>
#include <cmath>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/base/clock.h"
#include "engine/drawing/stage.h"
#include "engine/widgets/widgets.h"

REGISTER_COMPONENT(Button);
REGISTER_COMPONENT(Toggle);
REGISTER_COMPONENT(Group);
REGISTER_COMPONENT(Mask);
REGISTER_COMPONENT(SortingGroup);

void Group::shape(Look& look) const {
    look.alpha *= std::clamp(alpha.get(), 0.0f, 1.0f);
    look.touchable &= touchable;
}

void Mask::shape(Look& look) const {
    Place place = look.place(nullptr);
    Rect rect = object().rect();
    Vec2 a = place(rect.min), b = place(rect.max);
    // The limits come before the rounding, so that a huge edge still fits into an int.
    auto pixel = [](float edge) { return int(std::lround(std::clamp(edge, -1e6f, 1e6f))); };
    look.clip = look.clip.in({pixel(std::min(a.x, b.x)), pixel(std::min(a.y, b.y)), pixel(std::max(a.x, b.x)),
                              pixel(std::max(a.y, b.y))});
}

void SortingGroup::shape(Look& look) const {
    look.uiLayer = uiLayer;
    look.order = sortingOrder;
}

void Button::pointerDown(const Pointer&) {
    // The far release time means "still held": the time since then is negative until pointerUp()
    // lowers it.
    if (interactable) pressedAt_ = Clock::realTime(), releasedAt_ = 1e18;
}

void Button::pointerUp(const Pointer&) { releasedAt_ = std::min(releasedAt_, Clock::realTime()); }

void Button::pointerClick(const Pointer&) {
    if (!interactable) return;
    if (!click->empty()) callAction(object(), click.get());
    onClick();  // also when the action has destroyed the button: its memory stays until the frame ends
}

// Down quickly, and back with a little swing. Only the picture gives way: places and sizes stay what they
// are.
void Button::shape(Look& look) const {
    double now = Clock::realTime(), since = now - releasedAt_;
    if (!press || since > 0.4) return;
    float down = float(std::clamp((now - pressedAt_) / 0.06, 0.0, 1.0));
    // At 0.1 seconds this gives about -0.18, so the button is some 1.3 percent too large for a
    // moment; by 0.4 the swing is too small to see.
    if (since > 0) down *= float(std::exp(-since * 14) * std::cos(since * 24));
    Vec3 centre(object().rect().centre(), 0);
    look.world = glm::translate(look.world, centre);
    look.world = glm::scale(look.world, Vec3(1 - 0.07f * down, 1 - 0.07f * down, 1));
    look.world = glm::translate(look.world, -centre);
}

void Toggle::created() {
    if (mark) mark->setActive(on);
}

void Toggle::set(bool value) {
    if (value == on) return;
    // State and mark change before the signal, so a listener that sets the same value again ends
    // at the test above.
    on = value;
    if (mark) mark->setActive(value);
    onChange(value);
}

void Toggle::pointerClick(const Pointer&) { set(!on); }
