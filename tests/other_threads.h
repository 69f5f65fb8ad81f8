#pragma once

#include <fcntl.h>
#include <sys/resource.h>
#include <unistd.h>

#include <filesystem>
#include <string>
#include <string_view>

// Returns when every other thread of the program waits for something to do: the servers in it have answered,
// and downloads and pictures are through. It asks the system, and so needs to know none of them.
inline void waitForOtherThreads() {
    const auto timesOthersFellAsleep = [] {
        rusage all, own;
        getrusage(RUSAGE_SELF, &all);
        getrusage(RUSAGE_THREAD, &own);
        return all.ru_nvcsw - own.ru_nvcsw;
    };
    const auto isAwake = [own = std::to_string(gettid())](const std::filesystem::path& thread) {
        if (thread.filename() == own) return false;
        char bytes[64];  // "4711 (name) S ..."
        const int file = open((thread / "stat").c_str(), O_RDONLY);
        const ssize_t count = read(file, bytes, sizeof bytes);
        close(file);
        return count <= 0 || std::string_view(bytes, count).find(") S ") == std::string_view::npos;
    };
    // One that was looked at early may be woken by a later one, which then has fallen asleep meanwhile.
    for (;; usleep(200)) {
        const long before = timesOthersFellAsleep();
        bool anyAwake = false;
        for (const auto& thread : std::filesystem::directory_iterator("/proc/self/task"))
            anyAwake = anyAwake || isAwake(thread.path());
        if (!anyAwake && timesOthersFellAsleep() == before) return;
    }
}
