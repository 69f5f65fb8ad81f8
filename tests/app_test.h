#pragma once

#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>

#include "engine/app.h"
#include "engine/base/files.h"
#include "engine/base/settings.h"

// A test with the running game around it, without a window, on an empty data folder. Frames are stepped by
// hand. SCREEN=768x1024 in the environment gives it another shape, to look at its screenshots.
class AppTest : public testing::Test {
protected:
    AppTest() {
        static const Files::Path folder = testing::TempDir() + "morwick-" + std::to_string(getpid());
        Files::remove(folder);
        std::string data = folder.string();
        const char* flags[] = {"test", "--data", data.c_str()};
        Options::load(3, flags);
        AppOptions phone{.headless = true, .assets = Options::text("assets"), .data = data};
        if (const char* size = std::getenv("SCREEN")) std::sscanf(size, "%dx%d", &phone.width, &phone.height);
        App::start(phone);
    }
    ~AppTest() override {
        App::stop();
        Files::remove(App::options().data);
    }

    // Lets the game run for so long, at 60 frames a second.
    static void play(double seconds) {
        for (int frames = static_cast<int>(seconds * 60 + 0.5); frames > 0; --frames) App::step(1.0 / 60);
    }
};
