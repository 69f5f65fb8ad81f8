#pragma once

#include <functional>

#include "engine/base/entity.h"
#include "engine/base/math.h"

// The screen in pixels, y from the bottom.
namespace Screen {
Vec2 size();
Rect safeArea();
void resize(int width, int height);

// Whoever measures the screen does so now, and again whenever it has another shape.
void fit(const Owner& owner, std::function<void()> measure);
}  // namespace Screen
