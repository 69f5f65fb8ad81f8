#include <cmath>
#include <glm/trigonometric.hpp>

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
    if (loop) return;
    for (int i = 0; i < count; i++) emit();
    emitting_ = false;
}

void Particles::stop() { emitting_ = false; }

void Particles::emit() {
    float angle = glm::radians(Random::range(-spread / 2, spread / 2));
    Bit bit;
    bit.speed = Vec2(std::sin(angle), std::cos(angle)) * speed.get() * Random::range(0.5f, 1.0f);
    bit.size = Random::range(sizes->x, sizes->y);
    bit.life = std::max(Random::range(lifeMin, lifeMax), 0.01f);
    bit.turn = Random::range(0.0f, 360.0f);
    bit.spin = Random::range(-180.0f, 180.0f);
    bits_.push_back(bit);
}

void Particles::update(float seconds) {
    if (!playing_) return;
    if (emitting_) owed_ += float(count) * seconds / std::max(lifeMax.get(), 0.01f);
    for (; owed_ >= 1; owed_ -= 1) emit();
    for (Bit& bit : bits_) {
        bit.age += seconds;
        bit.speed.y -= gravity * seconds;
        bit.at += bit.speed * seconds;
        bit.turn += bit.spin * seconds;
    }
    std::erase_if(bits_, [](auto& bit) { return bit.age >= bit.life; });
    if (!bits_.empty() || emitting_) return;
    playing_ = false;
    onStop();
}

void Particles::draw(Painter& painter) {
    const Sprite* picture = sprite.get().get();
    if (!picture || !picture->texture) return;
    float density = picture->part.size().x / std::max(sizes->y * painter.scale(), 0.01f);
    const Rect& part = picture->part;
    for (const Bit& bit : bits_) {
        float left = 1 - bit.age / bit.life;  // grows at once, fades at the end
        float size = bit.size * std::min(1.0f, bit.age / bit.life * 8 + 0.3f) / 2,
              angle = glm::radians(bit.turn);
        Vec2 x = Vec2(std::cos(angle), std::sin(angle)) * size, y(-x.y, x.x);
        painter.quad(*picture->texture, {bit.at - x + y, bit.at + x + y, bit.at + x - y, bit.at - x - y},
                     {part.min, Vec2(part.max.x, part.min.y), part.max, Vec2(part.min.x, part.max.y)},
                     color->withAlpha(color->a * std::min(1.0f, left * 3)), density);
    }
}
