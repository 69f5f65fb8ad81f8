/*
 * Measures the main slot: the time of a painted frame with turning reels, and the time and growth
 * of a thousand full spins. The reels' child count tells in both whether symbols pile up. The long
 * run also compares the heap, and it doesn't paint. Both benchmarks reach the reels through the
 * slot manager, after a successful login.
 */
#include <benchmark/benchmark.h>

#include "benchmarks/running.h"
#include "engine/drawing/painter.h"
#include "engine/drawing/stage.h"
#include "game/slot/reels/spinning_reels.h"
#include "game/slot/slot_manager.h"
#include "tests/memory.h"
#include "tests/running_game.h"

namespace {

struct SlotGame : Running, RunningGame {
    static SpinningReels& reels() {
        return *GameManager::Instance().slotManager->spinController->object().get<SpinningReels>();
    }
    static double symbols() { return static_cast<double>(reels().object().children().size()); }
};

// The whole screen in software.
void frameWithRunningReels(benchmark::State& state) {
    SlotGame game;
    if (!SlotGame::logsIn()) return state.SkipWithError("The game doesn't start.");
    Picture screen(640, 1136, Color());
    const double symbols = SlotGame::symbols();
    SlotGame::reels().Start();
    for (auto _ : state) {
        App::step(1.0 / 60);
        Stage::onScreen().draw(screen, true);
    }
    state.counters["objects made"] = SlotGame::symbols() - symbols;
}
BENCHMARK(frameWithRunningReels)->Unit(benchmark::kMillisecond);

// The strips change every 50 spins. What grows is counted from when both have been in use.
void thousandSpins(benchmark::State& state) {
    SlotGame game;
    if (!SlotGame::logsIn()) return state.SkipWithError("The game doesn't start.");
    SpinningReels& reels = SlotGame::reels();
    double symbols = 0, bytes = 0;
    int spin = 0;
    for (auto _ : state) {
        // True at spin 0, 50, 100 and so on. The flag is flipped first and the strips are then
        // reloaded with it.
        if (spin % 50 == 0) {
            reels.Strips().SlotsActivity ^= true;
            reels.ReloadStrips();
        }
        // Reached after 99 finished spins, 50 with one set of strips and 49 with the other. With
        // fewer than 100 iterations there would be no baseline.
        if (++spin == 100) symbols = SlotGame::symbols(), bytes = static_cast<double>(allocatedBytes());
        reels.Start();
        // 24, 23 and 19 have no common factor, so no combination of stops repeats within the
        // thousand spins.
        reels.StopOn({spin % 24, spin % 23, spin % 19});
        while (reels.IsRunning()) App::step(0.025);
    }
    state.counters["objects made"] = SlotGame::symbols() - symbols;
    state.counters["heap grown"] = static_cast<double>(allocatedBytes()) - bytes;
}
BENCHMARK(thousandSpins)->Iterations(1000)->Unit(benchmark::kMillisecond);

}  // namespace
