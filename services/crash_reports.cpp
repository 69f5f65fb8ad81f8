/*
 * Passes what it is told to the service log, and once started leaves a file behind when the game
 * crashes.
 */
#include "services/crash_reports.h"

#include <fcntl.h>
#include <unistd.h>

#include <cstring>
#include <string>

#include "engine/app.h"
#include "engine/base/crash.h"
#include "services/sink.h"

static std::string crashFile;  // put together before the crash, in which nothing can be

void CrashReports::start() {
    writeServiceCall("crash_reports", "start");
    // Set before the handler is installed, so that no crash can meet an empty path.
    crashFile = App::options().data + "/services/crash.txt";
    Crash::listen([](const char* what) {
        // These plain system calls are allowed even in a signal handler, where a file stream could
        // hang in the allocator. O_TRUNC means that only the latest crash is kept.
        const int out = ::open(crashFile.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
        for (const char* text : {what, "\n"})
            if (::write(out, text, std::strlen(text)) < 0) break;
        Crash::describe(out);
        ::close(out);
    });
}

void CrashReports::setUserId(std::string_view id) {
    writeServiceCall("crash_reports", "setUserId", {{"id", id}});
}

void CrashReports::setCustomKey(std::string_view name, std::string_view value) {
    writeServiceCall("crash_reports", "setCustomKey", {{"name", name}, {"value", value}});
}

void CrashReports::log(std::string_view line) { writeServiceCall("crash_reports", "log", {{"line", line}}); }

void CrashReports::recordException(std::string_view message) {
    writeServiceCall("crash_reports", "recordException", {{"message", message}});
}
