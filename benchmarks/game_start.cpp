#include <benchmark/benchmark.h>

#include <chrono>

#include "benchmarks/running.h"
#include "engine/world/fields.h"
#include "game/core/device_helper.h"
#include "tests/running_game.h"

// The waits of a start, with all content current. Frames are stepped as fast as they can be, so that what is
// measured is the work; the player also waits the 0.5 s for which the login scene rests, and a few frames of
// 1/60 s.
namespace {

struct Game : Running, RunningGame {
    static void toLoginButtons() {
        while (!Object::findShown("btnGuestLogin")) App::step(1.0 / 60);
    }
    // No time passes while the servers are at work, or the login would time out.
    static void toGameScene() {
        callAction(*Object::findShown("btnGuestLogin"), "GuestLogin");
        while (Scenes::active() != "GameScene") App::step(Errand::anyUnderWay() ? 0 : 1e-3);
    }
};

void startToLoginButtons(benchmark::State& state) {
    Game game;
    for (auto _ : state) {
        AppLoader::Load();
        Game::toLoginButtons();
        state.PauseTiming();
        GameManager::Instance().ReleaseAll();
        Scenes::unload("LoginScene");
        App::step(0);
        state.ResumeTiming();
    }
}
BENCHMARK(startToLoginButtons)->Unit(benchmark::kMillisecond)->UseRealTime();

// One round is a login and a restart; `timed` says which of them counts.
enum class Timed { Login, Restart };
void loginAndRestart(benchmark::State& state, Timed timed) {
    Game game;
    if (!Game::logsIn()) return state.SkipWithError("The game doesn't start.");
    for (auto _ : state) {
        const auto begin = std::chrono::steady_clock::now();
        DeviceHelper::Instance().RestartApplication();
        Game::toLoginButtons();
        const auto restarted = std::chrono::steady_clock::now();
        Game::toGameScene();
        const auto took =
            timed == Timed::Restart ? restarted - begin : std::chrono::steady_clock::now() - restarted;
        state.SetIterationTime(std::chrono::duration<double>(took).count());
    }
}
BENCHMARK_CAPTURE(loginAndRestart, loginToGameScene, Timed::Login)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(10);
BENCHMARK_CAPTURE(loginAndRestart, restartToLoginButtons, Timed::Restart)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(10);

// What the disk must give for either: the bundles and tables that a start opens.
void readWhatAStartReads(benchmark::State& state) {
    Running app;
    const Files::Path package = Options::text("assets"), content = RunningGame::packedContent();
    std::vector<Files::Path> files{package / "resources.ab", package / "UI/font.ab",
                                   package / "Audios/audios.ab", package / "UI/topui.ab",
                                   content / "Config/locale_en.json"};
    for (const Files::Path& file : Files::list(package))
        if (file.string().ends_with("_atlas.ab")) files.push_back(package / file);
    for (const char* bundle : {"egypt_island.ab", "egypt_slot.ab"})
        files.push_back(content / "Island/egypt" / bundle);
    for (auto _ : state)
        for (const Files::Path& file : files) benchmark::DoNotOptimize(Files::read(file));
}
BENCHMARK(readWhatAStartReads)->Unit(benchmark::kMillisecond);

}  // namespace
