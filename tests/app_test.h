#pragma once

#include <gtest/gtest.h>

#include "engine/app.h"

// A test with the running game around it, without a window. Every frame is stepped by hand.
class AppTest : public testing::Test {
protected:
    AppTest() { App::start({.headless = true}); }
    ~AppTest() override { App::stop(); }

    // Lets the game run for so long, at 60 frames a second.
    static void run(double seconds) {
        for (int frames = static_cast<int>(seconds * 60 + 0.5); frames > 0; --frames) App::step(1.0 / 60);
    }
};
