#include "game/flow/popup_queue.h"

#include "game/core/release_order.h"
#include "game/flow/popup_turn.h"

void PopupQueue::start(CheckRun checkRun, Calls calls) {
    ++runs_;
    skipStep();
    const int number = runs_;
    const Routine walk =
        run(*this, this->walk(std::make_shared<CheckRun>(std::move(checkRun)), std::move(calls), number));
    if (number == runs_) walking_ = walk;
}

void PopupQueue::skipStep() {
    playing_.stop();
    Later<Then>(outcome_).set(Then::GoOn);
}

// A run that was ended notices so by its number, also when one of its own steps has ended it. The popups
// that a restart closes must not set off the steps behind them.
Flow<> PopupQueue::walk(std::shared_ptr<CheckRun> checkRun, Calls calls, int number) {
    Then then = Then::GoOn;
    for (std::size_t i = 0; i < order_.end && then == Then::GoOn; ++i) {
        then = co_await play(order_.steps[i], checkRun, number);
        if (number != runs_ || ReleasedAtRestart::isReleasing()) co_return;
    }
    if (calls.afterSteps) calls.afterSteps();
    if (then == Then::Stop) co_return;

    for (std::size_t i = order_.end; i < order_.steps.size() && number == runs_; ++i)
        co_await play(order_.steps[i], checkRun, number);
    if (calls.afterAll && number == runs_) calls.afterAll();
}

static Flow<> playStep(CheckStep step, std::shared_ptr<CheckRun> checkRun, Later<Then> outcome) {
    const Then then = co_await step(*checkRun);
    outcome.set(then);
}

// In a routine of its own, which can be ended without the walk.
Flow<Then> PopupQueue::play(CheckStep step, std::shared_ptr<CheckRun> checkRun, int number) {
    if (!step) co_return Then::GoOn;
    const Turn turn = co_await nextTurn(checkRun->over ? Owner(checkRun->over) : Owner(*this));
    if (number != runs_) co_return Then::Stop;
    const Later<Then> outcome = outcome_ = Later<Then>();
    Routine playing = run(*this, playStep(step, checkRun, outcome));
    if (outcome.await_ready()) playing.stop();
    else playing_ = playing;
    const Then then = co_await outcome;
    co_return then;
}
