#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <optional>
#include <string_view>

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;

// An axis-aligned rectangle; y runs up, so `min` is its bottom left corner.
struct Rect {
    Vec2 min{0};
    Vec2 max{0};

    static Rect at(Vec2 corner, Vec2 size) { return {corner, corner + size}; }
    Vec2 size() const { return max - min; }
    Vec2 centre() const { return (min + max) * 0.5f; }
    bool contains(Vec2 p) const { return p.x >= min.x && p.x <= max.x && p.y >= min.y && p.y <= max.y; }
};

// A colour with each part from 0 to 1.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    // Reads "#RGB", "#RRGGBB" or "#RRGGBBAA". Anything else is none, or white.
    static std::optional<Color> read(std::string_view text);
    static Color parse(std::string_view text) { return read(text).value_or(Color()); }
    Color withAlpha(float alpha) const { return {r, g, b, alpha}; }
    Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    bool operator==(const Color&) const = default;
};
