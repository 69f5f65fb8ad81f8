#pragma once

#include <atomic>
#include <exception>
#include <mutex>
#include <thread>
#include <vector>

// The cores that nobody works on.
class Cores {
public:
    static bool take() {
        int count = free_;
        while (count > 0)
            if (free_.compare_exchange_weak(count, count - 1)) return true;
        return false;
    }
    static void giveBack() { free_++; }

private:
    static inline std::atomic<int> free_ = int(std::thread::hardware_concurrency()) - 1;
};

// Calls work(0) ... work(count - 1) on all cores and passes the first exception on. Work may do the same
// inside: whoever still has work takes each core that comes free.
template <class Work>
void inParallel(std::size_t count, Work work) {
    std::atomic<std::size_t> next = 0;
    std::exception_ptr failure;
    std::mutex lock;
    auto one = [&](std::size_t i) {
        try {
            work(i);
        } catch (...) {
            std::lock_guard guard(lock);
            if (!failure) failure = std::current_exception();
            next = count;
        }
    };
    {
        std::vector<std::jthread> helpers;
        for (std::size_t i; (i = next++) < count; one(i))
            while (next < count && Cores::take())
                helpers.emplace_back([&] {
                    for (std::size_t j; (j = next++) < count;) one(j);
                    Cores::giveBack();
                });
    }
    if (failure) std::rethrow_exception(failure);
}
