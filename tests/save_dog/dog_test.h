/*
 * Gives the tests of save the dog a running game with the event loaded, and the moves a player
 * makes in it. SetUp returns once the entrance shows its time and the event has stopped loading;
 * enter() then opens it, and a test starts a level through scene(). draw() feeds the pointer to
 * the game frame by frame, hint() supplies a line worth drawing, and survives() plays on to the
 * verdict.
 */
#pragma once

#include "engine/base/clock.h"
#include "engine/drawing/camera.h"
#include "engine/platform/input.h"
#include "game/activities/save_dog/level/level_controller.h"
#include "game/activities/save_dog/level/play_controller.h"
#include "game/activities/save_dog/save_the_dog_scene_controller.h"
#include "game/ui/guide/guide_util.h"
#include "tests/journeys/journey_test.h"

// A player of save the dog who knows its tutorial.
class DogTest : public JourneyTest {
protected:
    void SetUp() override {
        ASSERT_TRUE(startsWith("save_the_dog"));
        ASSERT_TRUE(until([] { return Object::findShown("timeLabel") && event() && !event()->isLoading(); }));
    }

    // Null once the event is gone, which SetUp and the tests of an ended event check; the other
    // helpers dereference it unasked.
    static SaveTheDogActivity* event() {
        return dynamic_cast<SaveTheDogActivity*>(events().getActivityByType(ActivityType::SAVE_THE_DOG));
    }
    static SaveTheDogSceneController& scene() { return *Object::findFirst<SaveTheDogSceneController>(); }
    static LevelController& level() { return *Object::findFirst<LevelController>(); }

    static void enter() {
        // Marked before the click, because the first entrance would otherwise start the tutorial.
        GuideUtil::SetGuideFinished(GuideStep::SaveTheDogStart);
        event()->onEntranceClicked();
        pass(4);
    }

    // With a finger that moves as fast as a player's.
    static void draw(const std::vector<Vec2>& way) {
        const auto touch = [](Vec2 at, bool down) {
            Input::injectPointer(Camera::main()->toScreen({at, 0}), down);
            App::step(Clock::fixedStep);
        };
        touch(way.front(), true);
        for (std::size_t i = 1; i < way.size(); ++i) {
            // One frame for each piece of at most 0.15 units: a segment of 0.4 takes ceil(2.67) =
            // 3 frames. Two equal points take none, so the pointer is only pressed and released.
            const float steps = std::ceil(glm::distance(way[i - 1], way[i]) / 0.15f);
            for (float step = 1; step <= steps; ++step)
                touch(glm::mix(way[i - 1], way[i], step / steps), true);
        }
        touch(way.back(), false);
    }
    static std::vector<Vec2> hint() {
        std::vector<Vec2> way;
        // The points are local to the tip line, while draw() wants them in the world.
        for (const Vec2 point : level().tipLine->points)
            way.emplace_back(level().tipLine->object().toWorld({point, 0}));
        return way;
    }
    // False on a loss, but also when neither tip has shown after 250 rounds of two fixed steps.
    [[nodiscard]] static bool survives() {
        const Object &won = *ui().object().findBelow("winTip"), &lost = *ui().object().findBelow("failedTip");
        for (int frame = 0; frame < 250 && !won.isActive() && !lost.isActive(); ++frame)
            App::step(2 * Clock::fixedStep);
        return won.isActive();
    }

    static void picture(std::string_view name) {
        if (const char* folder = std::getenv("SCREENSHOTS"))
            Files::write(fmt::format("{}/{}.png", folder, name), readScreen()->encodePng());
    }
};
