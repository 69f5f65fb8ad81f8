#include "engine/motion/flow.h"

#include <algorithm>

#include "engine/base/clock.h"
#include "engine/base/frame.h"

struct Routine::State {
    State(const Owner& owner, Flow<> flow) : line(owner), flow(std::move(flow)) {}

    bool goesOn() const { return flow.handle() && !flow.handle().done() && !stopped && line.holds(); }

    // Destroys its locals, unless it is just running: then as soon as it waits.
    void end() {
        stopped = true;
        if (!runs) Flow<> gone = std::move(flow);
    }

    Lifeline line;
    Flow<> flow;
    bool runs = false;
    bool stopped = false;
};

namespace {

using RoutinePtr = std::shared_ptr<Routine::State>;

const double timeTolerance = 1e-6;  // ten steps of 0.1 s make a second

std::vector<RoutinePtr> routines;
RoutinePtr current;

void resume(const RoutinePtr& routine, std::coroutine_handle<> from) {
    if (!routine->goesOn()) return;
    RoutinePtr outer = std::exchange(current, routine);
    routine->runs = true;
    from.resume();
    routine->runs = false;
    current = std::move(outer);
    if (!routine->goesOn()) routine->end();
}

struct Waiting {
    RoutinePtr routine;
    std::coroutine_handle<> flow;
    Wait::For what;
    double due = 0;
    Tween tween;
    std::int64_t since = Clock::frame();

    bool isOver() const {
        return since != Clock::frame() && due <= Clock::time() + timeTolerance && !tween.isRunning();
    }
};
std::vector<Waiting> waiting;

template <class IsOver>
void resumeWhere(IsOver isOver) {
    for (Waiting& one : std::exchange(waiting, {})) {
        if (isOver(one)) resume(one.routine, one.flow);
        else if (one.routine->goesOn()) waiting.push_back(std::move(one));
    }
}

}  // namespace

Routine run(const Owner& owner, Flow<> flow) {
    auto start = flow.handle();
    auto routine = routines.emplace_back(std::make_shared<Routine::State>(owner, std::move(flow)));
    resume(routine, start);
    return Routine(std::move(routine));
}

void Routine::stop() {
    if (state_) state_->end();
}

bool Routine::isRunning() const { return state_ && state_->goesOn(); }

void Wait::await_suspend(std::coroutine_handle<> flow) {
    double due = what == For::Seconds ? Clock::time() + amount : 0;
    waiting.push_back({current, flow, what, due});
}

void TweenAwaiter::await_suspend(std::coroutine_handle<> flow) {
    waiting.push_back({current, flow, Wait::For::Frame, 0, tween});
}

std::function<void()> resumer(std::coroutine_handle<> flow) {
    return [routine = current, flow] { resume(routine, flow); };
}

void Frame::flows() {
    endOrphanedFlows();
    resumeWhere([](const Waiting& w) {
        return (w.what == Wait::For::Seconds || w.what == Wait::For::Frame) && w.isOver();
    });
}

void Frame::endOfFrame() {
    resumeWhere([](const Waiting& w) { return w.what == Wait::For::EndOfFrame; });
}

void Frame::ticks() {
    resumeWhere([](const Waiting& w) { return w.what == Wait::For::Tick; });
}

void Frame::endOrphanedFlows() {
    std::vector<RoutinePtr> over;  // their locals may start others when they are destroyed
    std::erase_if(routines, [&](RoutinePtr& routine) {
        if (routine->goesOn() || routine->runs) return false;
        over.push_back(std::move(routine));
        return true;
    });
    for (auto& routine : over) routine->end();
}

void Frame::stopFlows() {
    for (auto& routine : std::exchange(routines, {})) routine->end();
    waiting.clear();
}
