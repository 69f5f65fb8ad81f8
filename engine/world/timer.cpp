#include "engine/world/timer.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/base/clock.h"

namespace {
int era = 0;  // a new one ends all timers of the last
}

struct Timer::State {
    Lifeline line;
    std::function<void()> call;
    double due;
    double interval;  // 0: with the next frame
    bool again;
    bool ended = false;
    std::int64_t frame = Clock::frame();  // in which it was started or called last
    int born = era;

    bool runs() const { return !ended && born == era && line.holds(); }
};

namespace {

using Entry = std::shared_ptr<Timer::State>;

const double tolerance = 1e-6;  // ten steps of 0.1 s make a second

std::vector<Entry> nextFrame;  // timers of 0 s, in the order of their start
struct Waiting {
    double due;
    std::int64_t number;
    Entry timer;
    bool operator<(const Waiting& o) const { return due != o.due ? due > o.due : number > o.number; }
};
std::vector<Waiting> waiting;  // a heap with the next one at its front
std::int64_t started = 0;
std::size_t sweepAt = 1024;
double sweptAt = 0;

// Ended ones must not pile up until they are due, nor what they hold. That may start others when it goes.
void sweep() {
    const auto ended =
        std::partition(waiting.begin(), waiting.end(), [](const Waiting& w) { return w.timer->runs(); });
    const std::vector<Waiting> gone(std::move_iterator(ended), std::move_iterator(waiting.end()));
    waiting.erase(ended, waiting.end());
    std::make_heap(waiting.begin(), waiting.end());
    sweepAt = std::max<std::size_t>(1024, waiting.size() * 2);
    sweptAt = Clock::realTime();
}

void push(Entry timer) {
    if (timer->interval == 0) return nextFrame.push_back(std::move(timer));
    if (waiting.size() >= sweepAt) sweep();
    double due = timer->due;
    waiting.push_back({due, ++started, std::move(timer)});
    std::push_heap(waiting.begin(), waiting.end());
}

void fire(Entry timer) {
    if (!timer->runs()) return;
    timer->frame = Clock::frame();
    timer->ended = !timer->again;
    auto call = std::move(timer->call);
    call();
    if (!timer->runs()) return;
    timer->call = std::move(call);
    timer->due += timer->interval;
    push(std::move(timer));
}

Timer start(const Owner& owner, double seconds, std::function<void()> call, bool again) {
    double interval = seconds > tolerance ? seconds : 0;
    auto state =
        std::make_shared<Timer::State>(owner, std::move(call), Clock::time() + interval, interval, again);
    push(state);
    return Timer(std::move(state));
}

}  // namespace

Timer after(const Owner& owner, double seconds, std::function<void()> call) {
    return start(owner, seconds, std::move(call), false);
}

Timer every(const Owner& owner, double seconds, std::function<void()> call) {
    return start(owner, seconds, std::move(call), true);
}

void Timer::cancel() {
    if (!state_) return;
    state_->ended = true;
    state_->call = nullptr;
}

bool Timer::done() const { return !state_ || !state_->runs(); }

void Timer::cancelAll() {
    ++era;
    std::exchange(nextFrame, {});
    std::exchange(waiting, {});
}

void Timer::callDue() {
    if (Clock::realTime() >= sweptAt + 60) sweep();
    for (Entry& timer : std::exchange(nextFrame, {})) {
        if (timer->frame == Clock::frame()) nextFrame.push_back(std::move(timer));
        else fire(std::move(timer));
    }
    while (!waiting.empty() && waiting.front().due <= Clock::time() + tolerance) {
        std::pop_heap(waiting.begin(), waiting.end());
        Entry timer = std::move(waiting.back().timer);
        waiting.pop_back();
        fire(std::move(timer));
    }
}
