#pragma once

#include <unistd.h>

#include "engine/base/errands.h"

// Returns when every other thread of the program waits for something to do: the servers in it have answered, and
// downloads and pictures are through. For what hangs, as a test may want it to, it waits a while.
inline void waitForOtherThreads() {
    for (int patience = 20'000; Errand::anyUnderWay() && patience > 0; --patience) usleep(100);
}
