#pragma once

#include <cstdint>
#include <optional>

#include "engine/base/math.h"
#include "engine/world/component.h"

enum class ScreenSwipeDirection : std::int32_t { Up, Down, Left, Right };

// Turns a drag over the game, beside its screens and the spin button, into one event "ScreenSwiped".
class ScreenSwiper : public Component {
public:
    void update(float) override;

private:
    void OnMoved(Vec2 moved);

    std::optional<Vec2> _beginPos;  // while a finger is down that may still swipe
};
