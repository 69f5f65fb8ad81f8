#pragma once

#include "engine/base/math.h"
#include "engine/world/fields.h"

class Painter;
struct Look;

// From the units of an object to pixels, y down.
struct Place {
    Vec2 x{0}, y{0};  // one unit to the right, one unit up
    Vec2 origin{0};

    Vec2 operator()(Vec2 p) const { return x * p.x + y * p.y + origin; }
    Vec2 back(Vec2 pixel) const;  // the point that lies there
    bool operator==(const Place&) const = default;
};

// A component that has a say in how its object and all below it look.
class Visual : public Component {
public:
    virtual void shape(Look&) const {}  // changes what holds from here downwards
};

// Anything that draws: the base of texts, images and sprites.
class Graphic : public Visual {
public:
    Setting<Color> color{this, "color"};
    Setting<int> order{this, "order"};   // in its layer higher is drawn later, whatever the tree says
    Setting<bool> touch{this, "touch"};  // stops touches that would reach what lies below
    Setting<bool> gray{this, "gray"};    // drawn without its colours

    void setColor(Color value) { color = value; }
    void setAlpha(float alpha) { color = color.get().withAlpha(alpha); }
    float alpha() const { return color->a; }

    virtual void draw(Painter&) {}
    virtual Rect area() const;  // what it covers, in its object's units
    virtual bool covers(Vec2 point) const { return area().contains(point); }

    // Has a size of its own, in design units: a hundredth of it in the world, outside of a canvas.
    virtual bool hasOwnSize() const { return false; }

private:
    friend class Stage;
    Place drawnAt_;  // in the frame before
};
