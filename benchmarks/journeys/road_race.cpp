/*
 * Times a frame of the road race during one long move, once from a low trail count and once from a
 * high one. Login, record, scene and the start of the move all come before the timed loop. The
 * loop steps the game and reads the screen back, so painting is part of the figure.
 */
#include <benchmark/benchmark.h>

#include "benchmarks/running.h"
#include "engine/drawing/camera.h"
#include "game/activities/activity_manager.h"
#include "game/activities/road_race/road/west_rush_scene_manager.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"
#include "game/ui/guide/guide_util.h"
#include "tests/running_game.h"

namespace {

// A frame of a mega move, drawn without a graphics chip: under 10 ms, and no dearer at the road's end.
void frameOfAMegaMove(benchmark::State& state) {
    const Running app;
    RunningGame game(3);
    game.server.with([](Realm& realm) { realm.settings["events"] = "west_rush"; });
    const auto race = [] { return ActivityManager::Instance().getActivityByType(ActivityType::WEST_RUSH); };
    if (!game.logsIn() || !game.until(race)) return state.SkipWithError("no race");

    GuideUtil::SetGuideFinished(GuideStep::WestRushStart);
    ActivityData& record = *race()->getActivityData();
    record.trailCount = static_cast<int>(state.range());
    record.collectMax = INT32_MAX;
    GameManager::Instance().SwitchToWestRush();
    game.frames(150);
    // The scene was entered with the old count. 150 equals 50 moves at a bet of 3, as in the call
    // below: an argument of 40 becomes 190.
    record.trailCount += 150;
    Object::findFirst<WestRushSceneManager>()->playerMove({.moves = 50, .bet = 3, .megaMove = true});
    game.frames(50);
    for (auto _ : state) {
        App::step(1.0 / 60);
        benchmark::DoNotOptimize(readScreen());
    }
}
// 300 steps of 1/60 s are five seconds of game time, the same for both arguments.
BENCHMARK(frameOfAMegaMove)->Arg(40)->Arg(2840)->Iterations(300)->Unit(benchmark::kMillisecond);

}  // namespace
