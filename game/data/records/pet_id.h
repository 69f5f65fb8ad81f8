#pragma once

#include <cstdint>

// The three pets: one digs in raids, one bites in attacks, one guards the island.
namespace PetId {
enum : std::int32_t { Parrot = 1, Shark, Turtle };
}
