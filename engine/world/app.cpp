#include "engine/world/app.h"

#include <algorithm>
#include <chrono>
#include <ctime>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

#include "engine/base/clock.h"
#include "engine/base/frame.h"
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
    std::mutex lock;
    std::vector<std::function<void()>> actions;
};
Posted& posted() {
    static Posted& all = *new Posted;
    return all;
}

std::vector<std::function<void()>> takePosted() {
    std::lock_guard guard(posted().lock);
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

void frame(double seconds) {
    Clock::beginFrame(seconds);
    World& world = World::get();

    Frame::scenes();
    Frame::input();
    world.start();
    Frame::requests();
    runPosted();
    for (notYetFixed += Clock::frameTime(); notYetFixed > Clock::fixedStep - 1e-6;
         notYetFixed -= Clock::fixedStep) {
        world.fixedUpdate();
        Frame::physics();
    }
    Frame::betweenSteps(static_cast<float>(notYetFixed / Clock::fixedStep));
    world.update(Clock::frameTime());
    Frame::timers();
    Frame::tweens();
    Frame::flows();
    world.lateUpdate(Clock::frameTime());
    Frame::layout();
    Frame::draw();
    Frame::endOfFrame();
    world.freeEnded();
}

// As on a phone, a paused game stands still until it is seen again, and only the clocks go on.
void tick(double played) {
    if (paused) Frame::skipInput();
    else frame(played);
    Frame::ticks();
    Frame::saveSettings();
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
    return Frame::open(options);
}

void App::step(double seconds) {
    Clock::pass(seconds, true);
    tick(seconds);
    onStepped();
}

void App::run() {
    double last = secondsSinceBoot(), due = last;
    while (!quitting) {
        due = std::max(due + 1.0 / (paused ? pausedRate : frameRate), last);  // a late frame delays no other
        std::this_thread::sleep_for(std::chrono::duration<double>(due - secondsSinceBoot()));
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
    Frame::pauseSound(false);
    Frame::forgetScenes();
    Frame::stopRequests();
    Frame::stopFlows();
    World::get().clear();
    Frame::stopFlows();
    Frame::stopTweens();
    Timer::cancelAll();
    takePosted();
    Frame::saveSettings();
    Frame::close();
}

void App::post(std::function<void()> action) {
    std::lock_guard guard(posted().lock);
    posted().actions.push_back(std::move(action));
}

const AppOptions& App::options() { return current; }
void App::setFrameRate(int framesPerSecond) { frameRate = std::clamp(framesPerSecond, 1, 240); }

bool App::isPaused() { return paused; }

void App::setPaused(bool on) {
    if (on == paused) return;
    paused = on;
    Frame::pauseSound(on);
    onPause(on);
}
