/*
 * Draws textured quads into pixels in memory, eight pixels at a time. `rasterize` narrows the clip
 * to the target and picks the code for the chip; each quad then goes to `drawUpright` or
 * `drawTurned`, which work out where in the texture the pixels of a row lie and give `blend` a
 * source of eight colours. Colours are expected with their alpha multiplied in. Places in the
 * texture are whole numbers, 65536 to a pixel, until `TexelPlaces` splits them into a pixel and a
 * share of 256.
 */
#include "engine/drawing/raster.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <utility>
#include <vector>

// All that follows is compiled into the two functions at the end: for chips with wide vectors, and for the others.
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Wpsabi"
#pragma clang attribute push([[gnu::always_inline]], apply_to = function)

namespace raster {
namespace {

using Eight = Pixel __attribute__((vector_size(32)));
using Ints = int __attribute__((vector_size(32)));
using Parts = std::uint16_t __attribute__((vector_size(32)));  // two for each of eight pixels
using Pairs = std::uint64_t __attribute__((vector_size(32)));

constexpr Ints counting{0, 1, 2, 3, 4, 5, 6, 7};
constexpr Pixel white = 0xffffffff;

template <class Vector = Eight>
Vector load(const void* from) {
    // Copied bytewise, since the address needn't be a multiple of 32.
    Vector vector;
    __builtin_memcpy(&vector, from, sizeof vector);
    return vector;
}
void store(void* to, Eight pixels) { __builtin_memcpy(to, &pixels, sizeof pixels); }

// With 16 bits for each part there is room to multiply.
Parts redAndBlue(Eight pixels) { return Parts(pixels) & 255; }
Parts alphaAndGreen(Eight pixels) { return Parts(pixels) >> 8; }
// Gives both 16-bit halves of a pixel the same factor; the numbers must be below 65536.
Parts twice(Eight numbers) { return Parts(numbers | numbers << 16); }
Eight fromHighBytes(Parts redAndBlue, Parts alphaAndGreen) {
    return Eight(redAndBlue >> 8 | (alphaAndGreen & 0xff00));
}

// As parts of 255, rounded.
Eight multiply(Eight pixels, Parts forRedAndBlue, Parts forAlphaAndGreen) {
    // Adding 128 here and the high byte below divides by 255 with rounding, without a division:
    // 255 * 255 + 128 = 65153, plus 254 is 65407, whose high byte is 255. That is the largest
    // case, so 16 bits suffice.
    const Parts low = redAndBlue(pixels) * forRedAndBlue + 128,
                high = alphaAndGreen(pixels) * forAlphaAndGreen + 128;
    return fromHighBytes(low + (low >> 8), high + (high >> 8));
}

// So many parts of 256 of the way from one to the other.
Eight mix(Eight from, Eight to, Parts part) {
    // `part` may be 0 to 256, ends included: 0 gives `from` and 256 gives `to` exactly, and 255 *
    // 256 still fits into 16 bits.
    const Parts rest = 256 - part;
    return fromHighBytes(redAndBlue(from) * rest + redAndBlue(to) * part,
                         alphaAndGreen(from) * rest + alphaAndGreen(to) * part);
}

// Each of eight pixels, mixed with its neighbour to the right.
Eight mixAlong(const Pixel* pixels, Ints places, Parts part) {
    // One load of 64 bits fetches a pixel together with its right neighbour.
    const auto pair = [&](int i) { return load<std::uint64_t>(pixels + places[i]); };
    // The odd order of the pairs lets the shuffles below stay within each half of 128 bits, which
    // AVX2 does in one cheap step, and still yields the pixels from 0 to 7.
    const auto a = Eight(Pairs{pair(0), pair(1), pair(4), pair(5)}),
               b = Eight(Pairs{pair(2), pair(3), pair(6), pair(7)});
    return mix(__builtin_shufflevector(a, b, 0, 2, 8, 10, 4, 6, 12, 14),
               __builtin_shufflevector(a, b, 1, 3, 9, 11, 5, 7, 13, 15), part);
}

// Lays over a row what `source(i)` gives for the eight pixels from its i-th on.
void blend(Pixel* row, int count, Pixel color, auto source) {
    const Eight colors = Eight{} + color;
    for (int i = 0; i < count; i += 8) {
        Eight above = source(i);
        // Clears what lies past the end. Eight pixels are still loaded and stored, so up to seven
        // beyond `count` are read and written back unchanged.
        if (count - i < 8) above &= Eight(counting < count - i);
        if (__builtin_reduce_or(above) == 0) continue;
        if (color != white) above = multiply(above, redAndBlue(colors), alphaAndGreen(colors));
        // 255 minus alpha: how much of the row shines through. If it is 0 for all eight, the row
        // needn't be read.
        const Eight clear = ~above >> 24;
        // Half transparent white (128 in each part) over 200 leaves 200 * 127 / 255 = 100 and
        // gives 228. The sum has no limit of its own: a part larger than its alpha could run over
        // into the next one.
        if (__builtin_reduce_or(clear) != 0) above += multiply(load(row + i), twice(clear), twice(clear));
        store(row + i, above);
    }
}

// Places between two neighbouring pixels of the texture: the first, and how far of 256 each lies towards the
// second. Texels are counted in parts of 65536 from the first pixel's centre.
struct TexelPlaces {
    Ints pixel;
    Parts part;

    TexelPlaces(Ints texels, int first, int last) {
        // Limited before splitting, so places outside the part repeat its edge pixel.
        texels = __builtin_elementwise_min(__builtin_elementwise_max(texels, Ints{} + first * 65536),
                                           Ints{} + last * 65536);
        // Stops one before the last, so that the neighbour still belongs to the part. With pixels
        // 0 to 3, 2.25 becomes pixel 2 and share 64, while 5 is limited to 3 and becomes pixel 2
        // and share 256, which is pixel 3 alone. If there is just one pixel, the share is 0.
        pixel = __builtin_elementwise_min(texels >> 16, Ints{} + std::max(first, last - 1));
        part = twice(Eight(texels - (pixel << 16)) >> 8);
    }
};

// Half a pixel is taken off because counting starts at a centre: 2.75 becomes 2.25 * 65536 =
// 147456. The limits keep the product within an int.
int fixedTexel(float texel) { return int((std::clamp(texel, -16000.0f, 16000.0f) - 0.5f) * 65536); }

// Eight texels in a row, from the i-th on. Those beyond the row's end may overflow: nobody sees them.
struct TexelLine {
    Pixel start, step;
    TexelLine(float first, float perPixel)
        : start(fixedTexel(first)), step(int(std::clamp(perPixel, -8000.0f, 8000.0f) * 65536)) {}
    // Reckoned with unsigned numbers, where overflow wraps around instead of being undefined;
    // negative steps come out right as well.
    Ints from(int i) const { return Ints(Eight(counting) * step + (start + Pixel(i) * step)); }
};

// A pixel belongs to a quad if its centre does. Starts and ends both use this, so quads that share
// an edge neither overlap nor leave a gap: at 10.3 one ends before pixel 10 and the next begins
// with it.
int firstCentreFrom(float edge) { return int(std::ceil(edge - 0.5f)); }

// The pixels of the texture that a quad may show: none of its neighbours shine in at the edges.
struct Part {
    int left, top, right, bottom;  // ends included
    Part(const Quad& quad, const PixelView& texture) {
        Vec2 low = quad.texel[0], high = quad.texel[0];
        for (Vec2 t : quad.texel) low = glm::min(low, t), high = glm::max(high, t);
        // The hundredth absorbs rounding errors: an edge at 64.004 still ends with pixel 63 and
        // doesn't let in pixel 64.
        left = std::clamp(int(std::floor(low.x + 0.01f)), 0, texture.width - 1);
        top = std::clamp(int(std::floor(low.y + 0.01f)), 0, texture.height - 1);
        right = std::clamp(int(std::ceil(high.x - 0.01f)) - 1, left, texture.width - 1);
        bottom = std::clamp(int(std::ceil(high.y - 0.01f)) - 1, top, texture.height - 1);
    }
};

bool isUpright(const Quad& q) {
    // Corners must run along x first, in the screen and in the texture. A quarter turn fails this
    // test and goes to `drawTurned`.
    auto along = [](float a, float b) { return std::abs(a - b) < 0.01f; };
    return along(q.corner[0].y, q.corner[1].y) && along(q.corner[1].x, q.corner[2].x) &&
           along(q.corner[2].y, q.corner[3].y) && along(q.corner[3].x, q.corner[0].x) &&
           along(q.texel[0].y, q.texel[1].y) && along(q.texel[1].x, q.texel[2].x) &&
           along(q.texel[2].y, q.texel[3].y) && along(q.texel[3].x, q.texel[0].x);
}

void drawUpright(const PixelView& target, const PixelView& texture, const Quad& quad, const Bounds& clip) {
    Vec2 from = quad.corner[0], to = quad.corner[2], texelFrom = quad.texel[0], texelTo = quad.texel[2];
    // Mirrored quads are put in order by swapping the texture's ends too; the step through the
    // texture then becomes negative.
    if (from.x > to.x) std::swap(from.x, to.x), std::swap(texelFrom.x, texelTo.x);
    if (from.y > to.y) std::swap(from.y, to.y), std::swap(texelFrom.y, texelTo.y);
    int left = std::max(clip.left, firstCentreFrom(from.x)),
        right = std::min(clip.right, firstCentreFrom(to.x));
    int top = std::max(clip.top, firstCentreFrom(from.y)),
        bottom = std::min(clip.bottom, firstCentreFrom(to.y));
    // Also catches quads without width or height, before the division by their size.
    if (left >= right || top >= bottom) return;

    Vec2 step = (texelTo - texelFrom) / (to - from);
    // With x from 10 to 20 showing texels 0 to 5 and a clip from 12 on, this is (12.5 - 10) * 0.5
    // = 1.25.
    Vec2 start = texelFrom + (Vec2(left, top) + 0.5f - from) * step;  // at the centre of the first pixel
    Part part(quad, texture);
    int count = right - left;

    // One pixel for the whole quad, as in a plain area: nothing to mix.
    if (part.left == part.right && part.top == part.bottom) {
        const Eight plain = Eight{} + texture.row(part.top)[part.left];
        for (int y = top; y < bottom; y++)
            blend(target.row(y) + left, count, quad.color, [&](int) { return plain; });
        return;
    }

    Vec2 whole = glm::round(start - 0.5f);
    // Unscaled and on whole pixels, rows can be taken as they are. Columns must lie wholly within
    // the part, for they aren't limited here as the rows are below.
    bool pixelForPixel = std::abs(step.x - 1) < 1e-3f && std::abs(step.y - 1) < 1e-3f &&
                         std::abs(start.x - 0.5f - whole.x) < 0.02f &&
                         std::abs(start.y - 0.5f - whole.y) < 0.02f && int(whole.x) >= part.left &&
                         int(whole.x) + count <= part.right + 1;
    if (pixelForPixel) {
        for (int y = top; y < bottom; y++) {
            const Pixel* row =
                texture.row(std::clamp(int(whole.y) + y - top, part.top, part.bottom)) + int(whole.x);
            blend(target.row(y) + left, count, quad.color, [&](int i) { return load(row + i); });
        }
        return;
    }

    // Each row of the texture is stretched once, then two of them are mixed for each row of the screen.
    static thread_local std::vector<Pixel> memory;
    // Rounded up to whole groups of eight, so 13 pixels take 16. The memory holds four such rows:
    // columns, shares and two stretched rows. It is kept for later calls on this thread and
    // doesn't shrink.
    const int length = (count + 7) / 8 * 8;
    memory.resize(std::max<std::size_t>(memory.size(), 4 * length));
    Pixel *const columns = memory.data(), *const parts = columns + length, *const rows = parts + length;
    const TexelLine along(start.x, step.x);
    // The columns are the same for each row of the screen, so they are worked out once.
    for (int i = 0; i < count; i += 8) {
        const TexelPlaces places(along.from(i), part.left, part.right);
        store(columns + i, Eight(places.pixel));
        store(parts + i, Eight(places.part));
    }
    // Which row of the texture each buffer holds. Even rows go into the first and odd ones into
    // the second, so a row and the one below it never displace each other. Enlarged four times, a
    // row is stretched once for about four rows of the screen.
    int kept[2] = {-1, -1};
    const auto stretched = [&](int y) {
        Pixel* const out = rows + y % 2 * length;
        if (std::exchange(kept[y % 2], y) == y) return out;
        const Pixel* const row = texture.row(y);
        for (int i = 0; i < count; i += 8)
            store(out + i, mixAlong(row, load<Ints>(columns + i), load<Parts>(parts + i)));
        return out;
    };
    for (int y = top; y < bottom; y++) {
        const TexelPlaces down(Ints{} + fixedTexel(start.y + float(y - top) * step.y), part.top, part.bottom);
        const Pixel* const upper = stretched(down.pixel[0]);
        // With a share of 0 the next row isn't fetched; it could lie outside the part.
        const Pixel* const lower = down.part[0] ? stretched(down.pixel[0] + 1) : upper;
        blend(target.row(y) + left, count, quad.color,
              [&](int i) { return mix(load(upper + i), load(lower + i), down.part); });
    }
}

void drawTurned(const PixelView& target, const PixelView& texture, const Quad& quad, const Bounds& clip) {
    // The texture's place at a point of the screen, from three corners that don't lie on one line.
    Vec2 origin = quad.corner[0], texelOrigin = quad.texel[0];
    // One linear mapping serves the whole quad, so it fits parallelograms; the texel of the corner
    // left out isn't looked at.
    Vec2 a = quad.corner[1] - origin, b = quad.corner[2] - origin;
    Vec2 ta = quad.texel[1] - texelOrigin, tb = quad.texel[2] - texelOrigin;
    float area = a.x * b.y - a.y * b.x;
    if (std::abs(area) < 1e-4f) {
        // The first three corners lie on one line, so the fourth replaces the second. If that has
        // no area either, nothing is drawn.
        a = quad.corner[3] - origin, ta = quad.texel[3] - texelOrigin;
        area = a.x * b.y - a.y * b.x;
        if (std::abs(area) < 1e-4f) return;
    }
    // How far the place in the texture moves for one pixel to the right and for one down.
    Vec2 perX = (ta * b.y - tb * a.y) / area, perY = (tb * a.x - ta * b.x) / area;

    float low = quad.corner[0].y, high = low;
    for (Vec2 c : quad.corner) low = std::min(low, c.y), high = std::max(high, c.y);
    Part part(quad, texture);
    // The texture shifted by one row, so that the same index finds the pixel beneath. For a part
    // of one row the share downwards is 0, and what is read here doesn't count.
    const Pixel* const below = texture.row(part.top < part.bottom ? 1 : 0);
    int bottom = std::min(clip.bottom, firstCentreFrom(high));
    for (int y = std::max(clip.top, firstCentreFrom(low)); y < bottom; y++) {
        float centre = float(y) + 0.5f, from = 1e9f, to = -1e9f;
        for (int i = 0; i < 4; i++) {
            Vec2 p = quad.corner[i], q = quad.corner[(i + 1) % 4];
            // Edges that don't cross the line of centres are left out, level ones among them, so
            // the division below never meets 0. The row is then filled from the leftmost to the
            // rightmost crossing, which suits shapes without a notch.
            if ((p.y <= centre) == (q.y <= centre)) continue;
            float x = p.x + (q.x - p.x) * (centre - p.y) / (q.y - p.y);
            from = std::min(from, x), to = std::max(to, x);
        }
        if (from > to) continue;
        int left = std::max(clip.left, firstCentreFrom(from)),
            right = std::min(clip.right, firstCentreFrom(to));
        if (left >= right) continue;
        Vec2 texel = texelOrigin + (float(left) + 0.5f - origin.x) * perX + (centre - origin.y) * perY;
        const TexelLine along(texel.x, perX.x), down(texel.y, perX.y);
        blend(target.row(y) + left, right - left, quad.color, [&](int i) {
            const TexelPlaces u(along.from(i), part.left, part.right), v(down.from(i), part.top, part.bottom);
            // Counts on rows that follow each other without gaps, `width` pixels each.
            const Ints places = v.pixel * texture.width + u.pixel;
            return mix(mixAlong(texture.pixels, places, u.part), mixAlong(below, places, u.part), v.part);
        });
    }
}

void drawQuad(const PixelView& target, const PixelView& texture, const Quad& quad, const Bounds& clip) {
    isUpright(quad) ? drawUpright(target, texture, quad, clip) : drawTurned(target, texture, quad, clip);
}

#pragma clang attribute pop

// Stands after the pop, so this stays a function of its own while everything it calls is inlined
// and compiled for AVX2. `drawNarrow` gets the same code with the chip's basic instructions.
[[gnu::target("avx2")]] void drawWide(const PixelView& target, const PixelView& texture, const Quad& quad,
                                      const Bounds& clip) {
    drawQuad(target, texture, quad, clip);
}
void drawNarrow(const PixelView& target, const PixelView& texture, const Quad& quad, const Bounds& clip) {
    drawQuad(target, texture, quad, clip);
}

}  // namespace
}  // namespace raster

#pragma clang diagnostic pop

// Bounds that don't meet give a left beyond the right, or a top beyond the bottom, which `empty`
// reports.
Bounds Bounds::in(const Bounds& o) const {
    return {std::max(left, o.left), std::max(top, o.top), std::min(right, o.right),
            std::min(bottom, o.bottom)};
}

void rasterize(const PixelView& target, const PixelView& texture, std::span<const Quad> quads,
               const Bounds& clip) {
    // The drawing functions check no edges of the target themselves; they rely on this clip.
    Bounds inside = clip.in({0, 0, target.width, target.height});
    if (inside.empty() || texture.width < 1 || texture.height < 1) return;
    const auto draw = __builtin_cpu_supports("avx2") ? raster::drawWide : raster::drawNarrow;
    // Colour 0 would add nothing and hide nothing.
    for (const Quad& quad : quads)
        if (quad.color) draw(target, texture, quad, inside);
}
