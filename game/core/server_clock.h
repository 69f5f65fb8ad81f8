#pragma once

#include <cstdint>

// The server's time: what it has said last, and the real time since. The player can't set it.
namespace ServerClock {
std::int64_t now();  // UTC ms
void set(std::int64_t serverTime);
}  // namespace ServerClock
