#pragma once

#include <string>
#include <vector>

#include "engine/base/math.h"

class Object;

// Something that a finger would reach now.
struct TouchSpot {
    Object* object;
    Vec2 at;  // where, in pixels of a screenshot
    bool takesTaps, takesDrags;
};
std::vector<TouchSpot> findTouchSpots();

// What looks wrong on the screen at this moment, a sentence each: the tile of a missing sprite, a text that is
// missing, not filled in or larger than its box, a button beyond the edge, a tutorial whose target is covered.
std::vector<std::string> findBlemishes();

// "NoticeController/btnYes": the name of an object behind the class of its screen, if it lies in one.
std::string nameWithScreen(const Object& object);
