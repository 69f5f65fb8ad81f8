#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/base/entity.h"
#include "engine/base/math.h"

class Object;

enum class Ease {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InExpo,
    OutExpo,
    InBack,
    OutBack,
    OutElastic,
    OutBounce,
    Default = OutQuad,
};
float ease(Ease kind, float t);
bool readSetting(std::string_view name, Ease& value);  // "OutBack"

// A stored curve: points (time, value) joined smoothly, in a template "0 0, 0.5 1.2, 1 1". Usable wherever an
// ease is.
struct Curve {
    std::vector<Vec2> points;
    float at(float t) const;
    float length() const { return points.empty() ? 0 : points.back().x; }
};
bool readSetting(std::string_view text, Curve& value);

// The handle of a running change. It starts with the next frame in game time, reads its start value when it
// starts, and ends silently with its target.
class Tween {
public:
    Tween& ease(Ease kind);
    Tween& ease(Curve curve);
    Tween& delay(double seconds);
    Tween& loop(int rounds = -1);  // from the first value again; -1: for ever
    Tween& pingPong(int rounds = -1);
    Tween& relative();  // the given end is added to the start
    Tween& onStep(std::function<void()> call);
    Tween& onDone(std::function<void()> call);

    void kill();    // stays where it is; onDone is not called
    void finish();  // jumps to its end and calls onDone
    void pause();
    void resume();
    bool isRunning() const;

    static void advanceAll();  // for App, once a frame
    static void killAll();

    struct State;
    Tween() = default;
    explicit Tween(std::shared_ptr<State> state) : state_(std::move(state)) {}

private:
    friend class Sequence;
    std::shared_ptr<State> state_;
};

Tween moveTo(Object& target, Vec3 position, double seconds);
Tween moveXTo(Object& target, float x, double seconds);
Tween moveYTo(Object& target, float y, double seconds);
Tween worldMoveTo(Object& target, Vec3 position, double seconds);
Tween worldMoveXTo(Object& target, float x, double seconds);
Tween worldMoveYTo(Object& target, float y, double seconds);
Tween scaleTo(Object& target, Vec3 scale, double seconds);
Tween scaleTo(Object& target, float scale, double seconds);
Tween turnTo(Object& target, Vec3 angles, double seconds);  // full turns count: 0 to 720 turns twice
Tween countTo(const Owner& owner, std::int64_t from, std::int64_t to, double seconds,
              std::function<void(std::int64_t)> step);
Tween valueTo(const Owner& owner, float from, float to, double seconds, std::function<void(float)> step);
// From what `get` says when the tween begins.
Tween valueTo(const Owner& owner, std::function<float()> get, float to, double seconds,
              std::function<void(float)> set);
Tween punchScale(Object& target, Vec3 by, double seconds);
Tween shakePosition(Object& target, Vec3 strength, double seconds, int vibrations, float randomness);

enum class Space { Local, World };
// One cubic Bézier bend from where the target stands, given as (end, control near start, control near end).
Tween pathTo(Object& target, const std::vector<Vec3>& endAndControls, double seconds,
             Space space = Space::World);
Tween lineTo(Object& target, const std::vector<Vec3>& corners, double seconds, Space space = Space::World);

// Tweens one after the other. A joined step begins with the step before it.
class Sequence {
public:
    explicit Sequence(const Owner& owner);  // starts by itself with the next frame
    Sequence& append(Tween step);
    Sequence& join(Tween step);
    Sequence& wait(double seconds);
    Sequence& call(std::function<void()> action);

    // Loops, eases and ends like any tween.
    Tween& asTween() { return tween_; }
    operator Tween&() { return tween_; }

private:
    struct State;
    State& state();
    Tween tween_;
};

void killTweens(Object& target);  // all tweens of this object and its widgets, without completing
