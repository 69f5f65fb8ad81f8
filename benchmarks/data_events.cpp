/*
 * Times the two calls that game data changes go through most directly: an event sent to ten
 * listeners, and coins added to a fresh profile. Neither starts a game; each uses the manager's
 * instance and releases it at the end, so that nothing carries over to the next benchmark.
 */
#include <benchmark/benchmark.h>

#include "game/core/event_manager.h"
#include "game/data/profile_manager.h"

namespace {

struct Ear : Entity {
    int64_t heard = 0;
    void onItemChanged(const ItemChangeEventParam& change) { heard += change.itemNum; }
};

void triggerWithTenListeners(benchmark::State& state) {
    EventManager& events = EventManager::Instance();
    Ear listeners[10];
    for (Ear& listener : listeners)
        events.AddListener(EventManager::Keys::ItemChanged, {&listener, &Ear::onItemChanged});
    ItemChangeEventParam change;
    change.itemNum = 1;
    for (auto _ : state) events.TriggerEvent(EventManager::Keys::ItemChanged, change);
    benchmark::DoNotOptimize(listeners[9].heard);
    // The listeners live on this function's stack, so the manager has to go before they do.
    EventManager::Release();
}
BENCHMARK(triggerWithTenListeners)->Iterations(1'000'000);

void changeCurrency(benchmark::State& state) {
    KProfileManager& player = KProfileManager::Instance();
    player.SetProfile(std::make_shared<KProfile>());
    for (auto _ : state) player.AddCoins(1, "");
    benchmark::DoNotOptimize(player.Coins());
    KProfileManager::Release();
}
BENCHMARK(changeCurrency)->Iterations(1'000'000);

}  // namespace
