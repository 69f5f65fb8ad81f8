/*
 * Keeps the one size of the screen and calls those who measure it when it changes.
 */
#include "engine/drawing/screen.h"

#include <algorithm>
#include <utility>

#include "engine/base/signal.h"
#include "engine/drawing/camera.h"

namespace {
Vec2 screen{640, 1136};
Signal<> onResized;
}  // namespace

Vec2 Screen::size() { return screen; }
Rect Screen::safeArea() { return {{0, 0}, screen}; }

void Screen::resize(int width, int height) {
    // Sides below 1 become 1; the old size is kept to notice when nothing changed.
    const Vec2 before = std::exchange(screen, {std::max(width, 1), std::max(height, 1)});
    if (screen == before) return;
    Canvas::fitAll();
    onResized();
}

void Screen::fit(const Owner& owner, std::function<void()> measure) {
    measure();
    onResized.listen(owner, std::move(measure));
}
