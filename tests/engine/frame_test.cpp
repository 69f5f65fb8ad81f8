/*
 * Checks what happens within a frame and how the clocks move. Tests either drive App::step with a
 * chosen length, which needs no real waiting, or let App::run go in real time until a timer calls
 * App::quit. Game time can be scaled, paused or held back after a standstill while real time goes
 * on, and timers follow game time.
 */
#include <string>
#include <thread>
#include <vector>

#include "engine/base/clock.h"
#include "engine/motion/flow.h"
#include "engine/world/object.h"
#include "engine/world/timer.h"
#include "tests/app_test.h"

namespace {

struct Frames : AppTest {
    std::string log;
};

TEST_F(Frames, CallEverythingInOrder) {
    struct Part : Component {
        std::string* log;
        void started() override { *log += "started "; }
        void fixedUpdate() override { *log += "fixed "; }
        void update(float) override { *log += "update "; }
        void lateUpdate(float) override { *log += "late "; }
    };
    Object& node = Object::create("node");
    node.add<Part>().log = &log;
    auto flow = [](std::string& log) -> Flow<> {
        co_await nextFrame();
        log += "flow ";
        co_await endOfFrame();
        log += "end";
    };
    run(node, flow(log));
    moveXTo(node, 1, 0.01).onDone([&] { log += "tween "; });
    after(node, 0, [&] { log += "timer "; });
    App::post([&] {
        log += "posted ";
        App::post([&] { log += "meanwhile "; });
    });
    // One step is long enough for two fixed updates, the tween of 0.01 and the timer of 0, so the
    // whole order shows in a single frame. An action posted by a posted action still runs in the
    // same frame.
    App::step(0.045);
    EXPECT_EQ(log, "started posted meanwhile fixed fixed update timer tween flow late end");
}

TEST_F(Frames, KeepTheirPaceWhileTheGameRuns) {
    std::int64_t frames = Clock::frame(), utc = Clock::utcMs();
    App::setFrameRate(100);
    after(nobody, 0.25, [] { App::quit(); });
    App::run();
    App::setFrameRate(60);
    // At 100 frames a second, 0.25 seconds take about 25 frames; a loop that didn't wait between
    // frames would run far more.
    EXPECT_LE(Clock::frame() - frames, 27);
    EXPECT_GE(Clock::utcMs() - utc, 240);
}

TEST_F(Frames, TakeActionsFromAnyThread) {
    int sum = 0;
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; ++i)
        threads.emplace_back([&] {
            // sum needs no lock: the threads only queue the actions, and step() runs them here
            // after the threads have joined.
            for (int n = 0; n < 1000; ++n) App::post([&] { ++sum; });
        });
    for (auto& thread : threads) thread.join();
    App::step(0);
    EXPECT_EQ(sum, 4000);

    std::function<void()> again = [&] { App::post(again); };  // must not hold the game for ever
    again();
    App::step(0);
}

TEST_F(Frames, CarryGameTimeAndWallClock) {
    App::step(0);  // from here on the wall clock moves by hand
    Clock::shiftUtc(1'700'000'000'000 - Clock::utcMs());
    double time = Clock::time(), real = Clock::realTime();
    std::int64_t utc = Clock::utcMs(), ticks = Clock::localTicks();
    Clock::setScale(0.5);
    App::step(10);
    EXPECT_DOUBLE_EQ(Clock::time() - time, 5);
    EXPECT_DOUBLE_EQ(Clock::realTime() - real, 10);
    EXPECT_EQ(Clock::frameTime(), 5);
    EXPECT_EQ(Clock::utcMs() - utc, 10'000);
    EXPECT_EQ(Clock::localTicks() - ticks, 100'000'000);
}

TEST_F(Frames, StandStillWhilePausedButRealTimeGoesOn) {
    double time = Clock::time(), real = Clock::realTime(), away = 0;
    bool called = false;
    after(nobody, 0, [&] { called = true; });
    // The listener must hear of the return after real time has caught up, so its last call
    // measures the full 600 seconds.
    App::onPause.listen(Object::create("listener"), [&](bool) { away = Clock::realTime() - real; });
    App::setPaused(true);
    App::step(600);
    App::setPaused(false);
    EXPECT_DOUBLE_EQ(away, 600);
    EXPECT_EQ(Clock::time(), time);
    EXPECT_FALSE(called);
}

TEST_F(Frames, OfTheRealClockLoseNoRealTimeToAStandstill) {
    double time = Clock::time(), real = Clock::realTime();
    App::post([] { std::this_thread::sleep_for(std::chrono::milliseconds(600)); });
    after(nobody, 0, [] { after(nobody, 0, App::quit); });
    App::run();
    EXPECT_GE(Clock::realTime() - real, 0.6);
    // Real time holds all of the 0.6 seconds slept, while the long frame moves game time by less
    // than that.
    EXPECT_LE(Clock::time() - time, 0.55);  // the game itself goes on where it was
}

}  // namespace
