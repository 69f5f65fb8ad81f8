/*
 * Draws pictures, plain rectangles, bars, clocks and covers with a hole. Image::draw() picks the
 * way in a fixed order: a hole comes before any sprite, then an image without a sprite, then the
 * fill. The shape of the picture is fitted before the fill cuts it, so a bar fills the picture and
 * not the room around it. covers() follows the same hole, so a point inside it doesn't count as on
 * the image.
 */
#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/assets/atlases.h"
#include "engine/drawing/painter.h"
#include "engine/widgets/widgets.h"

REGISTER_COMPONENT(Image);
REGISTER_COMPONENT(SpriteView);
REGISTER_COMPONENT(Touchable);

Rect Graphic::area() const { return object().rect(); }

void Image::setSprite(const Ref<Sprite>& value) {
    sprite = value;
    // Even for an empty value: from now on a missing sprite means nothing to draw, not a plain
    // rectangle.
    hadSprite_ = true;
}

void Image::setSprite(std::string_view name) { setSprite(AtlasRegistry::find(name)); }
// Asks for NaN by itself, as clamp would let it through.
void Image::setFill(float amount) { fill = std::isnan(amount) ? 0 : std::clamp(amount, 0.0f, 1.0f); }

void Image::setNativeSize() {
    if (sprite.get()) object().setSize(sprite.get()->size());
}

namespace {

// The part of the rectangle that a fill shows.
Rect filled(Rect whole, const std::string& from, float amount) {
    Vec2 size = whole.size() * amount;
    if (from == "left") whole.max.x = whole.min.x + size.x;
    if (from == "right") whole.min.x = whole.max.x - size.x;
    if (from == "bottom") whole.max.y = whole.min.y + size.y;
    if (from == "top") whole.min.y = whole.max.y - size.y;
    return whole;
}

Rect fitted(const Rect& room, Vec2 shape) {
    Vec2 size = room.size();
    // The smaller of both ratios, so that all of it fits: a shape of 200 by 100 in a room of 100
    // by 100 gets 0.5 and becomes 100 by 50. The lower limit avoids a division by zero.
    float scale = std::min(size.x / std::max(shape.x, 0.01f), size.y / std::max(shape.y, 0.01f));
    return Rect::at(room.centre() - shape * scale / 2.0f, shape * scale);
}

}  // namespace

void Image::draw(Painter& painter) {
    const Sprite* picture = sprite.get().get();
    hadSprite_ |= picture != nullptr;
    Rect to = area();
    if (hole_.half != Vec2(0)) return drawAroundHole(painter, to);
    if (!picture) {
        if (!hadSprite_) painter.fill(filled(to, fillFrom, fill), color);
        return;
    }
    if (gray) picture = &picture->gray();
    if (keepShape) to = fitted(to, picture->size());
    if (fill >= 1) return painter.sprite(*picture, to, color);
    if (fill <= 0) return;
    if (fillFrom.get() == "clock") return drawClock(painter, *picture, to, color);

    // A bar keeps its round end, as long as there is room for it.
    Rect part = filled(to, fillFrom, fill), whole = part;
    // Both borders together, in units. With 32 of them and a bar filled to 10, the sprite is laid
    // out 32 wide and shown for 10, so its ends aren't squeezed. A sprite without a border is laid
    // out over the full bar and cut.
    float ends = 2 * picture->border / picture->pixelsPerUnit;
    Vec2 least = glm::min(to.size(), glm::max(part.size(), Vec2(ends)));
    if (fillFrom.get() == "left") whole.max.x = whole.min.x + least.x;
    if (fillFrom.get() == "right") whole.min.x = whole.max.x - least.x;
    if (fillFrom.get() == "bottom") whole.max.y = whole.min.y + least.y;
    if (fillFrom.get() == "top") whole.min.y = whole.max.y - least.y;
    painter.sprite(*picture, picture->border > 0 ? whole : to, color, part);
}

// From the top round to the right, in triangles that meet in the centre.
void Image::drawClock(Painter& painter, const Sprite& sprite, const Rect& to, Color color) const {
    const float quarter = 1.5707963f;
    float end = fill * 4 * quarter;
    auto edge = [](float angle) {  // of a square from -1 to 1
        Vec2 d(std::sin(angle), std::cos(angle));
        // Pushes the point on the circle out to the square, so that 45 degrees gives the corner
        // (1, 1).
        return d / std::max(std::abs(d.x), std::abs(d.y));
    };
    auto point = [&](Vec2 p) { return to.centre() + p * to.size() / 2.0f; };
    auto texel = [&](Vec2 p) { return sprite.part.centre() + Vec2(p.x, -p.y) * sprite.part.size() / 2.0f; };
    float density = sprite.part.size().x / std::max(to.size().x * painter.scale(), 0.01f);
    // The steps end at the corners, at 45, 135, 225 and 315 degrees, and at the full turn, so each
    // triangle has a straight outer side. A fill of 0.25 takes two: up to 45 degrees, and on to
    // 90.
    for (float from = 0, next = quarter / 2; from < end;
         from = next, next = std::min(next + quarter, 4 * quarter)) {
        Vec2 a = edge(from), b = edge(std::min(next, end));
        // The last corner is given twice, which makes a triangle of the quad.
        painter.quad(*sprite.texture, {point({0, 0}), point(a), point(b), point(b)},
                     {texel({0, 0}), texel(a), texel(b), texel(b)}, color, density);
    }
}

namespace {

// A white square without the circle in it.
const Sprite& ring() {
    static auto texture = [] {
        const int size = 256;
        const float radius = size / 2.0f;
        std::vector<std::uint32_t> argb;
        for (int y = 0; y < size; y++)
            for (int x = 0; x < size; x++) {
                // Clear up to 126.5 texels from the centre and full from 127.5, which leaves a
                // soft edge one texel wide.
                float out = std::hypot(float(x) + 0.5f - radius, float(y) + 0.5f - radius) - radius + 1.5f;
                argb.push_back(std::uint32_t(std::clamp(out, 0.0f, 1.0f) * 255) << 24 | 0xffffff);
            }
        return Texture::create(size, size, argb);
    }();
    static auto sprite = Sprite::of(*texture);
    return *sprite;
}

}  // namespace

void Image::drawAroundHole(Painter& painter, const Rect& to) const {
    // Limited to the image, or the four rectangles around it would reach beyond it or overlap.
    Rect hole{glm::clamp(hole_.centre - hole_.half, to.min, to.max),
              glm::clamp(hole_.centre + hole_.half, to.min, to.max)};
    painter.fill({to.min, {to.max.x, hole.min.y}}, color);
    painter.fill({{to.min.x, hole.max.y}, to.max}, color);
    painter.fill({{to.min.x, hole.min.y}, {hole.min.x, hole.max.y}}, color);
    painter.fill({{hole.max.x, hole.min.y}, {to.max.x, hole.max.y}}, color);
    if (hole_.round)
        painter.sprite(ring(), Rect::at(hole_.centre - hole_.half, hole_.half * 2.0f), color, hole);
}

bool Image::covers(Vec2 point) const {
    // In halves of the hole, so its edge lies at 1. Without a hole the point counts as outside, at
    // 2.
    Vec2 from = hole_.half == Vec2(0) ? Vec2(2) : (point - hole_.centre) / glm::max(hole_.half, Vec2(0.01f));
    bool inHole = hole_.round ? glm::length(from) < 1 : std::max(std::abs(from.x), std::abs(from.y)) < 1;
    return !inHole && area().contains(point);
}

void SpriteView::draw(Painter& painter) {
    if (const Sprite* picture = sprite.get().get())
        painter.sprite(gray ? picture->gray() : *picture, area(), color);
}

Rect SpriteView::area() const {
    const Sprite* picture = sprite.get().get();
    // From the sprite and its pivot, not from the object's rectangle: 100 by 50 with the pivot at
    // (0.5, 0) begins at (-50, 0).
    Vec2 size = picture ? picture->size() : Vec2(0);
    return picture ? Rect::at(-picture->pivot * size, size) : Rect{};
}
