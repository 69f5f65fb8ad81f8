/*
 * Turns fills, sprites and letters, given in an object's units, into coloured quads in pixels and
 * passes them to a device in batches. begin() sets the place, alpha and clip for the calls that
 * follow. quad() and letter() drop what can't be seen, and add() collects the rest for as long as
 * the texture stays the same. Only finish() draws the collected quads, so it has to run before the
 * texture or the clip changes. Picture takes such batches and rasterizes them into a texture of
 * its own.
 */
#include "engine/drawing/painter.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/assets/texture.h"

namespace {

// Alpha lies in the top byte, then red, green and blue, each already multiplied by it: orange (1,
// 0.5, 0) at half alpha gives 0x80804000. No part can exceed the alpha.
Pixel premultiplied(Color color, float alpha) {
    float a = std::clamp(color.a * alpha, 0.0f, 1.0f);
    auto part = [&](float value, int shift) {
        return Pixel(std::clamp(value, 0.0f, 1.0f) * a * 255 + 0.5f) << shift;
    };
    return Pixel(a * 255 + 0.5f) << 24 | part(color.r, 16) | part(color.g, 8) | part(color.b, 0);
}

// The corners in turn; `y` of the first two is the upper edge.
std::array<Vec2, 4> cornersOf(Vec2 topLeft, Vec2 bottomRight) {
    return {topLeft, Vec2(bottomRight.x, topLeft.y), bottomRight, Vec2(topLeft.x, bottomRight.y)};
}

const Texture& whitePixel() {
    static auto white = Texture::create(1, 1, {0xffffffff});
    return *white;
}

}  // namespace

Vec2 Place::back(Vec2 pixel) const {
    // The determinant of the two axes. With x (2, 0), y (0, -2) and origin (100, 100) it is -4,
    // and pixel (110, 90) leads back to the point (5, 5).
    float area = x.x * y.y - x.y * y.x;
    if (area == 0) return Vec2(1e9f);  // seen from the side it covers nothing
    Vec2 d = pixel - origin;
    return Vec2(d.x * y.y - d.y * y.x, d.y * x.x - d.x * x.y) / area;
}

void Painter::begin(const Place& place, float alpha, const Bounds& clip, bool still) {
    // The waiting quads belong to the old clip. A new place needs no such step, since their
    // corners are pixels already.
    if (clip != clip_) finish();
    clip_ = clip;
    place_ = place;
    // The side of a square as large as one unit's area on the screen: 2 by 8 pixels give 4.
    scale_ = std::sqrt(std::abs(place.x.x * place.y.y - place.x.y * place.y.x));
    alpha_ = alpha;
    still_ = still;
}

void Painter::quad(const Texture& texture, const std::array<Vec2, 4>& to, const std::array<Vec2, 4>& texels,
                   Color color, float density) {
    Quad quad{{}, {}, premultiplied(color, alpha_)};
    std::ranges::transform(to, quad.corner, place_);
    if (!shows(quad)) return;  // and so isn't decoded either

    int halvings;
    const Texture& best = reduced(texture, density, halvings);
    // Texels are given for the full texture, so they shrink with it: after two halvings 100
    // becomes 25.
    for (int i = 0; i < 4; i++) quad.texel[i] = texels[i] / float(1 << halvings);
    add(best, quad);
}

// A letter in its own size stands on whole pixels, so that it is sharp; while its text moves, all move alike.
void Painter::letter(const Glyph& glyph, Vec2 pen, float unit, Color color) {
    Vec2 size = glyph.part.size();
    // Neither turned nor skewed, and one pixel of the glyph within a hundredth of one on the
    // screen.
    bool ownSize = place_.x.y == 0 && place_.y.x == 0 && std::abs(unit * place_.x.x - 1) < 0.01f;
    if (!ownSize) {
        Vec2 corner = pen + Vec2(glyph.corner.x, -glyph.corner.y) * unit;
        return quad(*glyph.page, cornersOf(corner, corner + Vec2(size.x, -size.y) * unit),
                    cornersOf(glyph.part.min, glyph.part.max), color);
    }
    // Standing text rounds each pen to a whole pixel. Moving text rounds only the distance from
    // its origin, so its letters keep their spacing: with origin 10.3 and a pen at 15.7, the
    // letter goes to 15.3 instead of 16.
    Vec2 at = place_(pen), base = still_ ? Vec2(0) : place_.origin;
    Vec2 corner = glm::round(at - base) + base + glyph.corner;
    auto corners = cornersOf(corner, corner + size), texels = cornersOf(glyph.part.min, glyph.part.max);
    Quad quad{{}, {}, premultiplied(color, alpha_)};
    std::ranges::copy(corners, quad.corner);
    std::ranges::copy(texels, quad.texel);
    if (shows(quad)) add(*glyph.page, quad);
}

bool Painter::shows(const Quad& quad) const {
    // Compares the box around the corners, so a turned quad just outside the clip may still pass.
    // A colour of 0 is fully transparent.
    Vec2 low = quad.corner[0], high = low;
    for (Vec2 c : quad.corner) low = glm::min(low, c), high = glm::max(high, c);
    return quad.color != 0 && high.x > float(clip_.left) && low.x < float(clip_.right) &&
           high.y > float(clip_.top) && low.y < float(clip_.bottom);
}

void Painter::add(const Texture& texture, const Quad& quad) {
    // Has to come before texture_ changes, because finish() draws the waiting quads with it.
    if (&texture != texture_) finish();
    texture_ = &texture;
    quads_.push_back(quad);
}

void Painter::finish() {
    if (!quads_.empty()) device_.draw(*texture_, quads_, clip_);
    quads_.clear();
}

void Painter::fill(const Rect& to, Color color) {
    quad(whitePixel(), cornersOf({to.min.x, to.max.y}, {to.max.x, to.min.y}), cornersOf(Vec2(0), Vec2(1)),
         color);
}

// `texels` runs down, so its `min` belongs to the upper left of `to`.
void Painter::piece(const Texture& texture, Rect to, Rect texels, Color color, float density,
                    const Rect& within) {
    // Cuts the rectangle to `within` and the texels in proportion: if 20 texels cover 10 units and
    // only the left 5 remain, the texels end at 10. An empty rectangle leaves here, before the
    // division by its size.
    Vec2 from = glm::max(to.min, within.min), end = glm::min(to.max, within.max);
    if (from.x >= end.x || from.y >= end.y) return;
    Vec2 step = texels.size() / to.size();
    texels = {texels.min + Vec2(from.x - to.min.x, to.max.y - end.y) * step,
              texels.max - Vec2(to.max.x - end.x, from.y - to.min.y) * step};
    quad(texture, cornersOf({from.x, end.y}, {end.x, from.y}), cornersOf(texels.min, texels.max), color,
         density);
}

void Painter::sprite(const Sprite& sprite, const Rect& to, Color color, const Rect& within) {
    if (!sprite.texture) return;
    Vec2 size = to.size(), part = sprite.part.size();
    if (sprite.border <= 0) {
        Vec2 pixels = glm::max(size * Vec2(glm::length(place_.x), glm::length(place_.y)), Vec2(0.01f));
        // Texels for a pixel, from the axis that is shrunk less: 200 texels over 50 pixels give 4.
        float density = std::min(part.x / pixels.x, part.y / pixels.y);
        return piece(*sprite.texture, to, sprite.part, color, density, within);
    }

    // A frame smaller than its corners shrinks them.
    float border = std::min({sprite.border, part.x / 2, part.y / 2});
    // The border in units, at most half of each side so that opposite corners don't overlap. A
    // border of 20 in a width of 30 becomes 15, and piece() drops the middle column, which has no
    // width left.
    float units = std::min({border / sprite.pixelsPerUnit, size.x / 2, size.y / 2});
    // Measured on the corners, which aren't stretched, and used for all nine pieces.
    float density = border / std::max(units * scale_, 0.01f);
    const float x[] = {to.min.x, to.min.x + units, to.max.x - units, to.max.x};
    const float y[] = {to.max.y, to.max.y - units, to.min.y + units, to.min.y};
    const float u[] = {sprite.part.min.x, sprite.part.min.x + border, sprite.part.max.x - border,
                       sprite.part.max.x};
    const float v[] = {sprite.part.min.y, sprite.part.min.y + border, sprite.part.max.y - border,
                       sprite.part.max.y};
    // Corners keep their size, edges stretch along one axis and the middle along both. Rows run
    // from the top, for y and v alike.
    for (int row = 0; row < 3; row++)
        for (int column = 0; column < 3; column++)
            piece(*sprite.texture, {{x[column], y[row + 1]}, {x[column + 1], y[row]}},
                  {{u[column], v[row]}, {u[column + 1], v[row + 1]}}, color, density, within);
}

Picture::Picture(int width, int height, Color background)
    : texture_(std::make_unique<Texture>(width, height)) {
    std::ranges::fill(texture_->pixels().data, premultiplied(background, 1));
}

void Picture::draw(const Texture& texture, std::span<const Quad> quads, const Bounds& clip) {
    rasterize(texture_->pixels().view, texture.pixels().view, quads, clip);
}
