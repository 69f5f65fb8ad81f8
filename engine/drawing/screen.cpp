#include "engine/drawing/screen.h"

#include <algorithm>

#include "engine/drawing/camera.h"

namespace {
Vec2 screen{640, 1136};
}

Vec2 Screen::size() { return screen; }
Rect Screen::safeArea() { return {{0, 0}, screen}; }

void Screen::resize(int width, int height) {
    screen = {std::max(width, 1), std::max(height, 1)};
    Canvas::fitAll();
}
