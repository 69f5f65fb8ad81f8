/*
 * Throws out small pictures that fly, turn, sway and fade until their life is over. play() starts
 * afresh, either with all of them at once or, with a loop or a duration, as a stream that update()
 * feeds frame by frame. update() also moves the bits, drops the old ones and calls onStop once
 * nothing is left. draw() works out size, fade and sway from a bit's age and changes nothing.
 */
#include <cmath>
#include <glm/common.hpp>
#include <glm/trigonometric.hpp>
#include <numbers>

#include "engine/base/random.h"
#include "engine/drawing/painter.h"
#include "engine/widgets/animator.h"

REGISTER_COMPONENT(Particles);

void Particles::shown() {
    if (playAtStart) play();
}

void Particles::play() {
    bits_.clear();
    playing_ = emitting_ = true;
    owed_ = 0;
    emitted_ = 0;
    if (loop || duration > 0) return;
    for (int i = 0; i < count; i++) emit();
    emitting_ = false;
}

// Those in flight live on; update() calls onStop when the last is gone.
void Particles::stop() { emitting_ = false; }

Particles::Bit& Particles::emit() {
    const float angle = glm::radians(direction + Random::range(-spread / 2, spread / 2));
    const Vec2 way(std::sin(angle), std::cos(angle));
    Bit bit;
    bit.at = source.get() * Vec2(Random::range(-0.5f, 0.5f), Random::range(-0.5f, 0.5f));
    bit.speed = way * speed.get() * Random::range(slowest, 1.0f);
    bit.sway = Vec2(way.y, -way.x) * sway.get() * Random::range(-1.0f, 1.0f);
    bit.size = Random::range(sizes->x, sizes->y);
    // draw() divides by the life, so it must stay above 0.
    bit.life = std::max(Random::range(lifeMin, lifeMax), 0.01f);
    bit.turn = Random::range(0.0f, 360.0f);
    bit.spin = Random::range(-180.0f, 180.0f);
    bit.flip = glm::radians(360 * flips * Random::range(0.6f, 1.4f));
    return bits_.emplace_back(bit);
}

// Each has come as far as it is late, so that a stream is even whatever the frame rate.
void Particles::emitOwed(float seconds) {
    const float rate = float(count) / std::max(loop ? lifeMax.get() : duration.get(), 0.01f);
    // From nothing owed, at 20 a second and a frame of 0.12 s, 2.4 are owed: the first is moved on
    // by 0.07 s, the second by 0.02 s, and 0.4 waits for the next frame.
    for (owed_ += rate * seconds; owed_ >= 1 && (loop || emitted_++ < count); owed_ -= 1)
        advance(emit(), (owed_ - 1) / rate);
    emitting_ = loop || emitted_ < count;
}

void Particles::advance(Bit& bit, float seconds) const {
    bit.age += seconds;
    bit.speed.y -= gravity * seconds;
    bit.at += bit.speed * seconds;
    bit.turn += bit.spin * seconds;
}

void Particles::update(float seconds) {
    if (!playing_) return;
    for (Bit& bit : bits_) advance(bit, seconds);
    if (emitting_) emitOwed(seconds);
    std::erase_if(bits_, [](auto& bit) { return bit.age >= bit.life; });
    if (!bits_.empty() || emitting_) return;
    // Cleared before the call, so that a listener may play() again without being undone.
    playing_ = false;
    onStop();
}

void Particles::draw(Painter& painter) {
    const Sprite* picture = sprite.get().get();
    if (!picture || !picture->texture) return;
    float density = picture->part.size().x / std::max(sizes->y * painter.scale(), 0.01f);
    const Rect& part = picture->part;
    for (const Bit& bit : bits_) {
        const float lived = bit.age / bit.life;  // grows at once, fades at the end
        const float size =
            bit.size * std::min(1.0f, lived * 8 + 0.3f) * glm::mix(1.0f, endSize.get(), lived * lived);
        const float angle = glm::radians(bit.turn),
                    width = std::max(std::abs(std::cos(bit.flip * bit.age)), 0.2f);
        // With a fade of 0.25 a bit keeps its full alpha for three quarters of its life; at 0.9 it
        // has 0.1 / 0.25 = 0.4 left.
        const float alpha = std::min(1.0f, (1 - lived) / std::max(fade.get(), 0.001f));
        const Vec2 at = bit.at + bit.sway * std::sin(std::numbers::pi_v<float> * std::sqrt(lived));
        const Vec2 y = Vec2(-std::sin(angle), std::cos(angle)) * size / 2.0f, x = Vec2(y.y, -y.x) * width;
        painter.quad(*picture->texture, {at - x + y, at + x + y, at + x - y, at - x - y},
                     {part.min, Vec2(part.max.x, part.min.y), part.max, Vec2(part.min.x, part.max.y)},
                     color->withAlpha(color->a * alpha), density);
    }
}
