/*
 * Measures the reward effects over a logged-in game. One benchmark starts several effects, steps
 * to a chosen moment and then paints that moment again and again. The other plays a whole reward
 * animation each round and also reports how much the heap has grown by the end.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "benchmarks/running.h"
#include "engine/drawing/camera.h"
#include "game/data/profile_manager.h"
#include "game/hud/effects/effect_manager.h"
#include "tests/running_game.h"

namespace {

struct GameAtSlot : Running, RunningGame {};

// The largest shower at its densest, with 20 shields and 12 tokens in the air, drawn without a graphics chip.
void paintBusiestEffects(benchmark::State& state) {
    GameAtSlot game;
    if (!game.logsIn()) return state.SkipWithError("The game doesn't start.");
    EffectManager& effects = EffectManager::Instance();
    effects.showSlotWinCoin(3);
    KProfileManager::Instance().AddShields(20, true);
    for (int frame = 0; frame < 60; frame++) App::step(1.0 / 60);
    effects.showTokenEffect(std::make_shared<Item>(ItemType::Token, 12), "benchmark");
    // The coins are now 1.25 s old and the tokens 0.25 s. No step follows in the timed loop, so
    // every round paints the same picture.
    for (int frame = 0; frame < 15; frame++) App::step(1.0 / 60);
    for (auto _ : state) benchmark::DoNotOptimize(readScreen());
}
BENCHMARK(paintBusiestEffects)->Unit(benchmark::kMillisecond);

void payRewards(benchmark::State& state) {
    GameAtSlot game;
    if (!game.logsIn()) return state.SkipWithError("The game doesn't start.");
    Items items;
    for (ItemType type : {ItemType::Coin, ItemType::Gem, ItemType::Star, ItemType::Token})
        items.push_back(std::make_shared<Item>(type, 5));
    const auto pay = [&] {
        const Finish paid = EffectManager::Instance().showRewardAnim(items, "benchmark");
        while (!paid.await_ready()) App::step(0.1);
    };
    for (int i = 0; i < 50; i++) pay();  // what is loaded once has been loaded

    // Bytes that malloc has given out and not got back. As a double the difference may be
    // negative, where an unsigned one would wrap round.
    const auto bytesInUse = [] { return static_cast<double>(mallinfo2().uordblks); };
    const double before = bytesInUse();
    for (auto _ : state) pay();
    // The sum of all 1000 rounds: 48 bytes kept in each would show as 48000.
    state.counters["bytesGrown"] = bytesInUse() - before;
}
BENCHMARK(payRewards)->Iterations(1000)->Unit(benchmark::kMicrosecond);

}  // namespace
