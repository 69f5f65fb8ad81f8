/*
 * Draws a line with one small picture of a soft disc. The disc itself makes the round ends and
 * joints, and its middle column, pulled along a segment, makes the straight parts. draw() walks
 * the segments, whole or cut into dashes, and each piece closes with a dot at its far end, so only
 * its start needs one from draw().
 */
#include "engine/widgets/stroke.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "engine/drawing/painter.h"

REGISTER_COMPONENT(Stroke);

namespace {

// A disc with a soft rim, and room for that around it. Its middle column is a cut through the line.
constexpr float nibPixels = 16, nibRadius = 6;

const Texture& nib() {
    static const auto disc = [] {
        std::vector<std::uint32_t> pixels;
        for (float y = 0.5f; y < nibPixels; ++y)
            for (float x = 0.5f; x < nibPixels; ++x) {
                const float inside = nibRadius + 0.5f - glm::distance(Vec2(x, y), Vec2(nibPixels / 2));
                pixels.push_back(static_cast<std::uint32_t>(std::clamp(inside, 0.0f, 1.0f) * 255) << 24 |
                                 0xffffff);
            }
        return Texture::create(int(nibPixels), int(nibPixels), pixels);
    }();
    return *disc;
}

}  // namespace

void Stroke::draw(Painter& painter) {
    if (dash <= 0 && !points.empty()) drawDot(painter, points.front());
    float before = 0;  // the length up to this segment
    for (std::size_t i = 1; i < points.size(); ++i) {
        const Vec2 from = points[i - 1], to = points[i];
        const float length = glm::distance(from, to);
        if (!(length > 0)) continue;
        if (dash <= 0) {
            drawPiece(painter, from, to);
            continue;
        }
        const auto at = [&](float way) { return from + (to - from) * std::clamp(way / length, 0.0f, 1.0f); };
        // The pattern runs on round corners: with a dash of 1 and a length of 2.5 before, start is
        // -0.5, so the dash begun on the last segment goes on to 0.5 here.
        for (float start = -std::fmod(before, 2 * dash); start < length; start += 2 * dash) {
            // This dash ended before the corner; at most its gap reaches in here.
            if (start + dash <= 0) continue;
            drawDot(painter, at(start));
            drawPiece(painter, at(start), at(start + dash));
        }
        before += length;
    }
}

void Stroke::drawPiece(Painter& painter, Vec2 from, Vec2 to) const {
    if (from == to) return;
    const Vec2 along = glm::normalize(to - from) * (width * nibPixels / nibRadius / 4),
               side(-along.y, along.x);
    constexpr float middle = nibPixels / 2;
    painter.quad(nib(), {from + side, to + side, to - side, from - side},
                 {Vec2(middle - 0.5f, 0), Vec2(middle + 0.5f, 0), Vec2(middle + 0.5f, nibPixels),
                  Vec2(middle - 0.5f, nibPixels)},
                 color);
    drawDot(painter, to);
}

void Stroke::drawDot(Painter& painter, Vec2 at) const {
    // The disc fills 6 of the 8 pixels from the middle, so the square is larger than the line: for
    // a width of 3, half is 2 and the disc gets a radius of 1.5.
    const float half = width * nibPixels / nibRadius / 4;
    painter.quad(nib(), {at + Vec2(-half, half), at + half, at + Vec2(half, -half), at - half},
                 {Vec2(0), Vec2(nibPixels, 0), Vec2(nibPixels), Vec2(0, nibPixels)}, color);
}
