/*
 * Turns rectangles, sprites and stretched frames into textured quads in pixels and hands them to a
 * `Device` in batches. `begin` sets the place, alpha and clip for the calls after it; `fill`,
 * `sprite` and `frame` end in `quad`, which gathers until the texture or the clip changes or the
 * painter is destroyed. Waiting quads hold finished pixel positions and colours but share one
 * plain pointer to their texture, so that has to live until they are flushed. `Picture` is the
 * device that draws into memory.
 */
#include "engine/painter.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "engine/texture.h"

namespace {

// Scales the colour parts by the alpha and rounds, giving 0xAARRGGBB: red 1, green 0.5, blue 0 at
// alpha 0.5 becomes 0x80804000.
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

// Shared by all fills, so that fills in a row stay in one batch.
const Texture& whitePixel() {
    static auto white = Texture::create(1, 1, {0xffffffff});
    return *white;
}

}  // namespace

Vec2 Place::back(Vec2 pixel) const {
    // Solves `x * p.x + y * p.y = pixel - origin` by Cramer's rule. With x (2, 0), y (0, -2) and
    // origin (10, 10), pixel (14, 6) gives (2, 2).
    float area = x.x * y.y - x.y * y.x;
    if (area == 0) return Vec2(1e9f);  // seen from the side it covers nothing
    Vec2 d = pixel - origin;
    return Vec2(d.x * y.y - d.y * y.x, d.y * x.x - d.x * x.y) / area;
}

void Painter::begin(const Place& place, float alpha, const Clip& clip, bool still) {
    // What waits was drawn under the old clip and must go out before that is replaced. A new place
    // or alpha needs no flush, as `quad` has already worked them in.
    if (clip != clip_) flush();
    clip_ = clip;
    place_ = place;
    scale_ = std::sqrt(std::abs(place.x.x * place.y.y - place.x.y * place.y.x));
    alpha_ = alpha;
    still_ = still;
}

void Painter::quad(const Texture& texture, const std::array<Vec2, 4>& to, const std::array<Vec2, 4>& texels,
                   Color color, float density) {
    int halvings;
    const Texture& best = reduced(texture, density, halvings);
    if (&best != texture_) flush();
    texture_ = &best;

    Quad& quad = quads_.emplace_back();
    for (int i = 0; i < 4; i++) {
        quad.corner[i] = place_(to[i]);
        // `texels` refer to the full texture: in a copy halved twice, texel 40 lies at 10.
        quad.texel[i] = texels[i] / float(1 << halvings);
    }
    quad.color = premultiplied(color, alpha_);
}

void Painter::flush() {
    if (!quads_.empty()) device_.draw(*texture_, quads_, clip_);
    quads_.clear();
}

void Painter::fill(const Rect& to, Color color) {
    quad(whitePixel(), cornersOf({to.min.x, to.max.y}, {to.max.x, to.min.y}), cornersOf(Vec2(0), Vec2(1)),
         color);
}

void Painter::sprite(const Sprite& sprite, const Rect& to, Color color) {
    if (!sprite.texture) return;
    Vec2 pixels = to.size() * Vec2(glm::length(place_.x), glm::length(place_.y));
    // A part of 200 by 100 texels on 50 by 50 pixels has densities 4 and 2. The smaller one
    // counts, so the less shrunk direction keeps its detail. The lower bound avoids a division by
    // zero.
    Vec2 density = sprite.part.size() / glm::max(pixels, Vec2(0.01f));
    quad(*sprite.texture, cornersOf({to.min.x, to.max.y}, {to.max.x, to.min.y}),
         cornersOf(sprite.part.min, sprite.part.max), color, std::min(density.x, density.y));
}

void Painter::frame(const Sprite& sprite, const Rect& to, Color color) {
    if (!sprite.texture) return;
    // A frame smaller than its corners shrinks them.
    Vec2 size = to.size(), part = sprite.part.size();
    // A border of 50 texels at 100 per unit is 0.5 units wide; on a frame 0.5 high it is cut to
    // 0.25, so opposite corners meet but never overlap.
    float border = std::min({sprite.border, part.x / 2, part.y / 2});
    float units = std::min({border / sprite.pixelsPerUnit, size.x / 2, size.y / 2});
    float density = border > 0 && units > 0 ? border / (units * scale_) : 1;

    const float x[] = {to.min.x, to.min.x + units, to.max.x - units, to.max.x};
    const float y[] = {to.max.y, to.max.y - units, to.min.y + units, to.min.y};
    const float u[] = {sprite.part.min.x, sprite.part.min.x + border, sprite.part.max.x - border,
                       sprite.part.max.x};
    const float v[] = {sprite.part.min.y, sprite.part.min.y + border, sprite.part.max.y - border,
                       sprite.part.max.y};
    // Cells without any extent are skipped, such as the middle row when the corners meet.
    for (int row = 0; row < 3; row++)
        for (int column = 0; column < 3; column++)
            if (x[column] < x[column + 1] && y[row] > y[row + 1])
                quad(*sprite.texture, cornersOf({x[column], y[row]}, {x[column + 1], y[row + 1]}),
                     cornersOf({u[column], v[row]}, {u[column + 1], v[row + 1]}), color, density);
}

Picture::Picture(int width, int height, Color background)
    : texture_(std::make_unique<Texture>(width, height)) {
    std::ranges::fill(texture_->pixels().data, premultiplied(background, 1));
}

void Picture::draw(const Texture& texture, std::span<const Quad> quads, const Clip& clip) {
    rasterize(texture_->pixels().view, texture.pixels().view, quads, clip);
}
