/*
 * Passes log lines from any thread, one at a time under a lock, to the crash report's memory and
 * to a sink that captureLog can replace.
 */
#include "engine/base/log.h"

#include <atomic>
#include <cstdio>
#include <mutex>
#include <utility>

#include "engine/base/crash.h"

namespace {
std::atomic<LogLevel> lowest = LogLevel::Info;

struct Sink {
    // Held while `write` runs and not recursive, so a sink must not log.
    std::mutex lock;
    std::function<void(LogLevel, std::string_view)> write = [](LogLevel, std::string_view line) {
        fmt::print(stderr, "{}\n", line);
    };
};
Sink& sink() {
    static Sink& only = *new Sink;  // lines come until the very end of the program
    return only;
}
}  // namespace

void logLine(LogLevel level, std::string_view line) {
    std::lock_guard guard(sink().lock);
    // Comes before the level is checked, so a crash report also has the lines that weren't shown.
    Crash::remember(line);
    if (level >= lowest) sink().write(level, line);
}

void setLogLevel(LogLevel level) { lowest = level; }

std::function<void(LogLevel, std::string_view)> captureLog(
    std::function<void(LogLevel, std::string_view)> write) {
    std::lock_guard guard(sink().lock);
    return std::exchange(sink().write, std::move(write));
}
