#include "engine/app.h"

#include <algorithm>
#include <chrono>
#include <ctime>
#include <thread>
#include <utility>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/assets/audio.h"
#include "engine/assets/scenes.h"
#include "engine/assets/web.h"
#include "engine/base/arrivals.h"
#include "engine/base/clock.h"
#include "engine/base/settings.h"
#include "engine/drawing/screen.h"
#include "engine/motion/flow.h"
#include "engine/motion/tween.h"
#include "engine/physics/physics.h"
#include "engine/platform/input.h"
#include "engine/platform/window.h"
#include "engine/widgets/widgets.h"
#include "engine/world/timer.h"
#include "engine/world/world.h"

Signal<bool> App::onPause;
Signal<bool> App::onFocus;
Signal<> App::onQuit;
Signal<> App::onStepped;

namespace {

const double longestFrame = 0.25;  // after a standstill the game goes on where it was
const int pausedRate = 20;         // looks at the window, a second

AppOptions current;
bool quitting = false, paused = false;
int frameRate = 60;
double notYetFixed = 0;  // game time that the fixed steps have still to make up for

// Never destroyed: other threads may post until the very end of the program.
struct Posted {
    const std::thread::id mainThread = std::this_thread::get_id();
    std::vector<std::function<void()>> actions;
    Arrivals<std::function<void()>> fromOthers;
};
Posted& posted() {
    static Posted& all = *new Posted;
    return all;
}
const Posted& madeAtOnce = posted();  // by the main thread

std::vector<std::function<void()>> takePosted() {
    while (auto action = posted().fromOthers.take()) posted().actions.push_back(std::move(*action));
    return std::exchange(posted().actions, {});
}

// Also what is posted meanwhile; the limit is for actions that post themselves for ever.
void runPosted() {
    for (int round = 0; round < 100; ++round) {
        auto actions = takePosted();
        if (actions.empty()) return;
        for (auto& action : actions) std::exchange(action, nullptr)();
    }
}

// In rounds, since the last calls of what ends may end more.
void freeEnded() {
    while (World::get().hasEnded()) {
        Flows::endOrphans();  // whose locals may still use their owners
        World::get().freeEnded();
    }
}

void frame(double seconds) {
    Clock::beginFrame(seconds);
    World& world = World::get();

    Scenes::takeOver();
    Input::read();
    world.start();
    Web::answer();
    runPosted();
    for (notYetFixed += Clock::frameTime(); notYetFixed > Clock::fixedStep - 1e-6;
         notYetFixed -= Clock::fixedStep) {
        world.fixedUpdate();
        Physics::step();
    }
    Physics::showBetweenSteps(static_cast<float>(notYetFixed / Clock::fixedStep));
    world.update(Clock::frameTime());
    Timer::callDue();
    Tween::advanceAll();
    Flows::resume();
    world.lateUpdate(Clock::frameTime());
    LayoutGroup::rebuildAll();
    Window::draw();
    Flows::endFrame();
    freeEnded();
}

// As on a phone, a paused game stands still until it is seen again, and only the clocks go on.
void tick(double played) {
    if (paused) Input::skip();
    else frame(played);
    Flows::tick();
    SettingsStore::writeChanged();
}

// Unlike the steady clock this one also counts while the machine sleeps.
double secondsSinceBoot() {
    timespec now;
    clock_gettime(CLOCK_BOOTTIME, &now);
    return double(now.tv_sec) + double(now.tv_nsec) / 1e9;
}

}  // namespace

bool App::start(const AppOptions& options) {
    current = options;
    notYetFixed = 0;
    quitting = false;
    Clock::setScale(1);
    Resources::use(options.assets);
    Audio::setHeard(!options.headless);
    Screen::resize(options.width, options.height);
    return options.headless || Window::open(options.title);
}

void App::step(double seconds) {
    Clock::pass(seconds, true);
    tick(seconds);
    onStepped();
}

void App::run() {
    double last = secondsSinceBoot(), due = last;
    while (!quitting) {
        const double interval = 1.0 / (paused ? pausedRate : frameRate);
        const bool screenWaits = !paused && Window::waitsForScreen(frameRate);
        // A late frame isn't followed by a hasty one.
        if ((due += interval) < last || screenWaits) due = last + interval;
        const double wake = screenWaits ? due - interval / 2 : due;  // it doesn't wait for a covered window
        std::this_thread::sleep_for(std::chrono::duration<double>(wake - secondsSinceBoot()));
        double now = secondsSinceBoot(), seconds = now - std::exchange(last, now);
        double played = std::min(seconds, longestFrame);
        Clock::pass(seconds, false);
        tick(played);
        for (int more = 1; more < current.speed && !quitting; ++more) {
            Clock::skip(played);
            tick(played);
        }
    }
}

void App::quit() { quitting = true; }

void App::stop() {
    onQuit();
    paused = false;
    Audio::setPaused(false);
    Scenes::forgetAll();
    Web::abortAll();
    Flows::stopAll();
    for (int round = 0; round < 10 && !World::get().roots.empty(); ++round) {
        World::get().endAll();
        freeEnded();
    }
    Flows::stopAll();
    Tween::killAll();
    Timer::cancelAll();
    takePosted();
    SettingsStore::saveAll();
    Window::close();
}

void App::post(std::function<void()> action) {
    if (std::this_thread::get_id() == posted().mainThread) posted().actions.push_back(std::move(action));
    else posted().fromOthers.bring(std::move(action));
}

const AppOptions& App::options() { return current; }
void App::setFrameRate(int framesPerSecond) { frameRate = std::clamp(framesPerSecond, 1, 240); }

bool App::isPaused() { return paused; }

void App::setPaused(bool on) {
    if (on == paused) return;
    paused = on;
    Audio::setPaused(on);
    onPause(on);
}
