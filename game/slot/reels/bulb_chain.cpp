/*
 * Draws bulbs evenly round a rectangle with round corners and lights them by the current mode.
 * update() moves the clock that Play() resets, and draw() lays the lit picture over the dark one
 * with each bulb's brightness as its alpha.
 */
#include "game/slot/reels/bulb_chain.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/drawing/painter.h"

REGISTER_COMPONENT(BulbChain);

void BulbChain::Play(Mode mode) {
    _mode = mode;
    _time = 0;
}

void BulbChain::update(float seconds) {
    constexpr float flashSeconds = 1.5f;
    _time += seconds;
    if (_mode == Mode::Flash && _time > flashSeconds) Play(Mode::Idle);
}

// Clockwise from the middle of the top, evenly spaced. The four quarters mirror each other.
Vec2 BulbChain::PlaceOf(int bulb) const {
    constexpr float rightAngle = std::numbers::pi_v<float> / 2;
    const Vec2 half = area().size() / 2.0f, straight = half - corner.get();
    const float arc = corner * rightAngle, quarterLength = straight.x + arc + straight.y;

    // With 36 bulbs, bulb 0 comes to 4 * 0.5 / 36 = 0.056 and bulb 9 to 1.056, so each quarter
    // gets nine.
    const float quarters = 4 * (static_cast<float>(bulb) + 0.5f) / static_cast<float>(count);
    const int quarter = static_cast<int>(quarters);
    const float share = quarters - static_cast<float>(quarter);
    // Odd quarters are measured backwards, so the way always starts at the middle of the top or
    // bottom edge.
    const float way = (quarter % 2 == 0 ? share : 1 - share) * quarterLength;

    const float angle = std::clamp((way - straight.x) / arc, 0.0f, 1.0f) * rightAngle;
    const Vec2 place(std::min(way, straight.x) + corner * std::sin(angle),
                     straight.y + corner * std::cos(angle) - std::max(way - straight.x - arc, 0.0f));
    return area().centre() + place * Vec2(quarter < 2 ? 1 : -1, quarter == 0 || quarter == 3 ? 1 : -1);
}

float BulbChain::Brightness(int bulb) const {
    switch (_mode) {
        // The light runs 16 bulbs a second with a fading tail behind it. At time 0 with 36 bulbs,
        // bulb 0 has 1, bulb 3 has 2/3, bulb 2 has 1/3 and bulb 1 has 0. Values below 0 occur
        // between steps, and draw() skips them.
        case Mode::Chase: return 1 - std::fmod(_time * 16 + static_cast<float>(count - bulb), 4.0f) / 3;
        case Mode::Flash: return static_cast<int>(_time * 8) % 2 == 0 ? 1 : 0;
        // Even and odd bulbs swing in opposite directions between 0.1 and 1.
        default: return 0.55f + (bulb % 2 == 0 ? 0.45f : -0.45f) * std::sin(_time * 2.2f);
    }
}

void BulbChain::draw(Painter& painter) {
    const auto paint = [&](const Ref<Sprite>& sprite, Vec2 at, float alpha) {
        if (sprite && alpha > 0)
            painter.sprite(*sprite, Rect::at(at - sprite->size() / 2.0f, sprite->size()),
                           color->withAlpha(alpha));
    };
    for (int bulb = 0; bulb < count; ++bulb) {
        const Vec2 at = PlaceOf(bulb);
        paint(dark, at, 1);
        paint(lit, at, Brightness(bulb));
    }
}
