#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "engine/base/entity.h"
#include "engine/motion/tween.h"

// What takes time, written top to bottom:
//
//   Flow<> PlayerScene::enter() {
//       curtain->close();
//       co_await seconds(0.7);
//       if (!co_await NoticeController::Ask(text)) co_return;
//       co_await moveTo(*island, home, 0.5);
//   }
//   run(*this, enter());
//
// A flow belongs to the owner it runs for and ends with it, wherever it waits: its locals are destroyed then.
// One that is a method of an entity, or takes one as its first parameter, also ends with that: whoever awaits
// it then goes on with an empty result.
// Its parameters live as long as it does; what a lambda has captured is gone at its first wait.
template <class T = void>
class Flow;

namespace flow_detail {
struct Coroutine;
struct PromiseBase {
    PromiseBase() = default;
    template <class First>
    PromiseBase(First& first, auto&...) {  // of a method, its object
        if constexpr (std::is_convertible_v<First*, const Entity*>)
            self = Owner(const_cast<Entity*>(static_cast<const Entity*>(&first)));
    }

    Lifeline self;
    std::coroutine_handle<> waiting;  // the flow that awaits this one
    Coroutine* awaited = nullptr;     // the flow that this one awaits
    std::suspend_always initial_suspend() noexcept { return {}; }
    struct Final {
        bool await_ready() noexcept { return false; }
        template <class P>
        std::coroutine_handle<> await_suspend(std::coroutine_handle<P> h) noexcept {
            auto next = h.promise().waiting;
            return next ? next : std::noop_coroutine();
        }
        void await_resume() noexcept {}
    };
    Final final_suspend() noexcept { return {}; }
    void unhandled_exception() { std::terminate(); }
};
template <class T>
struct Promise : PromiseBase {
    using PromiseBase::PromiseBase;
    std::optional<T> value;
    Flow<T> get_return_object();
    void return_value(T v) { value = std::move(v); }
    T take() { return std::move(*value); }
};
template <>
struct Promise<void> : PromiseBase {
    using PromiseBase::PromiseBase;
    Flow<void> get_return_object();
    void return_void() {}
    void take() {}
};

// Owns the locals of a flow, whatever its result.
struct Coroutine {
    Coroutine() = default;
    Coroutine(std::coroutine_handle<> handle, PromiseBase* promise) : handle(handle), promise(promise) {}
    Coroutine(Coroutine&& other) noexcept { *this = std::move(other); }
    Coroutine& operator=(Coroutine&& other) noexcept {
        std::swap(handle, other.handle);
        std::swap(promise, other.promise);
        return *this;
    }
    ~Coroutine() {
        if (handle) handle.destroy();
    }
    bool isOrphan() const { return !handle || !promise->self.holds(); }

    std::coroutine_handle<> handle;
    PromiseBase* promise = nullptr;
};
}  // namespace flow_detail

template <class T>
class [[nodiscard]] Flow {
public:
    using promise_type = flow_detail::Promise<T>;

    Flow() = default;
    explicit Flow(std::coroutine_handle<promise_type> handle) : coroutine_(handle, &handle.promise()) {}

    // Awaiting a flow runs it to its end as part of the awaiting one.
    bool await_ready() const noexcept { return coroutine_.isOrphan(); }
    template <class P>
    std::coroutine_handle<> await_suspend(std::coroutine_handle<P> waiting) {
        outer_ = &waiting.promise();
        outer_->awaited = &coroutine_;
        coroutine_.promise->waiting = waiting;
        return coroutine_.handle;
    }
    T await_resume() {
        if (outer_) outer_->awaited = nullptr;
        if (!coroutine_.handle || !coroutine_.handle.done()) return T();
        return static_cast<promise_type*>(coroutine_.promise)->take();
    }

    flow_detail::Coroutine release() && { return std::move(coroutine_); }

private:
    flow_detail::Coroutine coroutine_;
    flow_detail::PromiseBase* outer_ = nullptr;
};

template <class T>
Flow<T> flow_detail::Promise<T>::get_return_object() {
    return Flow<T>(std::coroutine_handle<Promise<T>>::from_promise(*this));
}
inline Flow<void> flow_detail::Promise<void>::get_return_object() {
    return Flow<void>(std::coroutine_handle<Promise<void>>::from_promise(*this));
}

// The handle of a running flow.
class Routine {
public:
    void stop();
    bool isRunning() const;

    struct State;
    Routine() = default;
    explicit Routine(std::shared_ptr<State> state) : state_(std::move(state)) {}

private:
    std::shared_ptr<State> state_;
};

// Runs the flow at once up to its first wait, then on from frame to frame.
Routine run(const Owner& owner, Flow<> flow);

// What a flow can wait for.
struct Wait {
    enum class For { Seconds, Frame, EndOfFrame, Tick } what;
    double amount = 0;
    bool await_ready() const noexcept { return false; }
    void await_suspend(std::coroutine_handle<> flow);
    void await_resume() const noexcept {}
};
inline Wait seconds(double s) { return {Wait::For::Seconds, s}; }
inline Wait nextFrame() { return {Wait::For::Frame}; }
inline Wait endOfFrame() { return {Wait::For::EndOfFrame}; }  // after drawing
inline Wait nextTick() { return {Wait::For::Tick}; }  // after a frame, and also while the game is paused

// An answer that comes later from a callback: a popup, a request, a download.
//   Later<bool> answer;
//   NoticeController::Show(text, [answer] { answer.set(true); });
//   co_return co_await answer;
template <class T>
class Later {
public:
    void set(T value) const {
        if (state_->value) return;  // the first answer counts
        state_->value = std::move(value);
        for (auto& goOn : std::exchange(state_->waiting, {})) goOn();
    }
    bool await_ready() const { return state_->value.has_value(); }
    void await_suspend(std::coroutine_handle<> flow) const;
    T await_resume() const { return *state_->value; }

private:
    struct State {
        std::optional<T> value;
        std::vector<std::function<void()>> waiting;
    };
    std::shared_ptr<State> state_ = std::make_shared<State>();
};

// Lets the flow that runs now go on from there, unless it was stopped or its owner is gone by then.
std::function<void()> resumer(std::coroutine_handle<> flow);

template <class T>
void Later<T>::await_suspend(std::coroutine_handle<> flow) const {
    state_->waiting.push_back(resumer(flow));
}

struct TweenAwaiter {
    Tween tween;
    bool await_ready() const { return !tween.isRunning(); }
    void await_suspend(std::coroutine_handle<> flow);  // goes on when the tween ends, killed or not
    void await_resume() const noexcept {}
};
inline TweenAwaiter operator co_await(Tween tween) { return {std::move(tween)}; }

// For App: what all flows do in a frame, in this order.
namespace Flows {
void resume();      // those whose time has come
void endFrame();    // those that wait for its end
void tick();        // those that go on while the game is paused
void endOrphans();  // before the memory of their owners is freed
void stopAll();
}  // namespace Flows
