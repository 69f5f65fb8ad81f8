#pragma once

#include <functional>

// Does slow work on another thread, one after the other, and then calls `done` on the main thread.
namespace Background {
void run(std::function<void()> work, std::function<void()> done);
void finish();  // drops what has not begun and waits for the rest
}  // namespace Background
