#include "engine/base/memory.h"

#include <malloc.h>
#include <sys/resource.h>
#include <unistd.h>

#include <array>
#include <limits>
#include <memory>

#include "engine/base/errands.h"

MemoryAhead::MemoryAhead() {
    constexpr int megabyte = 1 << 20, block = 30 * megabyte, page = 4096;
    mallopt(M_MMAP_THRESHOLD, 32 * megabyte);  // smaller blocks come from the heap, which is kept
    mallopt(M_TRIM_THRESHOLD, std::numeric_limits<int>::max());
    mallopt(M_TOP_PAD, 32 * megabyte);  // grown by so much at a time, it gets large pages, which come faster
    mallopt(M_ARENA_MAX, 4);            // fewer, and threads that decode at once wait for each other

    std::array<std::unique_ptr<char[]>, 4> blocks;
    for (auto& fresh : blocks) fresh = std::make_unique_for_overwrite<char[]>(block);
    touching_ = std::jthread([blocks = std::move(blocks), errand = Errand()](const std::stop_token& end) {
        setpriority(PRIO_PROCESS, id_t(gettid()), 19);  // of this thread alone
        for (const auto& fresh : blocks)
            for (int at = 0; at < block && !end.stop_requested(); at += page)
                static_cast<volatile char*>(fresh.get())[at] = 0;
    });
}
