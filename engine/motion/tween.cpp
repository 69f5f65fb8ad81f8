/*
 * Changes values over time. The functions at the end of each section start a State in the shared
 * list `running` and return a Tween that shares it. Once a frame advanceAll adds the passed time,
 * and goTo turns the moment into calls of show with a share of the way. begin reads the start
 * value only when the delay is over, not when the tween is made. A Sequence is a State too: its
 * show brings each step to its own moment, and advanceAll leaves those steps to it.
 */
#include "engine/motion/tween.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>
#include <optional>
#include <utility>

#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "engine/world/object.h"

namespace {
const double tolerance = 1e-6;  // ten steps of 0.1 s make a second
}

// One change, or a sequence of them. `goTo` brings it to any moment since its start, so that a sequence can
// play its steps like the frame plays a single tween, also backwards and again.
struct Tween::State {
    // Anything up to the tolerance, negative lengths included, counts as 0, so nobody divides by a
    // tiny length.
    State(const Owner& owner, double seconds) : line(owner), length(seconds > tolerance ? seconds : 0) {}
    virtual ~State() = default;

    virtual void begin() {}               // reads the start value
    virtual void show(double share) = 0;  // of one round, bent by the ease
    virtual void restart() {}             // before another round
    virtual void kill(const Object& target);

    void goTo(double moment);
    void advance(double moment);
    void rewind();
    void finish();
    double bend(double share) const;
    // A delay of 0.5 and two rounds of 1 s make 2.5.
    double seconds() const { return wait + length * static_cast<double>(rounds); }
    bool goesOn() const { return !ended && line.holds(); }  // any of its own calls may end it
    // For an endless tween `rounds` is -1, which `round`, counting up from 0, doesn't meet; only
    // finish sets it so.
    bool isOver() const { return round == rounds; }

    Lifeline line;
    double length;  // of one round
    double wait = 0;
    std::int64_t rounds = 1;  // -1: for ever
    bool thereAndBack = false;
    bool relative = false;
    Ease kind = Ease::Default;
    std::optional<Curve> curve;
    std::function<void()> onStep, onDone;

    double time = 0;
    // advanceAll leaves a tween alone in the frame of its birth, as the time that passed lies
    // before it.
    std::int64_t born = Clock::frame();
    std::int64_t round = 0;
    bool begun = false;
    bool paused = false;
    bool inSequence = false;
    bool ended = false;
    bool busy = false;  // one of its callbacks may be running, and a `finish` from there has to wait
    bool finishWanted = false;
};

namespace {

std::vector<std::shared_ptr<Tween::State>> running;
double lastTime = 0;

template <class State, class... Args>
Tween start(Args&&... args) {
    running.push_back(std::make_shared<State>(std::forward<Args>(args)...));
    return Tween(running.back());
}

}  // namespace

// A finish asked for by a callback is carried out here, after advance has returned, so that
// advance never goes on with a tween finished under it.
void Tween::State::goTo(double moment) {
    busy = true;
    advance(moment);
    busy = false;
    if (std::exchange(finishWanted, false) && goesOn() && !isOver()) finish();
}

void Tween::State::advance(double moment) {
    double played = moment - wait;
    // Before the delay is over nothing is read or shown. Once begun, a sequence may still bring it
    // back to before its start, which then counts as 0.
    if (!begun && played < 0) return;
    if (!std::exchange(begun, true)) begin();

    // The number of whole rounds played: 1.2 s at 0.5 s each give 2. The tolerance counts 0.99999
    // of a microsecond-close round as full. Without a length all rounds are done at once, or one
    // per call if it loops for ever.
    std::int64_t reached = length > 0
                               ? static_cast<std::int64_t>((std::max(played, 0.0) + tolerance) / length)
                           : rounds < 0 ? round + 1
                                        : rounds;
    if (rounds >= 0) reached = std::min(reached, rounds);
    // A tween that is over and isn't played backwards stops in the next branch, or onDone would be
    // called again.
    if (reached < round) round = reached;  // a sequence plays it backwards
    else if (isOver()) return;

    // Every round passed since the last call is shown at its end, so a long frame skips no end
    // value. Odd rounds of a there-and-back tween end at 0.
    while (round < reached && goesOn()) {
        show(bend(thereAndBack && round % 2 ? 0 : 1));
        if (++round != rounds && !thereAndBack) restart();
    }
    // The part of the round that is under way: 1.2 s at 0.5 s a round is 0.4 of the third. On the
    // way back the share is mirrored before the ease bends it.
    if (!isOver() && goesOn() && length > 0) {
        double share = std::clamp(played / length - static_cast<double>(round), 0.0, 1.0);
        show(bend(thereAndBack && round % 2 ? 1 - share : share));
    }
    if (onStep && goesOn()) onStep();
    // onStep may have killed the tween, so goesOn is asked again before onDone.
    if (isOver() && goesOn() && onDone) onDone();
}

// Back to the start value for another round of a sequence. `begun` stays set, so the value first
// read is used again; if nothing was read yet, there is nothing to show.
void Tween::State::rewind() {
    restart();
    if (begun) show(bend(0));
    round = 0;
}

void Tween::State::finish() {
    // When a callback is running this only leaves the wish for goTo and returns; otherwise it
    // marks the tween busy itself, so that a finish from its own callbacks does nothing more.
    finishWanted = std::exchange(busy, true);
    if (finishWanted) return;
    if (!std::exchange(begun, true)) begin();
    // There and back in an even number of rounds ends where it began.
    show(bend(thereAndBack && rounds % 2 == 0 ? 0 : 1));
    // Set before the callbacks, so that isRunning is already false in them.
    round = rounds;
    if (onStep && goesOn()) onStep();
    if (onDone && goesOn()) onDone();
    ended = true;
}

double Tween::State::bend(double share) const {
    float t = static_cast<float>(share);
    // A curve, once given, takes precedence over the named ease.
    return curve ? curve->at(t) : ::ease(kind, t);
}

void Tween::State::kill(const Object& target) {
    // A tween may belong to one of the object's components instead of the object itself. Marks
    // already set are kept.
    for (auto& part : target.components()) ended |= line.owner() == part.get();
    ended |= line.owner() == &target;
}

void Tween::advanceAll() {
    double passed = Clock::time() - std::exchange(lastTime, Clock::time());
    // Callbacks may start tweens, which are added behind `count` and left for the next frame.
    std::size_t count = running.size(), kept = 0;
    for (std::size_t i = 0; i < count; ++i) {
        // Stays valid when the list grows, since the list holds pointers to the states.
        Tween::State& tween = *running[i];
        if (tween.inSequence) continue;
        if (tween.goesOn() && !tween.paused && tween.born != Clock::frame()) {
            tween.time += passed;
            tween.goTo(tween.time);
        }
        tween.ended |= tween.isOver() || !tween.line.holds();
        // Moves the survivors to the front in their order. If the second of three ends, the third
        // takes its place and the ended one lands behind `kept`.
        if (!tween.ended) std::swap(running[kept++], running[i]);
    }
    // What they hold may start others when it goes.
    const std::vector over(std::move_iterator(running.begin() + kept),
                           std::move_iterator(running.begin() + count));
    // `over` is destroyed after this, when the list is whole again, so tweens started by that can
    // be added as usual.
    running.erase(running.begin() + kept, running.begin() + count);
}

// The list is empty before the states go. Neither end values nor onDone are brought about.
void Tween::killAll() { std::exchange(running, {}); }

void killTweens(Object& target) {
    // Only marks them; advanceAll takes them out. Sequences pass it on to their steps.
    for (std::size_t i = 0; i < running.size(); ++i) running[i]->kill(target);
}

// ---- The handle

Tween& Tween::ease(Ease kind) { return state_->kind = kind, *this; }
Tween& Tween::ease(Curve curve) { return state_->curve = std::move(curve), *this; }
Tween& Tween::delay(double seconds) { return state_->wait = seconds, *this; }
Tween& Tween::loop(int rounds) { return state_->rounds = rounds, *this; }
// One way is one round, so there and back once takes 2.
Tween& Tween::pingPong(int rounds) { return state_->thereAndBack = true, loop(rounds); }
Tween& Tween::relative() { return state_->relative = true, *this; }
Tween& Tween::onStep(std::function<void()> call) { return state_->onStep = std::move(call), *this; }
Tween& Tween::onDone(std::function<void()> call) { return state_->onDone = std::move(call), *this; }

// The value stays where it is and onDone isn't called, unlike with finish.
void Tween::kill() {
    if (state_) state_->ended = true;
}
void Tween::finish() {
    if (isRunning()) state_->finish();
}
void Tween::pause() {
    if (state_) state_->paused = true;
}
void Tween::resume() {
    if (state_) state_->paused = false;
}
// A paused tween still counts as running, so a flow that awaits it keeps waiting.
bool Tween::isRunning() const { return state_ && state_->goesOn() && !state_->isOver(); }

// ---- Changes of a value

namespace {

float mix(float a, float b, double share) { return a + (b - a) * static_cast<float>(share); }
Vec3 mix(Vec3 a, Vec3 b, double share) { return a + (b - a) * static_cast<float>(share); }

template <class Value, class Get, class Set>
struct Change : Tween::State {
    Change(const Owner& owner, double seconds, Value to, Get get, Set set)
        : State(owner, seconds), to(to), get(get), set(std::move(set)) {}

    void begin() override {
        // Read here and not in the constructor, so that a delayed or later step starts from
        // wherever the value is by then.
        from = get();
        // Lets types without a sum compile too. Relative, a start of 10 and a target of 5 lead to
        // 15.
        if constexpr (requires { from + to; })
            if (relative) to = from + to;
    }
    // Sets the target itself at the end, as the float sum in mix could miss it by a little.
    void show(double share) override { set(share == 1 ? to : mix(from, to, share)); }

    Value from{}, to;
    Get get;
    Set set;
};

template <class Value, class Get, class Set>
Tween change(const Owner& owner, double seconds, Value to, Get get, Set set) {
    return start<Change<Value, Get, Set>>(owner, seconds, to, get, std::move(set));
}

}  // namespace

Tween moveTo(Object& o, Vec3 to, double seconds) {
    // The callbacks hold a plain reference. That works because the object is also the owner, and
    // goesOn is checked before they are called.
    return change(
        o, seconds, to, [&o] { return o.position(); }, [&o](Vec3 p) { o.setPosition(p); });
}
Tween worldMoveTo(Object& o, Vec3 to, double seconds) {
    return change(
        o, seconds, to, [&o] { return o.worldPosition(); }, [&o](Vec3 p) { o.setWorldPosition(p); });
}

namespace {
// Along one axis, so that another tween may move the others.
Tween moveAxisTo(Object& o, int axis, float to, double seconds) {
    return change(
        o, seconds, to, [&o, axis] { return o.position()[axis]; },
        [&o, axis](float value) {
            // Reads the position anew at each step, so the other two axes keep what others have
            // set.
            Vec3 p = o.position();
            p[axis] = value;
            o.setPosition(p);
        });
}
Tween worldMoveAxisTo(Object& o, int axis, float to, double seconds) {
    return change(
        o, seconds, to, [&o, axis] { return o.worldPosition()[axis]; },
        [&o, axis](float value) {
            Vec3 p = o.worldPosition();
            p[axis] = value;
            o.setWorldPosition(p);
        });
}
}  // namespace

Tween moveXTo(Object& o, float x, double seconds) { return moveAxisTo(o, 0, x, seconds); }
Tween moveYTo(Object& o, float y, double seconds) { return moveAxisTo(o, 1, y, seconds); }
Tween worldMoveXTo(Object& o, float x, double seconds) { return worldMoveAxisTo(o, 0, x, seconds); }
Tween worldMoveYTo(Object& o, float y, double seconds) { return worldMoveAxisTo(o, 1, y, seconds); }

Tween scaleTo(Object& o, Vec3 to, double seconds) {
    return change(
        o, seconds, to, [&o] { return o.scale(); }, [&o](Vec3 s) { o.setScale(s); });
}
Tween scaleTo(Object& o, float to, double seconds) { return scaleTo(o, Vec3(to), seconds); }
Tween turnTo(Object& o, Vec3 to, double seconds) {
    return change(
        o, seconds, to, [&o] { return o.angles(); }, [&o](Vec3 a) { o.setAngles(a); });
}

Tween valueTo(const Owner& owner, std::function<float()> get, float to, double seconds,
              std::function<void(float)> set) {
    // Here the start is asked for when the tween begins; the overload below has it fixed from the
    // outset.
    return change(owner, seconds, to, std::move(get), std::move(set));
}
Tween valueTo(const Owner& owner, float from, float to, double seconds, std::function<void(float)> step) {
    return change(
        owner, seconds, to, [from] { return from; }, std::move(step));
}

namespace {
struct Count : Tween::State {
    Count(const Owner& owner, std::int64_t from, std::int64_t to, double seconds,
          std::function<void(std::int64_t)> step)
        : State(owner, seconds), from(from), to(to), step(std::move(step)) {}
    void show(double share) override {
        // Taken as long double before subtracting, since the difference of two distant 64-bit
        // counts could overflow. From 10 to 20, a share of 0.25 is 2.5 and rounds to 13.
        long double way = static_cast<long double>(to) - from;
        step(share == 1 ? to : from + static_cast<std::int64_t>(std::round(way * share)));
    }
    std::int64_t from, to;
    std::function<void(std::int64_t)> step;
};
}  // namespace

Tween countTo(const Owner& owner, std::int64_t from, std::int64_t to, double seconds,
              std::function<void(std::int64_t)> step) {
    return start<Count>(owner, from, to, seconds, std::move(step));
}

// ---- Out and back, shakes and paths

namespace {

struct Punch : Tween::State {
    Punch(Object& target, Vec3 by, double seconds) : State(target, seconds), target(target), by(by) {
        // The sine in show already bends the movement.
        kind = Ease::Linear;
    }
    void begin() override { from = target.scale(); }
    void show(double share) override {
        // The full `by` is reached halfway: scale 1 with 0.2 grows to 1.2. The end restores the
        // scale that begin read, free of rounding.
        target.setScale(share == 1 ? from : from + by * std::sin(static_cast<float>(share) * 3.14159265f));
    }
    Object& target;
    Vec3 by, from{1};
};

// From one random place to the next, each nearer to the start and about opposite to the last one.
struct Shake : Tween::State {
    Shake(Object& target, Vec3 strength, double seconds, int vibrations, float randomness)
        : State(target, seconds), target(target), strength(strength), randomness(randomness) {
        kind = Ease::Linear;
        // At least three places, so that one lies between the two ends. Ten vibrations a second
        // for 0.5 s make six.
        places.resize(std::max(2, static_cast<int>(vibrations * seconds)) + 1);
    }
    void begin() override {
        from = target.position();
        float angle = Random::range(0.0f, 360.0f), last = static_cast<float>(places.size() - 1);
        // The first and the last place stay zero, so the shake starts and ends at the start
        // position.
        for (std::size_t i = 1; i + 1 < places.size(); ++i) {
            angle += 180 + Random::range(-randomness, randomness);
            Vec3 direction{std::cos(glm::radians(angle)), std::sin(glm::radians(angle)), std::sin(angle)};
            // Fades in even steps: with six places the first shaken one has 0.8 of the strength,
            // the next 0.6.
            places[i] = strength * direction * (1 - static_cast<float>(i) / last);
        }
    }
    void show(double share) override {
        double at = share * static_cast<double>(places.size() - 1);
        // At a share of 1 the index would be the last place, which has no successor; the limit
        // keeps i + 1 in range.
        std::size_t i = std::min(static_cast<std::size_t>(at), places.size() - 2);
        target.setPosition(from + mix(places[i], places[i + 1], at - static_cast<double>(i)));
    }
    Object& target;
    Vec3 strength, from{0};
    float randomness;
    std::vector<Vec3> places;  // around the start
};

// Along straight lines or one Bézier bend, at an even speed.
struct Path : Tween::State {
    Path(Object& target, std::vector<Vec3> points, bool bent, double seconds, Space space)
        : State(target, seconds), target(target), points(std::move(points)), bent(bent), space(space) {}

    void begin() override {
        Vec3 from = space == Space::World ? target.worldPosition() : target.position();
        if (relative)
            for (Vec3& p : points) p += from;
        // After this, index 0 is the start and 1 the end given first; for a bend, 2 and 3 are the
        // control points that `at` expects there.
        points.insert(points.begin(), from);
        // A bend is measured as ten straight pieces, which makes its speed nearly even; corners
        // are measured exactly.
        std::size_t pieces = bent ? 10 : points.size() - 1;
        for (std::size_t i = 0; i < pieces; ++i)
            lengths.push_back(glm::distance(at(i, 0, pieces), at(i, 1, pieces)));
        for (float piece : lengths) whole += piece;
    }
    void show(double share) override {
        // From share to distance: with pieces of 3 and 1, a share of 0.9 is 3.6, which is 0.6 into
        // the second piece.
        float way = static_cast<float>(share) * whole;
        std::size_t i = 0;
        while (i + 1 < lengths.size() && way > lengths[i]) way -= lengths[i++];
        // Without any points given there are no pieces and it stays at the start. A piece of
        // length 0 counts as passed.
        Vec3 place =
            lengths.empty() ? points[0] : at(i, lengths[i] > 0 ? way / lengths[i] : 1, lengths.size());
        space == Space::World ? target.setWorldPosition(place) : target.setPosition(place);
    }
    Vec3 at(std::size_t piece, float share, std::size_t pieces) const {
        if (!bent) return mix(points[piece], points[piece + 1], share);
        // Each piece covers an equal part of t: half of piece 3 out of 10 is 0.35.
        float t = (static_cast<float>(piece) + share) / static_cast<float>(pieces), u = 1 - t;
        return u * u * u * points[0] + 3 * u * u * t * points[2] + 3 * u * t * t * points[3] +
               t * t * t * points[1];
    }
    Object& target;
    std::vector<Vec3> points;  // the start first
    bool bent;
    Space space;
    std::vector<float> lengths;
    float whole = 0;
};

}  // namespace

Tween punchScale(Object& target, Vec3 by, double seconds) { return start<Punch>(target, by, seconds); }
Tween shakePosition(Object& target, Vec3 strength, double seconds, int vibrations, float randomness) {
    return start<Shake>(target, strength, seconds, vibrations, randomness);
}
Tween pathTo(Object& target, const std::vector<Vec3>& endAndControls, double seconds, Space space) {
    // Exactly three points, the end and two controls, make a bend; any other number is run through
    // as corners.
    return start<Path>(target, endAndControls, endAndControls.size() == 3, seconds, space);
}
Tween lineTo(Object& target, const std::vector<Vec3>& corners, double seconds, Space space) {
    return start<Path>(target, corners, false, seconds, space);
}

// ---- Sequences

namespace {

struct Call : Tween::State {
    explicit Call(std::function<void()> action) : State(nobody, 0), action(std::move(action)) {}
    void show(double share) override {
        // Rewinding shows share 0, which must not run the action.
        if (share == 1) action();
    }
    std::function<void()> action;
};

}  // namespace

struct Sequence::State : Tween::State {
    // The length starts at 0 and grows with each join. Linear, so that the steps' own eases aren't
    // bent a second time.
    explicit State(const Owner& owner) : Tween::State(owner, 0) { kind = Ease::Linear; }

    void show(double share) override {
        double now = std::clamp(share, 0.0, 1.0) * length;
        if (now >= shown) {
            // Forwards, only steps whose start has come are played, earliest first. An action
            // among them may end the sequence, hence goesOn on each turn.
            for (std::size_t i = 0; i < steps.size() && steps[i].start <= now + tolerance && goesOn(); ++i)
                play(steps[i], now);
        } else {
            // Backwards, the last step goes first, so that where several change one value the
            // earliest has the last word.
            for (std::size_t i = steps.size(); i-- > 0;) play(steps[i], now);
        }
        shown = now;
    }
    void restart() override {
        // In reverse for the same reason. `shown` then returns to 0, so the next show plays
        // forwards.
        for (std::size_t i = steps.size(); i-- > 0;)
            if (steps[i].tween->goesOn()) steps[i].tween->rewind();
        shown = 0;
    }
    void kill(const Object& target) override {
        Tween::State::kill(target);
        // The steps have owners of their own, so killing one target's steps can leave the rest of
        // the sequence running.
        for (Step& step : steps) step.tween->kill(target);
    }

    struct Step {
        double start;
        std::shared_ptr<Tween::State> tween;
    };
    // A step that was killed, or whose target is gone, only takes its time.
    void play(Step& step, double now) {
        if (step.tween->goesOn()) step.tween->goTo(now - step.start);
    }

    std::vector<Step> steps;  // by their start
    double lastStart = 0;     // where a joined step begins
    double shown = 0;
};

Sequence::Sequence(const Owner& owner) : tween_(start<State>(owner)) {}

// The cast holds because the constructor put a Sequence::State into this tween.
Sequence::State& Sequence::state() { return static_cast<State&>(*tween_.state_); }

Sequence& Sequence::append(Tween step) {
    // Begins where everything so far has ended, while join shares the start of the step before.
    // Appending 1 s, joining 2 s and appending 0.5 s gives starts of 0, 0 and 2 and a length of
    // 2.5.
    state().lastStart = state().length;
    return join(std::move(step));
}

Sequence& Sequence::join(Tween step) {
    State& all = state();
    Tween::State& part = *step.state_;
    // From now on the sequence alone moves it; advanceAll drops it from its list.
    part.inSequence = true;
    // An endless step would have no end to plan with, so it plays one round.
    part.rounds = std::max<std::int64_t>(part.rounds, 1);
    all.steps.push_back({all.lastStart, step.state_});
    all.length = std::max(all.length, all.lastStart + part.seconds());
    return *this;
}

Sequence& Sequence::wait(double seconds) {
    // A step joined after this begins together with the pause, an appended one after it: behind 1
    // s and a wait of 0.5, at 1 or at 1.5.
    state().lastStart = state().length;
    state().length += seconds;
    return *this;
}

// A step without length, so it runs as soon as the sequence gets there and delays nothing after
// it.
Sequence& Sequence::call(std::function<void()> action) { return append(::start<Call>(std::move(action))); }
