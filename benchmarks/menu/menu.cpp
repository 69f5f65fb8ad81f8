/*
 * Measures how long the menu takes to open, and what a change of language with its restart costs
 * in time and memory. Both benchmarks run the whole game against its test server. The menu is
 * closed off the clock, while a language round is timed from the guest login to the login screen's
 * return.
 */
#include <benchmark/benchmark.h>

#include "benchmarks/running.h"
#include "game/core/device_helper.h"
#include "game/menu/menu_controller.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"
#include "tests/memory.h"
#include "tests/other_threads.h"
#include "tests/running_game.h"

namespace {

// The order of the bases matters: Running starts the app before RunningGame is built and stops it
// after that is gone.
struct GameWithMenu : Running, RunningGame {};

// From the tap to the end of the frame that shows it: less than a frame's 16.7 ms.
void menuFirstFrame(benchmark::State& state) {
    GameWithMenu game;
    if (!GameWithMenu::logsIn()) return state.SkipWithError("The game doesn't start.");
    for (auto _ : state) {
        const auto menu = UIManager::Instance().Open<MenuController>();
        App::step(1.0 / 60);
        state.PauseTiming();
        // Closing takes several frames. The next round may start only when the reference has
        // become empty.
        menu->Close();
        while (menu) App::step(0.1);
        state.ResumeTiming();
    }
}
BENCHMARK(menuFirstFrame)->Unit(benchmark::kMillisecond)->Iterations(50);

// The heap should be no larger after ten of them than after the first few.
void changeOfLanguage(benchmark::State& state) {
    GameWithMenu game;
    AppLoader::Load();
    bool runs = true;
    const auto change = [&] {
        constexpr int english = 10, german = 15;
        // Once a round has failed, runs stays false and the later ones skip their commands.
        runs = runs && GameWithMenu::tapsGuest() && GameWithMenu::reachesGame();
        LocaleManager& locale = LocaleManager::Instance();
        locale.SetLanguage(locale.CurrentLanguage() == english ? german : english);
        DeviceHelper::Instance().RestartApplication();
        runs = runs && GameWithMenu::command("until btnGuestLogin 600");
    };
    const auto heapAtRest = [] {
        GameWithMenu::command("wait 1");
        waitForOtherThreads();
        GameWithMenu::command("wait 0.1");
        return double(allocatedBytes());
    };
    // Four rounds, like the ten timed ones, are an even number, so both heap readings are taken in
    // the same language.
    for (int i = 0; i < 4; ++i) change();
    const double before = heapAtRest();
    for (auto _ : state) change();
    state.counters["grownKB"] = (heapAtRest() - before) / 1024;
    if (!runs) state.SkipWithError("The game doesn't start.");
}
BENCHMARK(changeOfLanguage)->Unit(benchmark::kMillisecond)->Iterations(10);

}  // namespace
