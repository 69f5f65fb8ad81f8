/*
 * Taps by pressing and releasing with a frame after each, so the game sees both, and saves the
 * screen if SCREENSHOTS is set.
 */
#include "tests/rewards/rewards_test.h"

#include "engine/drawing/camera.h"
#include "engine/platform/input.h"

void RewardsTest::tapAt(Vec3 world) {
    for (bool down : {true, false}) {
        Input::injectPointer(Canvas::worldToScreen(world), down);
        App::step(1.0 / 60);
    }
}

void RewardsTest::picture(const std::string& name) {
    if (const char* folder = std::getenv("SCREENSHOTS"))
        Files::write(Files::Path(folder) / (name + ".png"), readScreen()->encodePng());
}
