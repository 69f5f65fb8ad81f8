/*
 * Bends the even course of a tween, either by a named ease or by a curve through given points, and
 * reads both from text. The small functions each hold one basic shape; ease derives the others
 * from them by mirroring: an Out form is 1 - in(1 - t), and inOut joins both halves.
 */
#include <algorithm>
#include <cmath>
#include <glm/trigonometric.hpp>

#include "engine/motion/tween.h"
#include "engine/world/fields.h"

namespace {

const float pi = 3.14159265f;

// The second half of a movement is the first one backwards.
template <class In>
float inOut(float t, In in) {
    // Each half runs at double speed over half the way: squared, 0.25 gives 0.5² / 2 = 0.125 and
    // 0.75 gives 0.875.
    return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2;
}

float power(float t, int exponent) {
    float result = t;
    while (--exponent > 0) result *= t;
    return result;
}
float sine(float t) { return 1 - std::cos(t * pi / 2); }
// Starts at 2^-10, about 0.001, and not at 0; ease answers both ends itself, which hides the jump.
float expo(float t) { return std::pow(2.0f, 10 * (t - 1)); }
// Dips below 0 before it leaves: about -0.088 at 0.5.
float back(float t) { return t * t * (2.70158f * t - 1.70158f); }
float elastic(float t) {  // as it comes to rest
    return std::pow(2.0f, -10 * t) * std::sin((t - 0.075f) * 2 * pi / 0.3f) + 1;
}
float bounce(float t) {  // as it comes to rest
    // The strength is 2.75², so the first arc reaches 1 exactly at `width`. The later arcs fall
    // back to 0.75, 0.9375 and 0.984375 and meet at 1 again.
    const float strength = 7.5625f, width = 1 / 2.75f;
    if (t < width) return strength * t * t;
    if (t < 2 * width) return strength * power(t - 1.5f * width, 2) + 0.75f;
    if (t < 2.5f * width) return strength * power(t - 2.25f * width, 2) + 0.9375f;
    return strength * power(t - 2.625f * width, 2) + 0.984375f;
}

}  // namespace

float ease(Ease kind, float t) {
    if (t <= 0) return 0;
    if (t >= 1) return 1;
    switch (kind) {
        case Ease::Linear: return t;
        case Ease::InSine: return sine(t);
        case Ease::OutSine: return 1 - sine(1 - t);
        case Ease::InOutSine: return inOut(t, sine);
        case Ease::InQuad: return power(t, 2);
        case Ease::OutQuad: return 1 - power(1 - t, 2);
        case Ease::InOutQuad: return inOut(t, [](float x) { return power(x, 2); });
        case Ease::InCubic: return power(t, 3);
        case Ease::OutCubic: return 1 - power(1 - t, 3);
        case Ease::InOutCubic: return inOut(t, [](float x) { return power(x, 3); });
        case Ease::InQuart: return power(t, 4);
        case Ease::OutQuart: return 1 - power(1 - t, 4);
        case Ease::InExpo: return expo(t);
        case Ease::OutExpo: return 1 - expo(1 - t);
        case Ease::InBack: return back(t);
        case Ease::OutBack: return 1 - back(1 - t);
        case Ease::OutElastic: return elastic(t);
        case Ease::OutBounce: return bounce(t);
    }
    return t;
}

// Between two points it runs with the mean slope of its neighbours, so that it has no corners.
float Curve::at(float t) const {
    if (points.empty()) return 0;
    if (t <= points.front().x) return points.front().y;
    if (t >= points.back().x) return points.back().y;

    // Here t lies strictly between the first and the last x, so there is a point on either side.
    // Of points that share an x the last one is taken, so `length` is never 0.
    auto next = std::upper_bound(points.begin(), points.end(), t, [](float t, Vec2 p) { return t < p.x; });
    // At either end the point itself stands in for the missing neighbour. For (0,0), (1,1), (2,0)
    // the slopes are 1, 0 and -1.
    auto slope = [&](auto point) {
        Vec2 step =
            *(point + 1 == points.end() ? point : point + 1) - *(point == points.begin() ? point : point - 1);
        return step.x > 0 ? step.y / step.x : 0;
    };
    Vec2 a = *(next - 1), b = *next;
    float length = b.x - a.x, u = (t - a.x) / length;
    float u2 = u * u, u3 = u2 * u;
    // A cubic Hermite piece; slopes are scaled by the length because u runs from 0 to 1. With the
    // three points above, t = 0.5 gives 0.5 + 0.125 = 0.625.
    return (2 * u3 - 3 * u2 + 1) * a.y + (u3 - 2 * u2 + u) * length * slope(next - 1) +
           (3 * u2 - 2 * u3) * b.y + (u3 - u2) * length * slope(next);
}

bool readSetting(std::string_view text, Curve& value) {
    Curve read;
    while (!text.empty()) {
        std::string_view point = text.substr(0, text.find(','));
        text.remove_prefix(std::min(point.size() + 1, text.size()));
        Vec2 p;
        // x may repeat but not fall, since `at` searches the points by x. On failure `value` keeps
        // what it had.
        if (!readSetting(point, p) || (!read.points.empty() && p.x < read.points.back().x)) return false;
        read.points.push_back(p);
    }
    value = std::move(read);
    return true;
}

bool readSetting(std::string_view name, Ease& value) {
    // The place in this list becomes the enum value, so the order has to match the declaration of
    // Ease.
    static const std::string_view names[] = {"Linear",  "InSine",     "OutSine",  "InOutSine", "InQuad",
                                             "OutQuad", "InOutQuad",  "InCubic",  "OutCubic",  "InOutCubic",
                                             "InQuart", "OutQuart",   "InExpo",   "OutExpo",   "InBack",
                                             "OutBack", "OutElastic", "OutBounce"};
    auto found = std::ranges::find(names, name);
    if (found != std::end(names)) value = Ease(found - std::begin(names));
    return found != std::end(names);
}
