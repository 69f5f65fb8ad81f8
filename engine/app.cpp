#include "engine/app.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

#include "engine/clock.h"
#include "engine/frame.h"
#include "engine/timer.h"
#include "engine/world.h"

Signal<bool> App::onPause;
Signal<bool> App::onFocus;
Signal<> App::onQuit;

namespace {

const double longestFrame = 0.25;  // after a standstill the game goes on where it was

AppOptions current;
bool running = false, paused = false;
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

void frame(double seconds, bool byHand) {
    Clock::advance(seconds, byHand);
    World& world = World::get();

    Frame::scenes();
    Frame::input();
    world.start();
    Frame::requests();
    runPosted();
    for (notYetFixed += Clock::frameTime(); notYetFixed > Clock::fixedStep - 1e-6;
         notYetFixed -= Clock::fixedStep)
        world.fixedUpdate();
    world.update(Clock::frameTime());
    Frame::timers();
    Frame::tweens();
    Frame::flows();
    world.lateUpdate(Clock::frameTime());
    Frame::layout();
    Frame::draw();
    Frame::endOfFrame();
    Frame::saveSettings();
    world.freeEnded();
}

}  // namespace

void App::start(const AppOptions& options) {
    current = options;
    notYetFixed = 0;
    paused = false;
    Clock::setScale(1);
    Frame::open(options);
}

void App::step(double seconds) { frame(seconds, true); }

void App::run() {
    using namespace std::chrono;
    running = true;
    for (auto last = steady_clock::now(), due = last; running;) {
        if (paused) {  // as on a phone: the game stands still until it is seen again
            std::this_thread::sleep_for(50ms);
            Frame::input();
            last = due = steady_clock::now();
            continue;
        }
        due =
            std::max(due + microseconds(1'000'000 / frameRate), last);  // a late frame doesn't delay the next
        std::this_thread::sleep_until(due);
        auto now = steady_clock::now();
        double seconds = std::min(duration<double>(now - last).count(), longestFrame);
        last = now;
        frame(seconds, false);
        for (int more = 1; more < current.speed && running; ++more) {
            Clock::shiftUtc(std::llround(seconds * 1000));
            frame(seconds, false);
        }
    }
}

void App::quit() { running = false; }

void App::stop() {
    onQuit();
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

void App::setPaused(bool on) {
    if (on == paused) return;
    paused = on;
    onPause(on);
}
