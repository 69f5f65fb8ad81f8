#include <benchmark/benchmark.h>
#include <malloc.h>
#include <zip.h>

#include "benchmarks/running.h"
#include "engine/drawing/camera.h"
#include "game/content/atlas_loader.h"
#include "game/content/font_loader.h"
#include "game/content/res_util.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_path_helper.h"

namespace {

struct BenchmarkPopup : UIPopupBase {};

// A panel with its title, two buttons and 17 rewards: 60 nodes.
std::string popupOf60Nodes() {
    std::string cells;
    for (int i = 0; i < 17; ++i)
        cells += fmt::format(R"(<Use template="RewardCell" at="{} {}" count.text="{}K"/>)", i % 4 * 128 - 192,
                             280 - i / 4 * 130, i + 1);
    return R"(<Node animator="popup" anchor="stretch"><Use template="Panel" size="580 860">
                <Use template="Title" title.text="Rewards"/>)" +
           cells + R"(<Use template="GreenButton" at="120 -360" label.text="Collect"/>
                <Use template="BlueButton" at="-120 -360" label.text="Later"/></Use></Node>)";
}

// The game with its screens' canvas, and the popup in a bundle that each opening has to read anew.
struct Screens : Running {
    Screens() {
        AtlasLoader::Instance();
        FontLoader::Instance();
        Resources::load<Template>("common/UIRoot")->instantiate();

        Files::Path file = ResUtil::CacheFile("Activity/benchmark.ab");
        std::filesystem::create_directories(file.parent_path());
        std::string xml = popupOf60Nodes();
        zip_t* zip = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
        zip_file_add(zip, "Popup.xml", zip_source_buffer(zip, xml.data(), xml.size(), 0), 0);
        zip_close(zip);
        UIPathHelper::setUIPath(typeName<BenchmarkPopup>(), "Activity/Benchmark/Popup");
    }
};

// From the call through its first frame, and on until it is gone: four frames, none of them painted.
void openAndClosePopupOf60Nodes(benchmark::State& state) {
    Screens game;
    auto round = [] {
        Ref<BenchmarkPopup> popup = UIManager::Instance().Open<BenchmarkPopup>();
        if (!popup) return false;
        App::step(1.0 / 60);
        popup->Close();
        while (popup) App::step(0.4);
        return true;
    };
    for (int i = 0; i < 100; ++i)  // what is loaded once has been loaded
        if (!round()) return state.SkipWithError("The popup doesn't open.");

    auto bytesInUse = [] { return static_cast<double>(mallinfo2().uordblks); };
    double before = bytesInUse();
    for (auto _ : state) round();
    state.counters["bytesGrown"] = bytesInUse() - before;
}
BENCHMARK(openAndClosePopupOf60Nodes)->Iterations(10'000)->Unit(benchmark::kMicrosecond);

// A frame of it on a phone without a graphics chip.
void paintPopupOf60Nodes(benchmark::State& state) {
    Screens game;
    UIManager::Instance().Open<BenchmarkPopup>();
    for (int frame = 0; frame < 60; ++frame) App::step(1.0 / 60);
    for (auto _ : state) benchmark::DoNotOptimize(readScreen());
}
BENCHMARK(paintPopupOf60Nodes)->Unit(benchmark::kMicrosecond);

}  // namespace
