/*
 * Turns places in three dimensions into flat parallelograms that the stage can draw like anything
 * else. `Perspective::shape` keeps the matrices and the focal length, and `project` uses them to
 * rewrite the `Look` of each `Projected` below. The lens must therefore be shaped before its
 * descendants, as the stage's walk from parent to child does.
 */
#include "engine/drawing/perspective.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>
#include <glm/trigonometric.hpp>

#include "engine/drawing/stage.h"

REGISTER_COMPONENT(Perspective);
REGISTER_COMPONENT(Projected);

void Perspective::shape(Look& look) const {
    plane_ = look.world;
    toCamera_ = glm::inverse(camera->matrix()) * glm::inverse(plane_);
    focalLength_ = object().size().x / 2 / std::tan(glm::radians(fieldOfView.get()) / 2);
}

void Perspective::project(Look& look, bool lies) const {
    const float nearest = lies ? 2.0f : 0.5f;  // a parallelogram that lies close by would cover the screen
    constexpr float pictureUnit = 0.01f;
    constexpr int ordersOfAKind = 10'000;
    const glm::mat4 seen = toCamera_ * look.world;
    const Vec3 at = seen[3];
    if (!(at.z > nearest && at.z < haze->y)) {
        look.alpha = 0;
        return;
    }

    const float scale = focalLength_ / at.z;
    // How the projected point moves per step along an axis, taken at the node's origin; the whole
    // picture keeps this one slope.
    const auto onPlane = [&](Vec3 axis) { return Vec2(axis) - Vec2(at) * axis.z / at.z; };
    const Vec2 right = lies ? onPlane(seen[0]) : Vec2(glm::length(Vec3(seen[0])), 0);
    const Vec2 up = lies ? onPlane(seen[2]) : Vec2(0, glm::length(Vec3(seen[1])));
    look.world = plane_ * glm::mat4(glm::vec4(right * scale * pictureUnit, 0, 0),
                                    glm::vec4(up * scale * pictureUnit, 0, 0), glm::vec4(0),
                                    glm::vec4(Vec2(at) * scale, 0, 1));
    look.alpha *= 1 - glm::smoothstep(haze->x, haze->y, at.z);
    // Nearer means later: with `haze->y` 40, distance 10 adds 7,500 for what lies and 17,500 for
    // what stands.
    look.order += (lies ? 0 : ordersOfAKind) + static_cast<int>(ordersOfAKind * (1 - at.z / haze->y));
}

void Projected::shape(Look& look) const {
    if (!lens_) lens_ = object().inParents<Perspective>();
    if (lens_) lens_->project(look, lies);
}
