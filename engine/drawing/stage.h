#pragma once

#include <glm/mat4x4.hpp>
#include <vector>

#include "engine/drawing/graphic.h"
#include "engine/drawing/painter.h"

class Camera;

// How an object is drawn: what it has from those above it.
struct Look {
    glm::mat4 world{1};  // from its units to the world's
    float scale = 1;     // pixels for a unit of the world
    Vec2 middle{0};      // where the world's origin lies, in pixels, y down
    Vec2 screen{0};      // size of the picture
    Bounds clip;
    float alpha = 1;
    bool touchable = true;
    bool onCanvas = false;  // or below one that stands in the world
    bool isUi = false;      // stands still on the screen
    bool uiLayer = false;   // is drawn over the world
    int order = 0;

    Place place(const Graphic* graphic) const;
};

// What there is to see, in the order in which it is drawn.
class Stage {
public:
    struct Entry {
        Object* object;
        Graphic* graphic;  // none for an object that only takes touches
        bool takesTouch;   // has a component for it
        Look look{};

        bool covers(Vec2 pixel) const;
    };

    static Stage onScreen();
    // As a camera sees it, if there is one, on that part of a picture.
    Stage(const Camera* camera, const Rect& part, Vec2 size, bool withCanvases);

    const std::vector<Entry>& entries() const { return entries_; }
    void draw(Device& device, bool live = false) const;  // live: one frame of many, in which things move

private:
    void add(Object& object, const Look& above);

    std::vector<Entry> entries_;
    bool withCanvases_;
    Look look_;
    Color background_{0, 0, 0, 1};
};
