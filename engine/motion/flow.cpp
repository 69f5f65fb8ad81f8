/*
 * Keeps coroutines going from frame to frame. run stores a Routine::State and resumes it at once;
 * at a wait, await_suspend notes the routine in `current` and the handle in `waiting`. The calls
 * in Flows take out the waits of their kind and resume those that are due. Each wait carries the
 * routine's turn, so one left over from an inner flow that has been ended wakes nobody.
 */
#include "engine/motion/flow.h"

#include <algorithm>

#include "engine/base/clock.h"

struct Routine::State {
    using Coroutine = flow_detail::Coroutine;

    State(const Owner& owner, Flow<> flow) : line(owner), flow(std::move(flow).release()) {}

    bool goesOn() const { return !flow.isOrphan() && !flow.handle.done() && !stopped && line.holds(); }

    // Of the flows that it awaits, one within the other, the outermost whose object is gone.
    Coroutine* orphan() const {
        Coroutine* inner = flow.promise->awaited;
        while (inner && !inner->isOrphan()) inner = inner->promise->awaited;
        return inner;
    }

    // Destroys its locals, unless it is just running: then as soon as it waits.
    void end() {
        stopped = true;
        // A coroutine must not be destroyed while it runs; asPartOf calls this again when it has
        // suspended.
        if (!runs) Coroutine gone = std::move(flow);
    }

    Lifeline line;
    Coroutine flow;
    int turn = 0;  // what was waited for in an earlier one no longer counts
    bool runs = false;
    bool stopped = false;
};

namespace {

using RoutinePtr = std::shared_ptr<Routine::State>;

const double timeTolerance = 1e-6;  // ten steps of 0.1 s make a second

std::vector<RoutinePtr> routines;
RoutinePtr current;

struct Waiting {
    RoutinePtr routine;
    std::coroutine_handle<> flow;
    Wait::For what;
    double due = 0;
    Tween tween;
    // A wait is never over in the frame in which it began, not even one for 0 seconds.
    std::int64_t since = Clock::frame();
    int turn = routine->turn;

    bool isOver() const {
        return since != Clock::frame() && due <= Clock::time() + timeTolerance && !tween.isRunning();
    }
};
std::vector<Waiting> waiting;

void asPartOf(const RoutinePtr& routine, auto work) {
    // A flow may run another one from within, so the outer routine is put back afterwards.
    RoutinePtr outer = std::exchange(current, routine);
    routine->runs = true;
    work();
    routine->runs = false;
    current = std::move(outer);
    if (!routine->goesOn()) routine->end();
}

// Whoever awaits it goes on with the next frame. False when there is none.
bool endOrphan(const RoutinePtr& routine) {
    auto* orphan = routine->goesOn() && !routine->runs ? routine->orphan() : nullptr;
    if (!orphan) return false;
    ++routine->turn;
    auto* outer = routine->flow.promise;
    while (outer->awaited != orphan) outer = outer->awaited->promise;
    outer->awaited = nullptr;
    // Has to be noted before the orphan is destroyed, as its promise holds the handle of the flow
    // that awaits it. The raised turn makes this the only wait that counts.
    waiting.push_back({routine, orphan->promise->waiting, Wait::For::Frame});
    // Moving out leaves an empty handle behind, from which await_resume makes the empty result.
    asPartOf(routine, [=] { auto gone = std::move(*orphan); });
    return true;
}

void resume(const RoutinePtr& routine, std::coroutine_handle<> from, int turn) {
    if (routine->goesOn() && turn == routine->turn && !endOrphan(routine))
        asPartOf(routine, [=] { from.resume(); });
}

template <class IsOver>
void resumeWhere(IsOver isOver) {
    // Takes the whole list first: resumed flows add new waits to the fresh one, and these are left
    // for a later call.
    for (Waiting& one : std::exchange(waiting, {})) {
        if (isOver(one)) resume(one.routine, one.flow, one.turn);
        else if (one.routine->goesOn() && one.turn == one.routine->turn) waiting.push_back(std::move(one));
    }
}

}  // namespace

Routine run(const Owner& owner, Flow<> flow) {
    // A copy of the pointer, since the flow may start others and `routines` may move.
    auto routine = routines.emplace_back(std::make_shared<Routine::State>(owner, std::move(flow)));
    resume(routine, routine->flow.handle, routine->turn);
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
    // Waits like for a frame, but isOver also holds it back until the tween has stopped.
    waiting.push_back({current, flow, Wait::For::Frame, 0, tween});
}

std::function<void()> resumer(std::coroutine_handle<> flow) {
    return [routine = current, flow, turn = current->turn] { resume(routine, flow, turn); };
}

void Flows::resume() {
    endOrphans();
    resumeWhere([](const Waiting& w) {
        return (w.what == Wait::For::Seconds || w.what == Wait::For::Frame) && w.isOver();
    });
}

void Flows::endFrame() {
    resumeWhere([](const Waiting& w) { return w.what == Wait::For::EndOfFrame; });
}

void Flows::tick() {
    resumeWhere([](const Waiting& w) { return w.what == Wait::For::Tick; });
}

void Flows::endOrphans() {
    std::vector<RoutinePtr> over;  // their locals may start and end others when they are destroyed
    // A routine that is running now stays; a later call takes it.
    std::erase_if(routines, [&](RoutinePtr& routine) {
        if (routine->goesOn() || routine->runs) return false;
        over.push_back(std::move(routine));
        return true;
    });
    for (auto& routine : over) routine->end();
    bool any = !over.empty();
    for (std::size_t i = 0; i < routines.size(); ++i) any |= endOrphan(RoutinePtr(routines[i]));
    // Destroyed locals may have ended further owners, so it repeats until a pass finds nothing.
    if (any) endOrphans();
}

void Flows::stopAll() {
    for (auto& routine : std::exchange(routines, {})) routine->end();
    waiting.clear();
}
