#pragma once

#include <span>

#include "engine/assets/pixels.h"
#include "engine/base/math.h"

// A piece of a texture on the screen: its corners in turn, each with the texture's pixel that lies there.
struct Quad {
    Vec2 corner[4];  // pixels of the screen, y down
    Vec2 texel[4];
    Pixel color;
};

// Whole pixels, the ends left out.
struct Bounds {
    int left = 0, top = 0, right = 0, bottom = 0;
    bool operator==(const Bounds&) const = default;
    bool empty() const { return left >= right || top >= bottom; }
    Bounds in(const Bounds& o) const;
};

// Draws without a graphics chip. SDL can do that too, but takes three to ten times as long for pictures that
// are coloured, scaled or turned, and then shows the nearest pixel instead of a mixture.
void rasterize(const PixelView& target, const PixelView& texture, std::span<const Quad> quads,
               const Bounds& clip);
