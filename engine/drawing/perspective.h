#pragma once

#include <glm/mat4x4.hpp>

#include "engine/drawing/graphic.h"

// A lens on a canvas: what stands below it has a place in three dimensions (z ahead, y up), and every `Projected`
// node there is drawn as its node `camera` sees it. There are no meshes, so each picture stays a parallelogram.
class Perspective : public Visual {
public:
    Field<Object> camera{this, "camera"};                    // a child; it looks along its z axis
    Setting<float> fieldOfView{this, "fieldOfView", 40.0f};  // degrees across this object's width
    Setting<Vec2> haze{this, "haze", Vec2(26, 40)};          // the distances between which things fade away

    void shape(Look& look) const override;
    void project(Look& look, bool lies) const;  // of a node below it

private:
    // Of the picture that is being put together
    mutable glm::mat4 plane_{1}, toCamera_{1};
    mutable float focalLength_ = 1;
};

// A flat picture in a `Perspective`, laid out in hundredths of a unit. It stands and faces the screen, or lies on
// its x and z axes. What lies is drawn first, and each kind from far to near: that takes the orders 0 to 20,000.
class Projected : public Visual {
public:
    Setting<bool> lies{this, "lies"};

    void shape(Look& look) const override;

private:
    mutable Ref<Perspective> lens_;
};
