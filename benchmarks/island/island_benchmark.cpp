/*
 * Times three parts of the island screens in a logged-in game: loading the next island behind the
 * finish popup, refreshing the rows of the shop, and opening the map with a short and a long list.
 * The first reports its own time for each round, the worst frame instead of the sum; the other two
 * are timed as usual.
 */
#include <benchmark/benchmark.h>

#include <chrono>

#include "benchmarks/running.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"
#include "game/island/map/map_controller.h"
#include "game/island/player/island_finish_controller.h"
#include "game/island/shop/island_shop_controller.h"
#include "game/ui/ui_manager.h"
#include "tests/running_game.h"

namespace {

struct IslandGame : Running, RunningGame {};

// What counts is the longest frame while the island loads behind the fireworks: it must stay below 33 ms.
void longestFrameOfAnIslandsLoad(benchmark::State& state) {
    IslandGame game;
    if (!IslandGame::logsIn()) return state.SkipWithError("The game doesn't start.");
    for (auto _ : state) {
        Island& island = *KProfileManager::Instance().Profile()->island;
        // The name changes every round, so the island to load is never the one just loaded. Two
        // rounds therefore load norway and one other, or japan and then norway.
        island.name = island.name == "norway" ? "japan" : "norway";
        const Routine way = run(nobody, IslandFinishController::createAndPopup(island.id));
        std::chrono::duration<double> longest{};
        // The button appearing ends the round. Frames of 4, 21 and 9 ms before it would give 21
        // ms.
        while (!Object::findShown("btnNext")) {
            const auto begin = std::chrono::steady_clock::now();
            App::step(1.0 / 60);
            longest =
                std::max<std::chrono::duration<double>>(longest, std::chrono::steady_clock::now() - begin);
        }
        UIManager::Instance().CloseUI<IslandFinishController>();
        // A second of game time lets the closed popup go before the next round, outside the time
        // that is reported.
        IslandGame::command("wait 1");
        state.SetIterationTime(longest.count());
    }
}
BENCHMARK(longestFrameOfAnIslandsLoad)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(2);

void tickOfTheShop(benchmark::State& state) {
    IslandGame game;
    if (!IslandGame::logsIn()) return state.SkipWithError("The game doesn't start.");
    PlayerIslandManager::Current()->ShowShop(PlayerIslandManager::OpenType::Menu);
    // The rows are looked up once and used through plain pointers, so the shop must stay open
    // during the loop.
    const auto rows = UIManager::Instance().object().allInChildren<IslandShopItem>();
    for (auto _ : state)
        for (IslandShopItem* row : rows) row->Refresh();
}
BENCHMARK(tickOfTheShop);

void openTheMap(benchmark::State& state) {
    IslandGame game;
    if (!IslandGame::logsIn()) return state.SkipWithError("The game doesn't start.");
    // Only the length of the list matters here, so every entry is the same island. The extra data
    // is cleared after the list is replaced, so that none of it stays from before.
    TableManager::setIslandList(std::vector<Str>(state.range(0), "egypt"));
    TableManager::ClearIslandExtra();
    for (auto _ : state) {
        UIManager::Instance().Open<MapController>(true)->DestroySelf();
        // A step of no length lets the closed map be cleared away without moving any animation on,
        // so maps don't gather from round to round.
        App::step(0);
    }
}
BENCHMARK(openTheMap)->Arg(10)->Arg(500)->Unit(benchmark::kMillisecond);

}  // namespace
