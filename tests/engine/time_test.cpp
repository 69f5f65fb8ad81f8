/*
 * Steps the app by exact amounts of time and checks when timers fire and where tweens have brought
 * their nodes. Callbacks append short texts to one log, so a single comparison covers both the
 * number of calls and their order. Timers and tweens share one fixture under two names. Many tests
 * cancel, finish or destroy things from inside a callback, where the list of running timers or
 * tweens is in use. The last two check the easing functions and curves by themselves, without an
 * app.
 */
#include <string>
#include <vector>

#include "engine/base/clock.h"
#include "engine/motion/tween.h"
#include "engine/world/object.h"
#include "engine/world/timer.h"
#include "tests/app_test.h"

namespace {

class Time : public AppTest {
protected:
    Object& node = Object::create("node");
    std::string log;
    auto note(std::string text) {
        // The text is copied, since the callback runs long after the argument is gone.
        return [this, text] { log += text; };
    }
};

using Timers = Time;

TEST_F(Timers, FireInTheOrderOfTheirTimes) {
    after(node, 0.3, note("3"));
    // Due at the same time as the next one, so the order in which they were started decides.
    after(nobody, 0.1, note("1"));
    after(node, 0.1, note("2"));
    after(node, 0, note("0"));
    // Even a timer of zero seconds doesn't fire inside the call that starts it.
    EXPECT_EQ(log, "");
    App::step(0.01);
    EXPECT_EQ(log, "0");
    App::step(0.5);
    EXPECT_EQ(log, "0123");
}

TEST_F(Timers, OfZeroSecondsWaitForTheNextFrameEvenWhileGameTimeStands) {
    // A scale of zero stops game time, so 0.01 seconds never pass. Zero seconds only need another
    // frame: "a" in the first, "b" in the second.
    Clock::setScale(0);
    after(node, 0, [&] {
        log += "a";
        after(node, 0, note("b"));
        after(node, 0.01, note("never"));
    });
    App::step(1);
    EXPECT_EQ(log, "a");
    App::step(1);
    App::step(1);
    EXPECT_EQ(log, "ab");
}

TEST_F(Timers, RepeatWithoutDrift) {
    int ticks = 0, frames = 0;
    every(node, 1, [&] { ++ticks; });
    every(node, 0, [&] { ++frames; });
    play(10);
    EXPECT_EQ(ticks, 10);
    // Ten seconds are played as 600 frames, and an interval of zero fires once in each.
    EXPECT_EQ(frames, 600);
    // Ticks 11, 12 and 13 all fall into this one step; the remaining half second is not enough for
    // another.
    App::step(3.5);  // a long frame makes up for what it missed
    EXPECT_EQ(ticks, 13);
}

TEST_F(Timers, GoOnWhileHiddenAndEndWithTheirOwner) {
    node.setActive(false);
    Timer timer = every(node, 0.1, note("x"));
    App::step(0.1);
    EXPECT_EQ(log, "x");
    // A reference that empties when the node is destroyed, unlike the plain one in the fixture.
    Ref<Object> owner = node;
    node.destroy();
    EXPECT_TRUE(timer.done());
    App::step(1);
    after(owner, 0, note("y"));  // of somebody who is gone already
    App::step(1);
    EXPECT_EQ(log, "x");
}

TEST_F(Timers, MayCancelThemselvesAndAllOthersWhileTheyRun) {
    Timer self = every(node, 0.1, [&] {
        // The step of 0.5 has room for five ticks, but the cancel in the first one must stop the
        // rest. The second cancel does nothing.
        log += "a";
        self.cancel();
        self.cancel();
    });
    App::step(0.5);
    EXPECT_EQ(log, "a");
    // Started before "b" and due at the same time, so it runs first and "b" must not follow in the
    // same step.
    after(node, 0.1, [] { Timer::cancelAll(); });
    after(node, 0.1, note("b"));
    every(node, 0, note("c")).cancel();
    App::step(0.5);
    App::step(0.5);
    EXPECT_EQ(log, "a");
    // A handle that was never given a timer counts as done.
    EXPECT_TRUE(Timer().done());
}

// What they hold starts others when it is freed, more than the list has room for.
TEST_F(Time, EndsWhatStartsMoreAtItsEnd) {
    struct Last {
        Object& node;
        // Runs when the callback that holds it is freed, which is while the timers or tweens are
        // being cleared up. The 200 new entries then make the lists grow under the code that walks
        // them.
        ~Last() {
            for (int i = 0; i < 100; ++i) {
                moveXTo(node, 1, 0.1);
                after(node, 1000, [] {});
            }
        }
    };
    const auto holding = [&] { return [last = std::make_shared<Last>(node)] {}; };
    Object& gone = Object::create("gone");
    for (int i = 0; i < 10; ++i) {
        moveYTo(node, 1, 0.1).onDone(holding());
        after(gone, 1000, holding());
    }
    // The shared pointer that is returned dies with this statement, so from then on the timer's
    // callback is the only holder. It expires only if that callback is really freed.
    const std::weak_ptr<Last> held = [&] {
        auto last = std::make_shared<Last>(node);
        after(gone, 1000, [last] {});
        return last;
    }();
    play(0.5);
    gone.destroy();
    // The timers of the destroyed owner were due after 1000 seconds, so their callbacks must go
    // much sooner than that.
    App::step(61);
    EXPECT_TRUE(held.expired());  // long before they were due
}

using Tweens = Time;

TEST_F(Tweens, ReadTheirStartInTheNextFrameAndEndExactly) {
    moveXTo(node, 10, 1).ease(Ease::Linear).onDone(note("done"));
    // Set after the tween was made but before its first frame, so it starts from x = 2: halfway to
    // 10 is 6. The y of 5 is left alone.
    node.setPosition({2, 5, 0});
    App::step(0.5);
    EXPECT_EQ(node.position(), Vec3(6, 5, 0));
    App::step(0.5);
    EXPECT_EQ(node.position(), Vec3(10, 5, 0));
    EXPECT_EQ(log, "done");
}

TEST_F(Tweens, LoopFromTheStartOrThereAndBack) {
    scaleTo(node, 3, 1).ease(Ease::Linear).loop();
    Object& other = Object::create("other");
    turnTo(other, {0, 0, 720}, 1).ease(Ease::Linear).pingPong(2).onDone(note("done"));
    App::step(1.25);
    // A quarter into the second round from 1 to 3 gives 1.5.
    EXPECT_FLOAT_EQ(node.scale().x, 1.5);
    // The count of 2 is one way there and one back. A quarter of the way back from 720 is 540, and
    // after two seconds it ends at 0.
    EXPECT_FLOAT_EQ(other.angles().z, 540);
    App::step(0.75);
    EXPECT_FLOAT_EQ(other.angles().z, 0);
    EXPECT_EQ(log, "done");
}

TEST_F(Tweens, AreKilledOrFinishedOnDemand) {
    Tween killed = moveXTo(node, 10, 1).ease(Ease::Linear).onDone(note("killed"));
    Tween finished = moveYTo(node, 10, 1).onDone(note("finished"));
    App::step(0.5);
    // Stays where it is, at 5, and never reports its end, while finishing jumps to the end value
    // and reports once, even when asked twice.
    killed.kill();
    finished.finish();
    finished.finish();
    EXPECT_EQ(node.position(), Vec3(5, 10, 0));
    App::step(1);
    EXPECT_EQ(node.position(), Vec3(5, 10, 0));
    EXPECT_EQ(log, "finished");
    Tween().kill();
}

TEST_F(Tweens, CountToNumbersThatNoFractionHolds) {
    std::int64_t shown = 0;
    // One more than 2 to the power of 53, which a double can't hold, so the last value must come
    // from the target itself.
    const std::int64_t target = 9'007'199'254'740'993;
    countTo(node, 1, target, 1, [&](std::int64_t n) { shown = n; });
    App::step(0.5);
    EXPECT_GT(shown, target / 2);
    EXPECT_LT(shown, target);
    App::step(0.5);
    EXPECT_EQ(shown, target);
}

TEST_F(Tweens, FollowPathsAtAnEvenSpeed) {
    lineTo(node, {{3, 0, 0}, {3, 1, 0}}, 1).ease(Ease::Linear);
    // The path has 3 + 1 units, and three quarters of the time cover exactly the first 3. Equal
    // time for each piece would already have put the node halfway up the second.
    App::step(0.75);
    EXPECT_NEAR(node.position().x, 3, 1e-5);
    EXPECT_NEAR(node.position().y, 0, 1e-5);
    App::step(1);
    node.setPosition({0, 0, 0});
    // The first point is the end and the other two bend the curve. Halfway, x is (3 * 2 + 2) / 8 =
    // 1 and y is (3 * 1 + 3 * 1) / 8 = 0.75.
    pathTo(node, {{2, 0, 0}, {0, 1, 0}, {2, 1, 0}}, 1).ease(Ease::Linear);
    App::step(0.5);
    EXPECT_NEAR(node.position().x, 1, 1e-4);
    EXPECT_NEAR(node.position().y, 0.75, 1e-4);
    App::step(0.5);
    EXPECT_EQ(node.position(), Vec3(2, 0, 0));
}

TEST_F(Tweens, SequencesPlayTheirStepsInOrder) {
    Sequence(node)
        .append(moveXTo(node, 1, 0.1))
        .join(moveYTo(node, 1, 0.2).onDone(note("b")))
        .call([&] {
            log += "c";
            node.setScale(0);
        })
        .wait(0.1)
        .append(scaleTo(node, 1, 0.1).ease(Ease::Linear))
        .asTween()
        .onDone(note("d"));
    // The joined move runs beside the first and takes twice as long, so the call waits until 0.2.
    App::step(0.1);
    EXPECT_EQ(node.position().x, 1);
    EXPECT_LT(node.position().y, 1);
    App::step(0.1);
    EXPECT_EQ(log, "bc");
    // At 0.35: the wait ended at 0.3, and half of the scaling from 0 to 1 is done.
    App::step(0.15);
    EXPECT_FLOAT_EQ(node.scale().x, 0.5);  // its start was read when it began
    App::step(0.05);
    EXPECT_EQ(log, "bcd");
}

TEST_F(Tweens, SequencesRepeatWithTheirWaitsAndCalls) {
    Sequence all(node);
    all.call(note("a")).append(moveXTo(node, 10, 0.5).ease(Ease::Linear)).wait(0.5).call(note("b"));
    all.asTween().loop(3).onDone(note("!"));
    // One round takes a second, move and wait together. The second round has called "a" and is
    // half through its move, which starts from 0 again although the first left the node at 10.
    App::step(1.25);
    EXPECT_EQ(log, "aba");
    EXPECT_FLOAT_EQ(node.position().x, 5);
    // The long step must still make the missing calls in their order, once each, and then end.
    App::step(5);  // all at once
    EXPECT_EQ(log, "ababab!");
    EXPECT_EQ(node.position().x, 10);
}

TEST_F(Tweens, MakeNoFurtherCallOnceOneHasDestroyedTheirOwner) {
    Object& owner = Object::create("owner");
    Sequence(owner).call([&] { owner.destroy(); }).call([] { FAIL(); }).asTween().onDone([] { FAIL(); });
    play(0.1);

    Object& other = Object::create("other");
    // Here the owner dies in the call that finish() makes itself, and the end must still not be
    // reported.
    valueTo(other, 0, 1, 1, [&](float) { other.destroy(); }).onDone([] { FAIL(); }).finish();
}

TEST_F(Tweens, EndWithTheirTargetOrWhenItsTweensAreKilled) {
    Object& icon = Object::create("icon");
    Object& other = Object::create("other");
    Sequence(node).append(moveXTo(icon, 1, 0.1)).append(moveXTo(other, 1, 0.1)).call(note("end"));
    Sequence(other).append(moveYTo(node, 1, 0.1));
    App::step(0.05);
    killTweens(node);  // the first sequence with all its steps, and the step of the other one
    App::step(1);
    EXPECT_EQ(other.position().x, 0);
    EXPECT_LT(node.position().y, 1);

    Tween lost = Sequence(node).append(moveXTo(icon, 5, 0.1)).call(note("end"));
    // The step loses its target and is dropped, but the sequence belongs to the node, so it goes
    // on to its last call.
    icon.destroy();
    App::step(1);
    EXPECT_EQ(log, "end");
    EXPECT_FALSE(lost.isRunning());
}

TEST(Eases, BeginAtZeroAndEndAtOne) {
    // Goes through the enum by number, so it relies on OutBounce being the last kind.
    for (int kind = 0; kind <= static_cast<int>(Ease::OutBounce); ++kind) {
        EXPECT_EQ(ease(Ease(kind), 0), 0) << kind;
        EXPECT_EQ(ease(Ease(kind), 1), 1) << kind;
        // Close to both ends the value must be close too, which rules out a jump onto the exact 0
        // or 1.
        EXPECT_NEAR(ease(Ease(kind), 0.999f), 1, 0.02) << kind;
        EXPECT_NEAR(ease(Ease(kind), 0.001f), 0, 0.02) << kind;
    }
    EXPECT_EQ(ease(Ease::Default, 0.5f), 0.75f);
}

TEST(Curves, RunThroughTheirPoints) {
    Curve curve{{{0, 0}, {0.5f, 2}, {1, 1}}};
    // Outside its points the curve holds its first or last value.
    EXPECT_EQ(curve.at(-1), 0);
    EXPECT_EQ(curve.at(0.5f), 2);
    EXPECT_GT(curve.at(0.4f), 1);
    EXPECT_EQ(curve.at(3), 1);
}

}  // namespace
