/*
 * Works through a queue of tasks on one thread, which the first task starts. Each task is taken
 * under the lock but run without it, so adding another doesn't wait for slow work, and its `done`
 * then goes to App::post.
 */
#include "engine/world/background.h"

#include <SDL_thread.h>

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/world/app.h"

namespace {

struct Task {
    std::function<void()> work, done;
};

class Worker {
public:
    void add(Task task) {
        std::lock_guard guard(lock_);
        tasks_.push_back(std::move(task));
        if (!thread_.joinable())
            thread_ = std::jthread([this](std::stop_token stop) {
                work(stop);
                SDL_TLSCleanup();  // what the decoders kept for this thread
            });
        added_.notify_one();
    }

    // The task under way is waited for and still posts its `done`. The lock must be free by the
    // join, as the worker needs it to leave its wait; the emptied thread_ lets a later add start
    // afresh.
    void finish() {
        std::deque<Task> dropped;
        {
            std::lock_guard guard(lock_);
            dropped.swap(tasks_);
        }
        std::jthread ending = std::move(thread_);
    }

private:
    void work(const std::stop_token& stop) {
        while (true) {
            std::unique_lock guard(lock_);
            // False means a stop was asked for and nothing is queued.
            if (!added_.wait(guard, stop, [this] { return !tasks_.empty(); })) return;
            Task task = std::move(tasks_.front());
            tasks_.pop_front();
            guard.unlock();
            task.work();
            App::post(std::move(task.done));
        }
    }

    std::mutex lock_;
    std::condition_variable_any added_;
    std::deque<Task> tasks_;
    std::jthread thread_;
};

Worker& worker() {
    static Worker one;
    return one;
}

}  // namespace

void Background::run(std::function<void()> work, std::function<void()> done) {
    worker().add({std::move(work), std::move(done)});
}

void Background::finish() { worker().finish(); }
