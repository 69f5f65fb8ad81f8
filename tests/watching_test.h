#pragma once

#include <algorithm>
#include <cstdlib>

#include "engine/base/clock.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "tests/game/game_test.h"
#include "tests/other_threads.h"

// A player on the third island, whose screen is read and timed.
class WatchingTest : public PlayingTest {
protected:
    static constexpr double frame = 1.0 / 60, fewFrames = 5 * frame;

    WatchingTest() : PlayingTest(3) {}
    static KProfileManager& player() { return KProfileManager::Instance(); }

    // The game's time until it holds, with servers that answer at once; a minute when it never does.
    static double secondsUntil(const std::function<bool()>& condition) {
        const double start = Clock::time();
        while (!condition() && Clock::time() < start + 60) App::step(frame);
        return Clock::time() - start;
    }
    [[nodiscard]] static bool comes(const std::function<bool()>& condition) {
        return secondsUntil(condition) < 59;
    }
    [[nodiscard]] static bool shows(std::string_view name) {
        return comes([=] { return Object::findShown(name); });
    }

    // Every text that shows, and the one of that name.
    static Texts texts(const Object& below = UIManager::Instance().object()) {
        Texts all;
        for (const Text* label : below.allInChildren<Text>(false)) all.push_back(label->text);
        return all;
    }
    static std::string text(std::string_view name) {
        const Object* label = Object::findShown(name);
        return label ? label->get<Text>()->text.get() : "not shown";
    }

public:
    // With SCREENSHOTS=folder: this moment, on the three shapes of screen; with SCREEN, on that one.
    static void picture(std::string_view name) {
        const char* folder = std::getenv("SCREENSHOTS");
        if (!folder) return;
        if (std::getenv("SCREEN"))
            return void(Files::write(fmt::format("{}/{}.png", folder, name), readScreen()->encodePng()));
        for (const auto& [width, height] : {std::pair{640, 1400}, {768, 1024}, {640, 1136}}) {
            Screen::resize(width, height);
            App::step(0);
            Files::write(fmt::format("{}/{}_{}.png", folder, name, height), readScreen()->encodePng());
        }
    }
};
