#pragma once

#include <optional>

#include "engine/base/math.h"

class Object;

// Where rewards land when no screen asks for them: all that the effects know of the top bar and the slot. None
// while those are not there.
namespace LandingPlaces {

Object* coins();
Object* stars();
Object* spins();
Object* pet();
std::optional<Vec3> entrance(int activityId);

Vec3 of(const Object& counter);  // of one that is out of sight, the screen's edge on that side

}  // namespace LandingPlaces
