/*
 * Times the opening of the store, scrolling through it, and the opening of a pack offer. All three
 * log in through starts, which waits until the pet products are there, so that the store is
 * measured with them. The openings are timed with one frame and the removal of the screen.
 * Scrolling keeps one store open and reads the screen back in every frame.
 */
#include <benchmark/benchmark.h>

#include "benchmarks/running.h"
#include "engine/drawing/camera.h"
#include "game/activities/activity_manager.h"
#include "game/store/packs/pack_activities.h"
#include "game/store/store_controller.h"
#include "game/store/store_manager.h"
#include "game/ui/guide/guide_util.h"
#include "tests/running_game.h"

namespace {

struct GameWithFullStore : Running, RunningGame {
    GameWithFullStore() : RunningGame(4) {}
    static bool starts() {
        if (!logsIn() || !until([] { return !StoreManager::Instance().GetPetProducts().empty(); }))
            return false;
        GuideUtil::SetGuideFinished(GuideStep::EquipEntry);
        return true;
    }
};

void openStore(benchmark::State& state) {
    GameWithFullStore game;
    if (!game.starts()) return state.SkipWithError("The game doesn't start.");
    for (auto _ : state) {
        StoreController::createAndPopup();
        App::step(1.0 / 60);
        // The store is removed within the timing, and the next iteration builds it again.
        StoreManager::Instance().storeUI->DestroySelf();
    }
}
BENCHMARK(openStore)->Unit(benchmark::kMillisecond);

// Drawn without a graphics chip.
void scrollStore(benchmark::State& state) {
    GameWithFullStore game;
    if (!game.starts()) return state.SkipWithError("The game doesn't start.");
    StoreController::createAndPopup();
    // One second of game time, in which the store can finish opening before it is scrolled.
    for (int frame = 0; frame < 60; frame++) App::step(1.0 / 60);
    ScrollView& list = *StoreManager::Instance().storeUI->object().inChildren<ScrollView>();
    for (auto _ : state) {
        // Wraps round at the end: with a maximum of 1,000, an offset of 990 is followed by 20. The
        // list thus keeps moving in any number of iterations.
        list.scrollTo({0, std::fmod(list.offset().y + 30, list.maxOffset().y)});
        App::step(1.0 / 60);
        benchmark::DoNotOptimize(readScreen());
    }
}
BENCHMARK(scrollStore)->Unit(benchmark::kMillisecond);

// Ten blocks, whose bundle is in the cache.
void openTierPack(benchmark::State& state) {
    GameWithFullStore game;
    // Has to come before starts, which logs in.
    game.server.with([](Realm& realm) { realm.settings["events"] = "pearl_path"; });
    const auto packs = ActivityManager::getAll<MultiTiersPackActivity>;
    // packs() asks the manager anew at each call, and the test for an empty list guards the index.
    if (!game.starts() || !game.until([&] { return !packs().empty() && packs()[0]->isOpen(); }))
        return state.SkipWithError("The offer doesn't open.");
    for (auto _ : state) {
        const Ref<UIBase> popup = packs()[0]->showIntroducePopup();
        App::step(1.0 / 60);
        if (popup) popup->DestroySelf();
    }
}
BENCHMARK(openTierPack)->Unit(benchmark::kMillisecond);

}  // namespace
