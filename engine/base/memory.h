#pragma once

#include <thread>

// Made once, by the program that shows the game: memory is quick to get from then on. The system may take 5 ms for a
// megabyte that nobody has touched yet, which would show in each frame that loads a screen's pictures. So a thread
// touches what the first minutes need, in the time that the frames leave, and what is freed stays with the program.
class MemoryAhead {
public:
    MemoryAhead();

private:
    std::jthread touching_;
};
