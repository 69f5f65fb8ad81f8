#pragma once

#include <algorithm>
#include <atomic>
#include <exception>
#include <mutex>
#include <thread>
#include <vector>

// Calls work(0) ... work(count - 1) on all cores and passes the first exception on. Work that does the same
// inside keeps to its own core.
template <class Work>
void inParallel(std::size_t count, Work work) {
    static thread_local bool inside = false;
    std::size_t threads = inside ? 1 : std::min<std::size_t>(count, std::thread::hardware_concurrency());
    std::atomic<std::size_t> next = 0;
    std::exception_ptr failure;
    std::mutex lock;
    auto run = [&] {
        bool nested = std::exchange(inside, true);
        for (std::size_t i; (i = next++) < count;) {
            try {
                work(i);
            } catch (...) {
                std::lock_guard guard(lock);
                if (!failure) failure = std::current_exception();
                next = count;
            }
        }
        inside = nested;
    };
    {
        std::vector<std::jthread> helpers;
        for (std::size_t i = 1; i < threads; i++) helpers.emplace_back(run);
        run();
    }
    if (failure) std::rethrow_exception(failure);
}
