#include "engine/drawing/raster.h"

#include <glm/common.hpp>

#include <algorithm>
#include <cmath>
#include <vector>

namespace {

// Two pixels at a time, 16 bits for each of their parts. Compilers turn these into the chip's own vector
// steps.
using Bytes = std::uint8_t __attribute__((vector_size(16)));
using Parts = std::uint16_t __attribute__((vector_size(16)));
using Halves = std::uint64_t __attribute__((vector_size(16)));

Parts spread(std::uint64_t two) {
    Bytes bytes = Bytes(Halves{two, 0});
    return Parts(
        __builtin_shufflevector(bytes, Bytes{}, 0, 16, 1, 17, 2, 18, 3, 19, 4, 20, 5, 21, 6, 22, 7, 23));
}

std::uint64_t two(const Pixel* from) {
    std::uint64_t pixels;
    __builtin_memcpy(&pixels, from, 8);
    return pixels;
}

Parts load(const Pixel* from) { return spread(two(from)); }

void store(Pixel* to, Parts parts) {
    auto bytes = __builtin_convertvector(parts, std::uint8_t __attribute__((vector_size(8))));
    __builtin_memcpy(to, &bytes, 8);
}

Parts multiply(Parts a, Parts b) {  // as parts of 255, rounded
    Parts t = a * b + 128;
    return (t + (t >> 8)) >> 8;
}

Parts alphas(Parts p) { return __builtin_shufflevector(p, p, 3, 3, 3, 3, 7, 7, 7, 7); }

Parts both(Pixel color) { return spread(std::uint64_t(color) << 32 | color); }

constexpr Pixel white = 0xffffffff;

template <bool coloured>
void blendTwo(Pixel* to, const Pixel* from, Parts color) {
    std::uint64_t pixels = two(from);
    constexpr std::uint64_t opaque = 0xff000000ff000000;
    if (!pixels) return;
    if (!coloured && (pixels & opaque) == opaque) return void(__builtin_memcpy(to, &pixels, 8));
    Parts above = spread(pixels);
    if constexpr (coloured) above = multiply(above, color);
    store(to, above + multiply(load(to), 255 - alphas(above)));
}

template <bool coloured>
void blendRow(Pixel* to, const Pixel* from, int count, Parts color) {
    int i = 0;
    for (; i + 1 < count; i += 2) blendTwo<coloured>(to + i, from + i, color);
    if (i == count) return;
    Pixel last[2] = {from[i], 0}, below[2] = {to[i], 0};
    blendTwo<coloured>(below, last, color);
    to[i] = below[0];
}

void blend(Pixel* to, const Pixel* from, int count, Pixel color) {
    if (color == white) blendRow<false>(to, from, count, Parts{});
    else blendRow<true>(to, from, count, both(color));
}

// A place between two neighbouring pixels of the texture: the first, and how far of 256 it lies towards the
// second. Texels are counted in parts of 65536 from the first pixel's centre.
struct TexelPlace {
    int pixel;
    std::uint16_t part;

    TexelPlace(int texel, int first, int last) {
        texel = std::clamp(texel, first * 65536, last * 65536);
        pixel = std::min(texel >> 16, std::max(first, last - 1));
        part = std::uint16_t((texel - (pixel << 16)) >> 8);
    }
    static int fixed(float texel) { return int((std::clamp(texel, -16000.0f, 16000.0f) - 0.5f) * 65536); }

    Parts weights() const {  // four of the first, four of the second
        constexpr std::uint64_t each = 0x0001000100010001;
        return Parts(Halves{(256 - part) * each, part * each});
    }
};

// Two pixels, each mixed of a pair.
Parts mixPairs(Parts first, Parts second) {
    return (__builtin_shufflevector(first, second, 0, 1, 2, 3, 8, 9, 10, 11) +
            __builtin_shufflevector(first, second, 4, 5, 6, 7, 12, 13, 14, 15)) >>
           8;
}

Parts mix(Parts a, Parts b, std::uint16_t part) { return (a * std::uint16_t(256 - part) + b * part) >> 8; }

int firstCentreFrom(float edge) { return int(std::ceil(edge - 0.5f)); }

// The pixels of the texture that a quad may show: none of its neighbours shine in at the edges.
struct Part {
    int left, top, right, bottom;  // ends included
    Part(const Quad& quad, const PixelView& texture) {
        Vec2 low = quad.texel[0], high = quad.texel[0];
        for (Vec2 t : quad.texel) low = glm::min(low, t), high = glm::max(high, t);
        left = std::clamp(int(std::floor(low.x + 0.01f)), 0, texture.width - 1);
        top = std::clamp(int(std::floor(low.y + 0.01f)), 0, texture.height - 1);
        right = std::clamp(int(std::ceil(high.x - 0.01f)) - 1, left, texture.width - 1);
        bottom = std::clamp(int(std::ceil(high.y - 0.01f)) - 1, top, texture.height - 1);
    }
};

bool isUpright(const Quad& q) {
    auto along = [](float a, float b) { return std::abs(a - b) < 0.01f; };
    return along(q.corner[0].y, q.corner[1].y) && along(q.corner[1].x, q.corner[2].x) &&
           along(q.corner[2].y, q.corner[3].y) && along(q.corner[3].x, q.corner[0].x) &&
           along(q.texel[0].y, q.texel[1].y) && along(q.texel[1].x, q.texel[2].x) &&
           along(q.texel[2].y, q.texel[3].y) && along(q.texel[3].x, q.texel[0].x);
}

void drawUpright(const PixelView& target, const PixelView& texture, const Quad& quad, const Bounds& clip) {
    Vec2 from = quad.corner[0], to = quad.corner[2], texelFrom = quad.texel[0], texelTo = quad.texel[2];
    if (from.x > to.x) std::swap(from.x, to.x), std::swap(texelFrom.x, texelTo.x);
    if (from.y > to.y) std::swap(from.y, to.y), std::swap(texelFrom.y, texelTo.y);
    int left = std::max(clip.left, firstCentreFrom(from.x)),
        right = std::min(clip.right, firstCentreFrom(to.x));
    int top = std::max(clip.top, firstCentreFrom(from.y)),
        bottom = std::min(clip.bottom, firstCentreFrom(to.y));
    if (left >= right || top >= bottom) return;

    Vec2 step = (texelTo - texelFrom) / (to - from);
    Vec2 start = texelFrom + (Vec2(left, top) + 0.5f - from) * step;  // at the centre of the first pixel
    Part part(quad, texture);
    int count = right - left;

    Vec2 whole = glm::round(start - 0.5f);
    bool pixelForPixel = std::abs(step.x - 1) < 1e-3f && std::abs(step.y - 1) < 1e-3f &&
                         std::abs(start.x - 0.5f - whole.x) < 0.02f &&
                         std::abs(start.y - 0.5f - whole.y) < 0.02f && int(whole.x) >= part.left &&
                         int(whole.x) + count <= part.right + 1;
    if (pixelForPixel) {
        for (int y = top; y < bottom; y++) {
            int row = std::clamp(int(whole.y) + y - top, part.top, part.bottom);
            blend(target.row(y) + left, texture.row(row) + int(whole.x), count, quad.color);
        }
        return;
    }

    // Each row of the texture is stretched once, then two of them are mixed for each row of the screen.
    static thread_local std::vector<int> pixels;
    static thread_local std::vector<Parts> weights;
    static thread_local std::vector<Pixel> rows[2], mixed;
    int even = count + count % 2;
    pixels.resize(even), weights.resize(even);
    for (int i = 0; i < even; i++) {
        TexelPlace place(TexelPlace::fixed(start.x + float(i) * step.x), part.left, part.right);
        pixels[i] = place.pixel, weights[i] = place.weights();
    }
    for (auto* buffer : {&rows[0], &rows[1], &mixed}) buffer->resize(even);
    int stretched[2] = {-1, -1};
    auto stretch = [&](int y, int keep) {
        int slot = stretched[0] == y || (stretched[1] != y && stretched[0] != keep) ? 0 : 1;
        Pixel* out = rows[slot].data();
        if (stretched[slot] == y) return out;
        const Pixel* row = texture.row(y);
        for (int i = 0; i < even; i += 2)
            store(out + i,
                  mixPairs(load(row + pixels[i]) * weights[i], load(row + pixels[i + 1]) * weights[i + 1]));
        stretched[slot] = y;
        return out;
    };
    for (int y = top; y < bottom; y++) {
        TexelPlace place(TexelPlace::fixed(start.y + float(y - top) * step.y), part.top, part.bottom);
        const Pixel* row = stretch(place.pixel, place.pixel + 1);
        if (place.part) {
            const Pixel* next = stretch(place.pixel + 1, place.pixel);
            for (int i = 0; i < even; i += 2)
                store(&mixed[i], mix(load(row + i), load(next + i), place.part));
            row = mixed.data();
        }
        blend(target.row(y) + left, row, count, quad.color);
    }
}

void drawTurned(const PixelView& target, const PixelView& texture, const Quad& quad, const Bounds& clip) {
    // The texture's place at a point of the screen, from three corners that don't lie on one line.
    Vec2 origin = quad.corner[0], texelOrigin = quad.texel[0];
    Vec2 a = quad.corner[1] - origin, b = quad.corner[2] - origin;
    Vec2 ta = quad.texel[1] - texelOrigin, tb = quad.texel[2] - texelOrigin;
    float area = a.x * b.y - a.y * b.x;
    if (std::abs(area) < 1e-4f) {
        a = quad.corner[3] - origin, ta = quad.texel[3] - texelOrigin;
        area = a.x * b.y - a.y * b.x;
        if (std::abs(area) < 1e-4f) return;
    }
    Vec2 perX = (ta * b.y - tb * a.y) / area, perY = (tb * a.x - ta * b.x) / area;

    float low = quad.corner[0].y, high = low;
    for (Vec2 c : quad.corner) low = std::min(low, c.y), high = std::max(high, c.y);
    Part part(quad, texture);
    static thread_local std::vector<Pixel> row;
    int stepX = int(std::clamp(perX.x, -8000.0f, 8000.0f) * 65536);
    int stepY = int(std::clamp(perX.y, -8000.0f, 8000.0f) * 65536);
    int bottom = std::min(clip.bottom, firstCentreFrom(high));
    for (int y = std::max(clip.top, firstCentreFrom(low)); y < bottom; y++) {
        float centre = float(y) + 0.5f, from = 1e9f, to = -1e9f;
        for (int i = 0; i < 4; i++) {
            Vec2 p = quad.corner[i], q = quad.corner[(i + 1) % 4];
            if ((p.y <= centre) == (q.y <= centre)) continue;
            float x = p.x + (q.x - p.x) * (centre - p.y) / (q.y - p.y);
            from = std::min(from, x), to = std::max(to, x);
        }
        if (from > to) continue;
        int left = std::max(clip.left, firstCentreFrom(from)),
            right = std::min(clip.right, firstCentreFrom(to));
        if (left >= right) continue;
        int count = right - left, even = count + count % 2;
        row.resize(even);
        Vec2 texel = texelOrigin + (float(left) + 0.5f - origin.x) * perX + (centre - origin.y) * perY;
        int x = TexelPlace::fixed(texel.x), y0 = TexelPlace::fixed(texel.y);
        auto next = [&] {
            TexelPlace u(x, part.left, part.right), v(y0, part.top, part.bottom);
            x += stepX, y0 += stepY;
            const Pixel* upper = texture.row(v.pixel) + u.pixel;
            const Pixel* lower = v.part ? upper + texture.width : upper;
            return mix(load(upper), load(lower), v.part) * u.weights();
        };
        for (int i = 0; i < even; i += 2) {
            Parts first = next();
            store(&row[i], mixPairs(first, next()));
        }
        blend(target.row(y) + left, row.data(), count, quad.color);
    }
}

}  // namespace

Bounds Bounds::in(const Bounds& o) const {
    return {std::max(left, o.left), std::max(top, o.top), std::min(right, o.right),
            std::min(bottom, o.bottom)};
}

void rasterize(const PixelView& target, const PixelView& texture, std::span<const Quad> quads,
               const Bounds& clip) {
    Bounds inside = clip.in({0, 0, target.width, target.height});
    if (inside.empty() || texture.width < 1 || texture.height < 1) return;
    for (const Quad& quad : quads)
        if (quad.color)
            isUpright(quad) ? drawUpright(target, texture, quad, inside)
                            : drawTurned(target, texture, quad, inside);
}
