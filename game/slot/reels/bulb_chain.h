#pragma once

#include "engine/assets/assets.h"
#include "engine/drawing/graphic.h"

// Light bulbs along the edge of its rectangle, which has round corners.
class BulbChain : public Graphic {
public:
    enum class Mode { Idle, Chase, Flash };  // a flash ends by itself
    void Play(Mode mode);

    void update(float seconds) override;
    void draw(Painter& painter) override;

private:
    Vec2 PlaceOf(int bulb) const;
    float Brightness(int bulb) const;

    Setting<Ref<Sprite>> dark{this, "dark"};
    Setting<Ref<Sprite>> lit{this, "lit"};
    Setting<int> count{this, "count", 36};  // a multiple of 4 closes the chase
    Setting<float> corner{this, "corner", 30.0f};

    Mode _mode = Mode::Idle;
    float _time = 0;  // in that mode
};
