#pragma once

#include "engine/base/math.h"

// The screen in pixels, y from the bottom.
namespace Screen {
Vec2 size();
Rect safeArea();
void resize(int width, int height);
}  // namespace Screen
