#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <utility>

#include "engine/drawing/camera.h"
#include "engine/platform/input.h"
#include "engine/widgets/widgets.h"

REGISTER_COMPONENT(ScrollView);

namespace {

const float slowing = 2.5f;  // of the momentum: a second leaves an e^2.5th of it
const float pullBack = 12;   // from beyond the ends
const float slowest = 10;    // units a second
const float flying = 80;     // from here on nobody aims at a row

}  // namespace

// The places of the content at which it fills the view; one alone when it is smaller.
Rect ScrollView::range() const {
    Rect view = object().rect(), all = content->rect();
    Vec2 scale(content->scale());
    Vec2 start(view.min.x - all.min.x * scale.x, view.max.y - all.max.y * scale.y);
    Vec2 end(view.max.x - all.max.x * scale.x, view.min.y - all.min.y * scale.y);
    return {{std::min(start.x, end.x), start.y}, {start.x, std::max(start.y, end.y)}};
}

Vec2 ScrollView::maxOffset() const { return range().size(); }

Vec2 ScrollView::offset() const {
    Rect places = range();
    return {places.max.x - content->position().x, content->position().y - places.min.y};
}

void ScrollView::scrollTo(Vec2 offset) {
    stop();
    offset = glm::clamp(offset, Vec2(0), maxOffset());
    Rect places = range();
    Vec3 at = content->position();
    if (horizontal) at.x = places.max.x - offset.x;
    if (vertical) at.y = places.min.y + offset.y;
    content->setPosition(at);
}

bool ScrollView::isFlying() const { return moving_ && glm::length(speed_) > flying; }

void ScrollView::stop() {
    speed_ = Vec2(0);
    moving_ = false;
}

void ScrollView::wheel(float notches) {
    if (vertical) scrollTo(offset() - Vec2(0, notches * 80));
    else scrollTo(offset() - Vec2(notches * 80, 0));
}

void ScrollView::dragBegin(const Pointer& pointer) {
    // A drag along the other way is for the view around this one.
    Vec2 way = glm::abs(pointer.screen - pointer.start);
    bool other = way.x > way.y ? !horizontal : !vertical;
    Object* parent = object().parent();
    outer_ = other && parent ? parent->inParents<ScrollView>() : nullptr;
    if (outer_) return outer_->dragBegin(pointer);
    stop();
    held_ = true;
}

void ScrollView::drag(const Pointer& pointer) {
    if (outer_) return outer_->drag(pointer);
    if (!held_) return;
    Vec2 by = Canvas::screenToLocal(object(), pointer.screen) -
              Canvas::screenToLocal(object(), pointer.screen - pointer.delta);
    Vec2 out = beyond();
    if (out.x != 0) by.x /= 2;  // beyond the ends it gives way only half
    if (out.y != 0) by.y /= 2;
    move(by);
}

void ScrollView::dragEnd(const Pointer& pointer) {
    if (outer_) return outer_->dragEnd(pointer);
    held_ = false;
    moving_ = true;
}

void ScrollView::move(Vec2 by) {
    content->setPosition(content->position() + Vec3(horizontal ? by.x : 0, vertical ? by.y : 0, 0));
}

Vec2 ScrollView::beyond() const {
    Rect places = range();
    Vec2 at(content->position());
    return (at - glm::clamp(at, places.min, places.max)) * Vec2(horizontal.get(), vertical.get());
}

void ScrollView::update(float seconds) {
    if (held_ && seconds > 0) {
        Vec2 now = (Vec2(content->position()) - last_) / seconds;
        speed_ = glm::mix(speed_, now, std::min(1.0f, seconds * 20));
    }
    if (!held_ && glm::length(beyond()) >= 0.5f) moving_ = true;  // also when the content has shrunk
    if (moving_) {
        Vec2 out = beyond();
        move(speed_ * seconds - out * (1 - std::exp(-pullBack * seconds)));
        speed_.x *= std::exp(-(out.x == 0 ? slowing : 2 * pullBack) * seconds);
        speed_.y *= std::exp(-(out.y == 0 ? slowing : 2 * pullBack) * seconds);
        if (glm::length(speed_) < slowest && glm::length(beyond()) < 0.5f) {
            move(-beyond());
            stop();
        }
    }
    Vec2 at(content->position());
    if (std::exchange(last_, at) != at) onScroll();
}
