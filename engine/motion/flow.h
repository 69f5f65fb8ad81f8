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
// Its parameters live as long as it does; what a lambda has captured is gone at its first wait.
template <class T = void>
class Flow;

namespace flow_detail {
struct PromiseBase {
    std::coroutine_handle<> waiting;  // the flow that awaits this one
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
    std::optional<T> value;
    Flow<T> get_return_object();
    void return_value(T v) { value = std::move(v); }
    T take() { return std::move(*value); }
};
template <>
struct Promise<void> : PromiseBase {
    Flow<void> get_return_object();
    void return_void() {}
    void take() {}
};
}  // namespace flow_detail

template <class T>
class [[nodiscard]] Flow {
public:
    using promise_type = flow_detail::Promise<T>;
    using Handle = std::coroutine_handle<promise_type>;

    explicit Flow(Handle handle = {}) : handle_(handle) {}
    Flow(Flow&& other) noexcept : handle_(std::exchange(other.handle_, {})) {}
    Flow& operator=(Flow&& other) noexcept {
        std::swap(handle_, other.handle_);
        return *this;
    }
    ~Flow() {
        if (handle_) handle_.destroy();
    }

    // Awaiting a flow runs it to its end as part of the awaiting one.
    bool await_ready() const noexcept { return false; }
    std::coroutine_handle<> await_suspend(std::coroutine_handle<> waiting) {
        handle_.promise().waiting = waiting;
        return handle_;
    }
    T await_resume() { return handle_.promise().take(); }

    Handle handle() const { return handle_; }

private:
    Handle handle_;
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
