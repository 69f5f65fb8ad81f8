#include <benchmark/benchmark.h>

#include "benchmarks/running.h"
#include "game/hud/top_ui_controller.h"
#include "tests/running_game.h"

// A frame over the slot in which nothing changes, without the bar (0) and with it (1).
static void idleFrameWithTopBar(benchmark::State& state) {
    struct : Running, RunningGame {
    } game;
    if (!game.logsIn()) return state.SkipWithError("The game doesn't start.");
    TopUIController::Current()->object().setActive(state.range(0) == 1);
    for (int frame = 0; frame < 180; frame++) App::step(1.0 / 60);
    for (auto _ : state) App::step(1.0 / 60);
}
BENCHMARK(idleFrameWithTopBar)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);
