/*
 * Keeps game time, which runs by the scale, real time, which doesn't, and a wall clock, which is
 * the system's plus a shift or, while handUs isn't 0, a value moved only by pass and shiftUtc. The
 * frame count and the wall clock's parts are atomic for other threads; game and run time are plain
 * variables.
 */
#include "engine/base/clock.h"

#include <atomic>
#include <chrono>
#include <cmath>
#include <ctime>

namespace {

using namespace std::chrono;

double gameTime = 0, runTime = 0;
float lastFrame = 0, timeScale = 1;
std::atomic<std::int64_t> frames = 0;
std::atomic<std::int64_t> shiftUs = 0;  // of the wall clock against the system's
std::atomic<std::int64_t> handUs = 0;   // the wall clock while frames are stepped by hand

std::int64_t systemUs() {
    return duration_cast<microseconds>(system_clock::now().time_since_epoch()).count();
}
std::int64_t utcUs() {
    std::int64_t byHand = handUs;
    return byHand ? byHand : systemUs() + shiftUs;
}

}  // namespace

double Clock::time() { return gameTime; }
double Clock::realTime() { return runTime; }
float Clock::frameTime() { return lastFrame; }
std::int64_t Clock::frame() { return frames; }

std::int64_t Clock::steadyMs() {
    return duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count();
}

std::int64_t Clock::utcMs() { return (utcUs() + 500) / 1000; }

std::int64_t Clock::localTicks() {
    const std::int64_t secondsFromYear1To1970 = 62'135'596'800;
    std::int64_t us = utcUs();
    std::time_t seconds = us / 1'000'000;
    std::tm local{};
    localtime_r(&seconds, &local);
    // At UTC+1 tm_gmtoff adds 3,600 seconds; the 10 turns microseconds into steps of 100 ns.
    return (us + (secondsFromYear1To1970 + local.tm_gmtoff) * 1'000'000) * 10;
}

float Clock::scale() { return timeScale; }
void Clock::setScale(float scale) { timeScale = std::fmax(scale, 0.0f); }

void Clock::shiftUtc(std::int64_t ms) {
    shiftUs += ms * 1000;
    // utcUs ignores the shift while handUs is set, so both have to move.
    if (handUs) handUs += ms * 1000;
}

void Clock::skip(double seconds) {
    shiftUtc(std::llround(seconds * 1000));
    runTime += seconds;
}

void Clock::pass(double seconds, bool byHand) {
    std::int64_t now = utcUs(), step = std::llround(seconds * 1e6);
    // From 1,234,567 us, a first step of 20,000 leads to 1,254,000.
    if (byHand) handUs = (handUs ? now : now / 1000 * 1000) + step;  // so that each run rounds it alike
    else if (handUs) {  // the system's clock takes over from where the hand left it
        // With the hand at 5,000,000, a step of 20,000 and the system at 4,000,000, the shift
        // becomes 1,020,000, so utcUs goes on at 5,020,000.
        shiftUs = now + step - systemUs();
        handUs = 0;
    }
    runTime += seconds;
}

void Clock::beginFrame(double seconds) {
    ++frames;
    lastFrame = static_cast<float>(seconds * timeScale);
    gameTime += seconds * timeScale;
}
