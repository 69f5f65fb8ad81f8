#pragma once

#include <cmath>
#include <map>
#include <ostream>
#include <string>

#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine/widgets/widgets.h"
#include "engine/world/object.h"
#include "tests/app_test.h"
#include "tests/bundle_file.h"

inline const Color red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1}, white, black{0, 0, 0, 1};

inline std::ostream& operator<<(std::ostream& out, const Color& c) {
    return out << "(" << c.r << ", " << c.g << ", " << c.b << ", " << c.a << ")";
}

// A screen of 640 x 640 pixels with a canvas on it, so that a unit is a pixel. Places count from the middle.
class DrawingTest : public AppTest {
protected:
    DrawingTest() : canvas(Object::create("canvas")) {
        Screen::resize(640, 640);
        canvas.add<Canvas>();
    }

    Object& box(Vec2 at, Vec2 size, Object* parent = nullptr) {
        Object& object = Object::create("box", parent ? parent : &canvas);
        object.setLayout({.offset = at, .size = size});
        return object;
    }

    Image& rectangle(Vec2 at, Vec2 size, Color color, Object* parent = nullptr) {
        auto& image = box(at, size, parent).add<Image>();
        image.setColor(color);
        return image;
    }

    // The colour of the pixel up and right of a place.
    static Color seen(Vec2 at) {
        std::uint32_t argb = readScreen()->argb(320 + int(std::floor(at.x)), 319 - int(std::floor(at.y)));
        auto part = [&](int shift) { return float(argb >> shift & 255) / 255; };
        return {part(16), part(8), part(0), part(24)};
    }

    Object& canvas;
};

// A picture of one colour for each character: r, g, b, w; others are clear.
std::unique_ptr<Texture> paint(int width, std::string_view pixels);
