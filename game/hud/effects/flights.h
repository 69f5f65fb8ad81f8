#pragma once

#include <functional>
#include <vector>

#include "engine/motion/flow.h"
#include "engine/motion/tween.h"

class Graphic;

// The ways in which a thing flies from one place to another, for the effects and for screens that fly their own.
namespace Flights {

// Paths for `pathTo`: a quarter turn, named after the way in which it leaves its start.
std::vector<Vec3> bendSideways(Vec3 from, Vec3 to);
std::vector<Vec3> bendUpright(Vec3 from, Vec3 to);

struct PopUp {
    std::vector<Vec3> path;
    Space space = Space::World;
    double stay = 0.15;
    double pace = 1;  // what all its times are multiplied by
    std::function<void()> onPoppedUp = [] {};
};
// The icon grows before a spreading backdrop, stays a moment, and shrinks away along the path.
Tween popUpAndLeave(Object& icon, Object& backdrop, const PopUp& popUp);

// One of a volley: it waits for its turn, spins to its counter and fades there.
Tween starTo(Graphic& star, int turn, Vec3 counter, double seconds);

// The prize shrinks into the bag, and is destroyed in a burst.
Flow<> intoBag(Ref<Object> prize, Ref<Object> bag, double seconds);

}  // namespace Flights
