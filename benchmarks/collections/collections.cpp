/*
 * Times the screens of two collection events, treasure hunt and target shooting, in a game that is
 * logged in with just the one event under test. The fixture sets the event on the server, logs in,
 * lets three seconds of game time pass and marks both starting guides as finished. After that the
 * benchmarks reach the activity through its manager and the open screens through the UI manager.
 * Game time moves only when a benchmark steps it.
 */
#include <benchmark/benchmark.h>

#include "benchmarks/running.h"
#include "game/activities/activity_manager.h"
#include "game/activities/target_shooting/target_shooting_activity.h"
#include "game/activities/target_shooting/target_shooting_main_controller.h"
#include "game/activities/treasure_hunt/treasure_hunt_activity.h"
#include "game/activities/treasure_hunt/treasure_main_controller.h"
#include "game/data/profile_manager.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/ui_manager.h"
#include "tests/other_threads.h"
#include "tests/running_game.h"

namespace {

struct GameWithCollection : Running, RunningGame {
    explicit GameWithCollection(const char* event) : RunningGame(3) {
        // The setting has to be on the server before the login below, which is when the player
        // first meets it.
        server.with([&](Realm& realm) { realm.settings["events"] = event; });
        if (!logsIn()) return;
        settle(3);
        GuideUtil::SetGuideFinished(GuideStep::TreasureHuntStart);
        GuideUtil::SetGuideFinished(GuideStep::TargetShootingStart);
    }
    // Other threads are waited for before each step, so that their results don't depend on how
    // fast the machine is. 3 seconds take about 60 steps.
    static void settle(double seconds) {
        for (; seconds > 0; seconds -= 0.05) waitForOtherThreads(), App::step(0.05);
    }
    static TreasureHuntActivity& huntWith25Jars() {
        TreasureHuntActivity& hunt = *ActivityManager::getAll<TreasureHuntActivity>().at(0);
        // This replaces the configuration that came with the login, so it has to be done before
        // the screen is shown.
        hunt.updateActivityConfig({{"rewardCount", 25}, {"levelCount", 6}});
        return hunt;
    }
};

void frameWhileJarsDropIn(benchmark::State& state) {
    GameWithCollection game("treasure_hunt");
    game.huntWith25Jars().showMainUI();
    // The timed frames are the 60 after this, which is the second from 1.5 s to 2.5 s after the
    // opening.
    game.settle(1.5);
    for (auto _ : state) App::step(1.0 / 60);
}
BENCHMARK(frameWhileJarsDropIn)->Iterations(60)->Unit(benchmark::kMillisecond);

// A change of level builds the jars alone, so it costs less than this; both have 16 ms.
void openTombWith25Jars(benchmark::State& state) {
    GameWithCollection game("treasure_hunt");
    TreasureHuntActivity& hunt = game.huntWith25Jars();
    for (auto _ : state) {
        hunt.showMainUI();
        // Destroyed at once, so that the next round has to build the screen again.
        UIManager::Instance().FindUI<TreasureMainController>()->object().destroyNow();
    }
}
BENCHMARK(openTombWith25Jars)->Iterations(50)->Unit(benchmark::kMillisecond);

// The number of objects must not grow with the shots: both runs end on a board with one fallen target.
void shootTargets(benchmark::State& state) {
    GameWithCollection game("target_shooting");
    KProfileManager& player = KProfileManager::Instance();
    // The tokens are given on both sides, to the server's record and to the local player, so that
    // the two agree when the shots are paid for.
    game.server.with([id = player.UserId()](Realm& realm) { realm.find(id)->tokens2 = 1000; });
    player.AddTokens2(1000, "benchmark");
    ActivityManager::getAll<TargetShootingActivity>().at(0)->onEntranceClicked();
    auto& booth = *UIManager::Instance().object().inChildren<TargetShootingMainHelper>();
    std::size_t shot = 0;
    for (auto _ : state) {
        booth.shootEvent();
        game.settle(2.5);
        // The nine items are taken in turn. 10 = 9 + 1 and 208 = 23 * 9 + 1, so either run ends
        // one shot after a round of nine, and their widget counts can be compared.
        booth.itemList[shot++ % 9].clickEvent();
        game.settle(7);
    }
    state.counters["widgets"] = UIManager::Instance().object().allInChildren<Component>().size();
}
BENCHMARK(shootTargets)->Iterations(10)->Unit(benchmark::kMillisecond);
BENCHMARK(shootTargets)->Iterations(208)->Unit(benchmark::kMillisecond);

}  // namespace
