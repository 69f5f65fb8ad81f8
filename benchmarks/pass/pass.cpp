/*
 * Times the battle pass track in two ways: building and destroying it, and scrolling it frame by
 * frame. Both benchmarks first call hasPass, which logs in and waits for the activity and its
 * resources. Only then may openTrack be used, because it dereferences the activity without a
 * check.
 */
#include <benchmark/benchmark.h>

#include "benchmarks/running.h"
#include "game/activities/activity_screens.h"
#include "game/activities/battle_pass/battle_pass_introduce_controller.h"
#include "tests/running_game.h"

namespace {

struct GameWithPass : Running, RunningGame {
    GameWithPass() : RunningGame(3) {
        server.with([](Realm& realm) { realm.settings["events"] = "battle_pass"; });
    }
    static const BattlePassActivity* pass() { return BattlePassActivity::getBattlePassActivity(); }
    bool hasPass() {
        if (!logsIn()) return false;
        // Gives up after 6,000 steps of 1/60 s, which are 100 seconds of game time. The pointer is
        // tested first, as there may be no activity yet.
        for (int frame = 0; frame < 6000 && !(pass() && pass()->isResExist()); ++frame) App::step(1.0 / 60);
        ActivityManager::Instance().showBattlePassProgressOnce = true;
        return pass() && pass()->isResExist();
    }
    static Object& openTrack() {
        return openActivityScreen<BattlePassIntroduceController>(pass()->getIntroducePath(), *pass(), false)
            ->object();
    }
};

void openPassTrack(benchmark::State& state) {
    GameWithPass game;
    if (!game.hasPass()) return state.SkipWithError("The pass doesn't open.");
    // The destruction is timed too, and no frame runs in between.
    for (auto _ : state) game.openTrack().destroyNow();
}
BENCHMARK(openPassTrack)->Iterations(30)->Unit(benchmark::kMillisecond);

void scrollPassTrack(benchmark::State& state) {
    GameWithPass game;
    if (!game.hasPass()) return state.SkipWithError("The pass doesn't open.");
    ScrollView& list = *game.openTrack().inChildren<ScrollView>();
    for (auto _ : state) {
        // Each frame asks for 19 units more than the current offset, so the list is moved anew
        // every time.
        list.scrollTo(list.offset() + Vec2(0, 19));
        App::step(1.0 / 60);
    }
}
BENCHMARK(scrollPassTrack)->Iterations(300)->Unit(benchmark::kMillisecond);

}  // namespace
