/*
 * Times the opening of the merge board and its single frames, at rest and during a drag. Both
 * benchmarks fill the board through MergeManager before the screen is first opened. The opening is
 * timed up to the end of its first frame, while the closing is left out.
 */
#include <benchmark/benchmark.h>

#include "benchmarks/running.h"
#include "engine/platform/input.h"
#include "game/core/server_clock.h"
#include "game/hud/counters/star_controller.h"
#include "game/hud/widgets/counting_label.h"
#include "game/pets/merge/merge_main_controller.h"
#include "game/pets/merge/merge_manager.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/ui_manager.h"
#include "tests/running_game.h"

namespace {

// A full board, twenty of its pieces waiting.
struct GameWithBoard : Running, RunningGame {
    [[nodiscard]] static bool starts() {
        if (!logsIn()) return false;
        GuideUtil::SetGuideFinished(GuideStep::EquipMerge);
        MergeManager& merge = MergeManager::Instance();
        // Every piece gets an id of its own, from GUID_MIN + 1 to GUID_MIN + 20, but otherwise the
        // same values, so that a dragged one finds equals.
        for (int i = 1; i <= 20; ++i)
            merge.addInGameObtain(
                std::make_shared<EquipInfo>(MergeBoard::GUID_MIN + i, 8, 1, ServerClock::now() + 3'600'000));
        merge.addInGameObtain(std::make_shared<EquipInfo>(1, 50));
        // Comes once, after all the pieces have been added.
        merge.handleInGameObtain();
        return true;
    }
};

// Within 33 ms.
void fullBoardOpens(benchmark::State& state) {
    GameWithBoard game;
    if (!GameWithBoard::starts()) return state.SkipWithError("The game doesn't start.");
    for (auto _ : state) {
        const auto screen = UIManager::Instance().Open<MergeMainController>();
        App::step(1.0 / 60);
        state.PauseTiming();
        // The screen outlives this call, so frames run until the reference is empty and the next
        // Open starts afresh.
        screen->Close();
        while (screen) App::step(0.1);
        state.ResumeTiming();
    }
}
BENCHMARK(fullBoardOpens)->Unit(benchmark::kMillisecond)->Iterations(20);

// With a piece dragged over its equals (1) at most one and a half times as long as at rest (0).
void boardFrame(benchmark::State& state) {
    GameWithBoard game;
    if (!GameWithBoard::starts()) return state.SkipWithError("The game doesn't start.");
    MergeMainController::createAndPopup();
    GameWithBoard::command("wait 1");
    float x = 0;
    for (auto _ : state) {
        // The finger moves 6 units a frame from x = 56 and jumps back to 50 after 90 frames, when
        // x reaches 540. 300 iterations make a little over three sweeps.
        if (state.range(0)) Input::injectPointer({50 + std::fmod(x += 6, 540.0f), 150}, true);
        App::step(1.0 / 60);
    }
    Input::injectPointer({50, 150}, false);  // or the finger would stay down in the next benchmark
    // A frame of no duration, in which the game can take in the release.
    App::step(0);
}
BENCHMARK(boardFrame)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->Iterations(300);

}  // namespace
