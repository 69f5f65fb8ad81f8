/*
 * Collects what there is to see and draws it. The constructor sets up a `Look` for the whole
 * picture, hands it to the camera if there is one, and `add` walks down from the root objects,
 * passing each child the look its parent ended up with. The resulting list is sorted once, and
 * `draw` goes through it with one painter. Entries hold plain pointers, so a stage must not
 * outlive its objects.
 */
#include "engine/drawing/stage.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <utility>

#include "engine/app.h"
#include "engine/assets/texture.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine/world/object.h"

Place Look::place(const Graphic* graphic) const {
    // Graphics with a size of their own count in hundredths of a unit outside a canvas: at 100
    // pixels for a unit, one of theirs is one pixel.
    float unit = graphic && graphic->hasOwnSize() && !onCanvas ? scale / 100 : scale;
    auto axis = [&](const glm::vec4& v) { return Vec2(v.x, -v.y) * unit; };
    return {axis(world[0]), axis(world[1]), middle + Vec2(world[3].x, -world[3].y) * scale};
}

namespace {

// What stands still and is as large as whole pixels also lies on them: its picture stays as crisp as it was
// drawn.
Place sharp(Place place, const Rect& area) {
    if (place.x.y != 0 || place.y.x != 0) return place;
    Vec2 corner = place(area.min), size = place(area.max) - corner;
    Vec2 off = glm::abs(size - glm::round(size));
    // Moves by half a pixel at most: 64 pixels wide from 10.3 on, it now starts at 10. Other sizes
    // would stay blurred at one edge anyway.
    if (off.x < 0.01f && off.y < 0.01f) place.origin += glm::round(corner) - corner;
    return place;
}

}  // namespace

bool Stage::Entry::covers(Vec2 pixel) const {
    const Bounds& clip = look.clip;
    if (pixel.x < clip.left || pixel.x >= clip.right || pixel.y < clip.top || pixel.y >= clip.bottom)
        return false;
    Vec2 point = look.place(graphic).back(pixel);
    return graphic ? graphic->covers(point) : object->rect().contains(point);
}

Stage Stage::onScreen() {
    Camera* camera = Camera::main();
    return Stage(camera, camera ? camera->view.get() : Rect{{0, 0}, {1, 1}}, Screen::size(), true);
}

Stage::Stage(const Camera* camera, const Rect& part, Vec2 size, bool withCanvases)
    : withCanvases_(withCanvases) {
    look_.screen = size;
    look_.clip = {0, 0, int(size.x), int(size.y)};
    // 6.4 units across the width, so 640 pixels make 100 for a unit.
    look_.scale = size.x / 6.4f;
    look_.middle = size / 2.0f;
    if (camera) {
        camera->aim(look_, part);
        background_ = camera->background;
    }
    for (Object* root : Object::roots()) add(*root, look_);

    auto order = [](const Entry& entry) {
        return std::pair(entry.look.uiLayer,
                         entry.look.order + (entry.graphic ? entry.graphic->order.get() : 0));
    };
    // `uiLayer` counts before any order. The sort is stable: among equals, children stay above
    // their parents and later siblings above earlier ones.
    if (!std::ranges::is_sorted(entries_, {}, order)) std::ranges::stable_sort(entries_, {}, order);
}

void Stage::add(Object& object, const Look& above) {
    if (!object.isActive() || !object.isAlive()) return;
    Look look = above;
    look.world = above.world * object.matrix();

    bool takesTouch = false;
    std::size_t first = entries_.size();
    for (auto& component : object.components()) {
        if (!component->isEnabled() || !component->isAlive()) continue;
        takesTouch |= component->hooks().touch || component->hooks().drag;
        auto* visual = dynamic_cast<Visual*>(component.get());
        if (!visual) continue;
        visual->shape(look);
        if (auto* graphic = dynamic_cast<Graphic*>(visual)) entries_.push_back({&object, graphic, false});
    }
    // Returns before the children too, so the whole branch is left out.
    if (look.isUi && !withCanvases_) return entries_.resize(first);
    if (takesTouch && entries_.size() == first) entries_.push_back({&object, nullptr, false});
    // Set after the loop, so that a graphic also gets what visuals behind it in the list did to
    // the look.
    for (std::size_t i = first; i < entries_.size(); i++)
        entries_[i].takesTouch = takesTouch, entries_[i].look = look;

    for (Object* child : object.children()) add(*child, look);
}

void Stage::draw(Device& device, bool live) const {
    if (withCanvases_) forgetPicturesLongUnseen();
    Painter painter(device);
    // What a canvas has drawn beside the camera's view would stay there for ever.
    if (const Bounds all{0, 0, int(look_.screen.x), int(look_.screen.y)}; look_.clip != all) {
        painter.begin({{1, 0}, {0, 1}, {0, 0}}, 1, all, true);
        painter.fill({{0, 0}, look_.screen}, {0, 0, 0, 1});
    }
    painter.begin({{1, 0}, {0, 1}, {0, 0}}, 1, look_.clip, true);
    painter.fill({{0, 0}, look_.screen}, background_);
    for (const Entry& entry : entries_) {
        if (!entry.graphic || entry.look.clip.empty() || entry.look.alpha <= 0) continue;
        Place place = entry.look.place(entry.graphic);
        Place before = std::exchange(entry.graphic->drawnAt_, place);
        // The place was stored before `sharp` shifts it, so rounding doesn't pass for movement.
        // What moves isn't rounded and glides instead of jumping from pixel to pixel.
        bool still = !live || before == place || before == Place();
        if (still) place = sharp(place, entry.graphic->area());
        painter.begin(place, entry.look.alpha, entry.look.clip, still);
        entry.graphic->draw(painter);
    }
}
