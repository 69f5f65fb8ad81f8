#pragma once

#include <string>

// The progress that a download shows when its real one isn't known: quick at first, ever slower, never done.
class CreepingProgress {
public:
    static constexpr double SPEED = 0.04;  // a second

    void advance(double seconds);
    void finish() { progress = 1; }  // as far as it ever shows

    float shown() const;       // 0 to 0.99
    std::string text() const;  // "42%"

private:
    double progress = 0;
};
