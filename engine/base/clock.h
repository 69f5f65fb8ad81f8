#pragma once

#include <cstdint>

// All the time there is. Game time stands still at scale 0.
namespace Clock {

double time();              // game seconds since the start; what timers and tweens follow
double realTime();          // seconds since the start, whatever the scale, paused or not
float frameTime();          // game seconds of this frame
std::int64_t frame();       // frames since the start; any thread
std::int64_t steadyMs();    // milliseconds that never jump; any thread
std::int64_t utcMs();       // wall clock: milliseconds since 1970, rounded; any thread
std::int64_t localTicks();  // local wall clock in steps of 100 ns since the year 1

float scale();
void setScale(float scale);

// For tests and --drive
void shiftUtc(std::int64_t ms);  // sets the wall clock alone, as the player can
void skip(double seconds);       // so much real time is over, on the wall clock too

constexpr double fixedStep = 0.02;

// For App only. Time that passes by hand moves the wall clock by just as much.
void pass(double seconds, bool byHand);
void beginFrame(double seconds);  // of which the game plays so many, times the scale

}  // namespace Clock
