/*
 * Times how content gets into the cache and out of its files. A local server publishes a made-up
 * site, and the download manager fetches it into an empty cache or finds that everything is
 * current; curl fetching the same card files gives a figure to compare with. The other benchmarks
 * open or read the largest packaged bundle and load the shared atlases. Removing the cache and
 * restarting the game are kept out of the timing.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <chrono>
#include <cstdlib>
#include <thread>

#include "benchmarks/running.h"
#include "game/content/atlas_loader.h"
#include "game/content/download/download_manager.h"
#include "game/content/res_manager.h"
#include "game/content/res_util.h"
#include "game/core/release_order.h"
#include "tests/content/site.h"

namespace {

// The game with an empty cache, and a server with so many sets of cards.
struct ContentGame : Running {
    explicit ContentGame(int files = 0, std::size_t size = 0) {
        setLogLevel(LogLevel::None);  // this server has no boxes, and each would be logged
        // The number is padded with spaces to the full size. So all files are equally long, yet no
        // two have the same content.
        for (int i = 0; i < files; ++i)
            site.put(fmt::format("Card/card_pack_{}.ab", i), fmt::format("{:{}}", i, size), "_1");
        site.put("Island/norway/norway_island.ab", "");
        site.put("Config/seasonal_card_packs.json", "{}");
        for (auto table :
             {"island_extra_en", "island_extra2_en", "locale_en", "game_config", "cards_en", "cardpacks_en"})
            site.put(fmt::format("Config/{}.json", table), "{}");
        // Publishing comes after the last file is put, as its result is the version that each
        // restart hands to the download manager.
        md5 = site.publish();
        server = Site::serve(site.folder);
    }
    // What the game holds is released here, before the members go, while the server and its folder
    // still exist.
    ~ContentGame() { ReleasedAtRestart::releaseAll(); }

    void restart() {
        // The order matters: the old game is released first, and the version is given last, to the
        // manager that the new game uses.
        ReleasedAtRestart::releaseAll();
        App::step(0);
        login(3, "norway");
        DownloadManager::Instance().setRemoteVersionMd5(md5);
    }
    // At 60 frames a second, as on the login screen
    void downloadAll() {
        const Later<DownloadEnd> all = DownloadManager::Instance().downloadAll({}, true);
        auto frame = std::chrono::steady_clock::now();
        while (!all.await_ready()) {
            // The deadline moves on by a fixed 16,667 µs, whatever the step took. After a late
            // frame the sleep is shorter or none, so the rate holds on average. A download can be
            // seen to end only between frames.
            std::this_thread::sleep_until(frame += std::chrono::microseconds(16'667));
            App::step(1.0 / 60);
        }
    }

    // Declared before the server, so destroyed after it: the folder outlives the server that reads
    // from it.
    Site site{data / "site"};
    std::string md5;
    std::unique_ptr<ContentServer> server;
};

constexpr int manyFiles = 2'000, fileSize = 20'000;

void fillEmptyCache(benchmark::State& state) {
    ContentGame game(manyFiles, fileSize);
    for (auto _ : state) {
        state.PauseTiming();
        // Without this the second round would find all files current and fetch nothing.
        Files::remove(ResUtil::PersistDataPath());
        game.restart();
        state.ResumeTiming();
        game.downloadAll();
    }
}
BENCHMARK(fillEmptyCache)->Iterations(5)->UseRealTime()->Unit(benchmark::kMillisecond);

void fetchTheSameWithCurl(benchmark::State& state) {
    ContentGame game(manyFiles, fileSize);
    // curl itself counts through the range in brackets and puts the number in place of #1. With -f
    // an HTTP error gives an exit code other than 0, and --create-dirs is needed because the
    // folder is removed before each round.
    const std::string command =
        fmt::format("curl -sf --create-dirs -o '{}Card/#1.ab' '{}{}Card/card_pack_[0-{}].ab'",
                    ResUtil::PersistDataPath(), game.server->url(), Site::below, manyFiles - 1);
    for (auto _ : state) {
        state.PauseTiming();
        Files::remove(ResUtil::PersistDataPath());
        state.ResumeTiming();
        if (std::system(command.c_str()) != 0) state.SkipWithError("curl failed");
    }
}
BENCHMARK(fetchTheSameWithCurl)->Iterations(5)->UseRealTime()->Unit(benchmark::kMillisecond);

void checkTenThousandCurrentFiles(benchmark::State& state) {
    ContentGame game(10'000, 8);
    game.restart();
    game.downloadAll();
    // The first download has filled the cache, so this count must not rise again. One more request
    // means that a round measured fetching rather than checking.
    const auto asked = game.server->requests().size();
    for (auto _ : state) {
        state.PauseTiming();
        game.restart();
        state.ResumeTiming();
        game.downloadAll();
    }
    if (game.server->requests().size() != asked) state.SkipWithError("something was fetched");
}
BENCHMARK(checkTenThousandCurrentFiles)->Iterations(20)->UseRealTime()->Unit(benchmark::kMillisecond);

Files::Path largestBundle() {
    // The list holds paths relative to the folder, so each is joined to it before its size is
    // asked for. At least one .ab file must be there, since the maximum of an empty range is
    // undefined.
    auto files = Files::list(ResUtil::DataPath());
    std::erase_if(files, [](const Files::Path& file) { return file.extension() != ".ab"; });
    for (Files::Path& file : files) file = ResUtil::DataPath() / file;
    return std::ranges::max(files, {},
                            [](const Files::Path& file) { return std::filesystem::file_size(file); });
}

void openLargestBundle(benchmark::State& state) {
    ContentGame game;
    const Files::Path file = largestBundle();
    for (auto _ : state) benchmark::DoNotOptimize(Bundle::open(file));
    state.SetLabel(file.filename());
}
BENCHMARK(openLargestBundle)->Unit(benchmark::kMicrosecond);

void readLargestBundle(benchmark::State& state) {
    ContentGame game;
    const Files::Path file = largestBundle();
    // Reads the whole file, which gives a measure for what opening the same bundle costs.
    for (auto _ : state) benchmark::DoNotOptimize(Files::read(file));
}
BENCHMARK(readLargestBundle)->Unit(benchmark::kMicrosecond);

void loadSharedAtlases(benchmark::State& state) {
    ContentGame game;
    for (auto _ : state) {
        // The first call to the instance loads the atlases, and the release makes the next round
        // load them again.
        AtlasLoader::Instance();
        ReleasedAtRestart::releaseAll();
    }
}
BENCHMARK(loadSharedAtlases)->Unit(benchmark::kMillisecond);

}  // namespace
