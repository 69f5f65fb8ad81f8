/*
 * Times three parts of the dog event: scrolling the path of levels, stepping a running level, and
 * starting a level again. All three go through enters, which opens the event at a given level and
 * returns null if that fails. The path is measured with painting, the levels without. The level
 * benchmarks also use the scene controller that enters returns.
 */
#include <benchmark/benchmark.h>

#include "benchmarks/running.h"
#include "engine/base/clock.h"
#include "engine/drawing/camera.h"
#include "engine/widgets/widgets.h"
#include "game/activities/save_dog/level/drawn_line.h"
#include "game/activities/save_dog/level/level_controller.h"
#include "game/activities/save_dog/save_the_dog_entrance_controller.h"
#include "game/activities/save_dog/save_the_dog_scene_controller.h"
#include "game/data/profile_manager.h"
#include "game/ui/guide/guide_util.h"
#include "tests/running_game.h"

namespace {

struct GameAtDogPath : Running, RunningGame {
    GameAtDogPath() : RunningGame(3) {}

    SaveTheDogSceneController* enters(int levelReached) {
        // Set before the login, so that the event is already on when the player arrives.
        server.with([](Realm& realm) { realm.settings["events"] = "save_the_dog"; });
        // The scene is switched only after the entrance has appeared.
        if (!logsIn() || !until([] { return Object::findFirst<SaveTheDogEntranceController>(); }))
            return nullptr;
        GuideUtil::SetGuideFinished(GuideStep::SaveTheDogStart);
        KProfileManager::Instance().SetSaveTheDogLevel(levelReached);
        GameManager::Instance().SwitchToSaveTheDog();
        command("wait 4");
        return Object::findFirst<SaveTheDogSceneController>();
    }
};

void scrollDogPath(benchmark::State& state) {
    GameAtDogPath game;
    if (!game.enters(static_cast<int>(state.range()))) return state.SkipWithError("The event doesn't open.");
    ScrollView& path = *Object::findShown("scrollView")->get<ScrollView>();
    // The sign flips before each use: -7, 7, -7 and so on. The path moves in every frame but stays
    // near the place where it opened, however many iterations there are.
    for (float way = 7; auto _ : state) {
        path.scrollTo(path.offset() + Vec2(0, way = -way));
        App::step(1.0 / 60);
        benchmark::DoNotOptimize(readScreen());
    }
}
BENCHMARK(scrollDogPath)->Arg(0)->Arg(549)->Unit(benchmark::kMillisecond);

// Two hives and a line of 400 points over the dogs, for as long as the countdown runs.
void stepDogLevel(benchmark::State& state) {
    GameAtDogPath game;
    SaveTheDogSceneController* scene = game.enters(4);
    if (!scene) return state.SkipWithError("The event doesn't open.");
    scene->startGame(5);
    DrawnLine& line = *Object::findFirst<DrawnLine>();
    // The points run from x = -2.4 to 2.388 in steps of 0.012, all at y = -1.
    for (float point = 0; point < 400; ++point) line.follow({point * 0.012f - 2.4f, -1}, 4, 10);
    line.drop();
    // The line has to be complete and dropped before the level itself starts. The scene's
    // startGame above has only set the level up.
    Object::findFirst<LevelController>()->startGame();
    for (auto _ : state) App::step(Clock::fixedStep);
}
BENCHMARK(stepDogLevel)->Iterations(400)->Unit(benchmark::kMicrosecond);

void restartDogLevel(benchmark::State& state) {
    GameAtDogPath game;
    SaveTheDogSceneController* scene = game.enters(4);
    if (!scene) return state.SkipWithError("The event doesn't open.");
    for (auto _ : state) {
        // From the second iteration on, a level is already there, so the time includes replacing
        // it.
        scene->startGame(5);
        App::step(1.0 / 60);
    }
}
BENCHMARK(restartDogLevel)->Unit(benchmark::kMillisecond);

}  // namespace
