#pragma once

#include <cstdint>
#include <optional>

#include "engine/base/math.h"
#include "engine/world/component.h"

enum class ScreenSwipeDirection : std::int32_t { Up, Down, Left, Right };

// Follows the finger, frame by frame, until it has gone far enough for one swipe.
class SwipeReader {
public:
    struct Swipe {
        ScreenSwipeDirection direction;
        Vec2 beginPos;
    };

    void begin();                 // at the finger that has just gone down
    std::optional<Swipe> read();  // in each frame; the same finger goes on swiping until `end`
    void end() { _beginPos.reset(); }

private:
    std::optional<Vec2> _beginPos;  // while a finger is down that may still swipe
};

// Turns a drag over the game, beside its screens and the spin button, into one event "ScreenSwiped".
class ScreenSwiper : public Component {
public:
    void update(float) override;

private:
    void OnMoved(SwipeReader::Swipe moved);

    SwipeReader reader;
};
