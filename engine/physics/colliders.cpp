/*
 * Describes the outlines of colliders in the units of their objects, as a radius and a list of
 * polygon pieces, from which the simulation builds its fixtures. The offset `centre` is not
 * included; it is added when the fixtures are built.
 */
#include <algorithm>
#include <glm/geometric.hpp>
#include <sstream>

#include "engine/physics/physics.h"

REGISTER_COMPONENT(BoxCollider);
REGISTER_COMPONENT(CircleCollider);
REGISTER_COMPONENT(PolygonCollider);
REGISTER_COMPONENT(StrokeCollider);

Body* Collider::body() const { return object().inParents<Body>(); }

Collider::Outline BoxCollider::outline() const {
    const Vec2 half = box.get() / 2.0f;
    return {0, {{-half, {half.x, -half.y}, half, {-half.x, half.y}}}};
}

Collider::Outline PolygonCollider::outline() const {
    std::string numbers = corners;
    std::ranges::replace(numbers, ',', ' ');
    std::istringstream text(numbers);
    std::vector<Vec2> piece;
    // "0 0, 1 0, 1 1" gives three corners. Reading stops at the first thing that is no number, and
    // an x without its y is dropped.
    for (Vec2 corner; text >> corner.x >> corner.y;) piece.push_back(corner);
    return {0, {piece}};
}

void StrokeCollider::setPath(std::vector<Vec2> points, float width) {
    points_ = std::move(points);
    width_ = width;
    // Drops the old fixtures; the new path counts once the simulation builds them again.
    reshape();
}

Collider::Outline StrokeCollider::outline() const {
    constexpr float shortest = 0.005f;
    Outline band;
    for (std::size_t i = 1; i < points_.size(); ++i) {
        const Vec2 from = points_[i - 1], to = points_[i];
        const float length = glm::distance(from, to);
        // Also keeps the division by `length` below away from zero.
        if (length < shortest) continue;
        // Half the width, at right angles to the segment: (0, 0) to (2, 0) with width 0.5 gives
        // (0, 0.25).
        const Vec2 side = Vec2(from.y - to.y, to.x - from.x) * (width_ / 2 / length);
        band.pieces.push_back({from - side, to - side, to + side, from + side});
    }
    return band;
}
