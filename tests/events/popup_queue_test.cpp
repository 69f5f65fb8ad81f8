/*
 * Runs a popup queue over tiny steps that append letters to a shared trace, so that the order of
 * steps and calls can be compared as one string. A waiting step leaves the Later it waits on in
 * popupClosed, where a test picks it up to play the closing of that popup.
 */
#include "game/flow/popup_queue.h"

#include <gmock/gmock.h>

#include "tests/ui/ui_test.h"

namespace {

std::string trace;
Later<bool> popupClosed;

template <char Letter, Then then = Then::GoOn>
Flow<Then> passes(CheckRun&) {
    trace += Letter;
    co_return then;
}

Flow<Then> waits(CheckRun&) {
    trace += "(";
    // Keeps its own copy, since the next waiting step overwrites popupClosed.
    const Later<bool> own = popupClosed = Later<bool>();
    co_await own;
    trace += ")";
    co_return Then::GoOn;
}

struct PopupQueueTest : UiTest {
    PopupQueueTest() { trace.clear(); }
    const PopupQueue::Calls calls{[] { trace += "-"; }, [] { trace += "!"; }};
};

TEST_F(PopupQueueTest, AStepDecidesWhatStillRunsAndNoneCostsAFrame) {
    // The 3 puts '-' after the third step. Finish leaves out c but still runs e and '!', while
    // Stop leaves out those too.
    const std::pair<CheckStep, const char*> cases[] = {{passes<'b'>, "abc-e!"},
                                                       {nullptr, "ac-e!"},
                                                       {passes<'b', Then::Finish>, "ab-e!"},
                                                       {passes<'b', Then::Stop>, "ab-"}};
    for (const auto& [step, expected] : cases) {
        trace.clear();
        const CheckSteps order{"test", 3, {passes<'a'>, step, passes<'c'>, passes<'e'>}};
        PopupQueue(order).start({}, calls);
        EXPECT_EQ(trace, expected);
    }
}

TEST_F(PopupQueueTest, ThePopupOfAnEndedRunOrASkippedStepResumesNothing) {
    const CheckSteps order{"test", 3, {waits, passes<'b'>, waits}};
    PopupQueue queue(order);
    queue.start({}, calls);
    const Later<bool> ofEndedRun = popupClosed;
    queue.start({}, calls);
    ofEndedRun.set(true);
    EXPECT_EQ(trace, "((");

    const Later<bool> ofSkippedStep = popupClosed;
    queue.skipStep();
    ofSkippedStep.set(true);
    EXPECT_EQ(trace, "((b(");

    Later<bool>(popupClosed).set(true);
    queue.skipStep();
    EXPECT_EQ(trace, "((b()-!");
}

}  // namespace
