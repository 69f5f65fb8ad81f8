#pragma once

#include <fcntl.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

// The other threads of the program, as the system tells of them. Their files stay open: this is asked in every frame.
class OtherThreads {
public:
    ~OtherThreads() { forget(); }

    bool allAsleep() {
        if (count() != files_.size()) findAll();
        for (int file : files_) {
            char bytes[64];  // "4711 (name) S ..."
            const ssize_t length = pread(file, bytes, sizeof bytes, 0);
            if (length <= 0) return forget(), false;  // it has ended, and another may have begun
            if (std::string_view(bytes, length).find(") S ") == std::string_view::npos) return false;
        }
        return true;
    }

    static long timesFallenAsleep() {
        rusage all, own;
        getrusage(RUSAGE_SELF, &all);
        getrusage(RUSAGE_THREAD, &own);
        return all.ru_nvcsw - own.ru_nvcsw;
    }

private:
    static constexpr const char* folder = "/proc/self/task";

    static std::size_t count() {
        struct stat about {};
        stat(folder, &about);
        return about.st_nlink - 3;  // without ".", ".." and this thread
    }
    void findAll() {
        forget();
        for (const auto& thread : std::filesystem::directory_iterator(folder))
            if (thread.path().filename() != std::to_string(gettid()))
                files_.push_back(open((thread.path() / "stat").c_str(), O_RDONLY | O_CLOEXEC));
    }
    void forget() {
        for (int file : files_) close(file);
        files_.clear();
    }

    std::vector<int> files_;
};

// Returns when every other thread of the program waits for something to do: the servers in it have answered,
// and downloads and pictures are through. It asks the system, and so needs to know none of them.
inline void waitForOtherThreads() {
    static thread_local OtherThreads others;
    // One that was looked at early may be woken by a later one, which then has fallen asleep meanwhile.
    for (;; usleep(200)) {
        const long before = OtherThreads::timesFallenAsleep();
        if (others.allAsleep() && OtherThreads::timesFallenAsleep() == before) return;
    }
}
