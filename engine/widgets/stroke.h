#pragma once

#include <vector>

#include "engine/drawing/graphic.h"

// A line through points, with round ends and joints. The points are in the units of its object.
class Stroke : public Graphic {
public:
    Setting<float> width{this, "width", 0.1f};
    Setting<float> dash{this, "dash"};  // length of a dash and of the gap behind it; 0: unbroken
    std::vector<Vec2> points;

    void draw(Painter& painter) override;
    Rect area() const override { return {}; }

private:
    void drawPiece(Painter& painter, Vec2 from, Vec2 to) const;
    void drawDot(Painter& painter, Vec2 at) const;
};
