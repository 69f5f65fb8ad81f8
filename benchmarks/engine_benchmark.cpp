/*
 * Times basic engine work with no game on top: frames full of tweens and timers, a screen made
 * from a template, and the opening of two bundles. Each benchmark starts its own app, which the
 * objects and options need.
 */
#include <benchmark/benchmark.h>

#include "benchmarks/running.h"
#include "engine/assets/assets.h"
#include "engine/motion/tween.h"
#include "engine/world/fields.h"
#include "engine/world/object.h"
#include "engine/world/timer.h"

namespace {

void frameOfTweensAndTimers(benchmark::State& state) {
    Running app;
    for (int i = 0; i < 1000; ++i) {
        Object& node = Object::create("node");
        // Going back and forth, the tweens never finish, so the thousandth frame has as much to do
        // as the first.
        moveTo(node, {1, 2, 3}, 1).pingPong();
        every(node, 0, [&node] { benchmark::DoNotOptimize(node.position()); });
    }
    for (auto _ : state) App::step(1.0 / 60);
}
BENCHMARK(frameOfTweensAndTimers)->Unit(benchmark::kMicrosecond);

// The names here must match those in the template below, which is how the fields find their nodes.
// It is registered so that the template can name it as a class.
struct Screen100 : Component {
    Field<Object> title{this, "title"};
    Fields<Object> cells{this, "cell"};
    Action onClick{this, "onClick", [] {}};
};
REGISTER_COMPONENT(Screen100);

void screenOf100Nodes(benchmark::State& state) {
    Running app;
    std::string xml =
        R"(<Node name="Screen" class="Screen100" anchor="stretch"><Text name="title" text="Title"/>)";
    // 49 images with a text in each make 98 nodes; the screen itself and its title bring them to
    // 100.
    for (int i = 0; i < 49; ++i)
        xml +=
            R"(<Image name="cell" at="10 20" size="100 80" color="#FFEECC"><Text name="count" text="x1" fontSize="20"
                  outline="2" color="#332211"/></Image>)";
    auto view = Template::parse("Screen", xml + "</Node>");
    Object& parent = Object::create("parent");
    parent.setActive(false);  // without the time to draw it
    for (auto _ : state) {
        view->instantiate(&parent).destroy();
        // The step belongs to the round, so that what destroy() leaves for the next frame is paid
        // for and doesn't pile up.
        App::step(1.0 / 60);
    }
}
BENCHMARK(screenOf100Nodes)->Unit(benchmark::kMicrosecond);

// What the first popup waits for: its bundle, and its template read.
void openBundleOfScreens(benchmark::State& state) {
    Running app;
    // The bundle is a temporary and closes at the end of the statement, so each round opens it
    // afresh.
    for (auto _ : state) Bundle::open(App::options().assets + "/UI/popup.ab")->load<Template>("NoticePopup");
}
BENCHMARK(openBundleOfScreens)->Unit(benchmark::kMicrosecond);

// Until the pixels of a sprite are there.
void openBundleOfLargestAtlas(benchmark::State& state) {
    Running app;
    for (auto _ : state) {
        auto bundle = Bundle::open(App::options().assets + "/common_atlas.ab");
        // Asking for one pixel forces the wait for all that must be decoded first. Real time is
        // used so that work on other threads counts.
        bundle->load<Atlas>("common_atlas")->sprites().front()->texture->argb(0, 0);
    }
}
BENCHMARK(openBundleOfLargestAtlas)->UseRealTime()->Unit(benchmark::kMillisecond);

}  // namespace
