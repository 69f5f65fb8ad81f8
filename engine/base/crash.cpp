#include "engine/base/crash.h"

#include <execinfo.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstring>
#include <iterator>
#include <utility>

extern "C" [[gnu::weak]] void __sanitizer_set_death_callback(void (*)());

namespace {

using Report = void (*)(const char*);

Report reports[4];
int count = 0;

// The end of the log; what comes next goes to `next`.
char lines[16384];
std::size_t next = 0;

void tell(const char* what) {
    alarm(20);  // the crash may have left a lock taken
    while (count > 0) reports[--count](what);
}

void onSignal(int signal) {
    tell(signal == SIGPROF ? "a frame that never ends" : "a crash");
    raise(signal);  // which now does what it does without us
}

void catchSignals() {
    static char stack[1 << 20];  // the usual one may be what has run over
    const stack_t spare{.ss_sp = stack, .ss_size = sizeof stack};
    struct sigaction action {};
    action.sa_handler = onSignal;
    action.sa_flags = SA_ONSTACK | SA_RESETHAND;
    sigaction(SIGPROF, &action, nullptr);
    if (__sanitizer_set_death_callback)
        return __sanitizer_set_death_callback([] { tell("a finding of a sanitizer"); });
    sigaltstack(&spare, nullptr);
    for (int signal : {SIGSEGV, SIGABRT, SIGFPE, SIGILL, SIGBUS, SIGTRAP})
        sigaction(signal, &action, nullptr);
}

}  // namespace

void Crash::listen(Report report) {
    void* caller;
    backtrace(&caller, 1);  // the first call allocates, and the crash may come from there
    if (count == 0) catchSignals();
    const bool known = std::find(reports, reports + count, report) != reports + count;
    if (!known && count < int(std::size(reports))) reports[count++] = report;
}

void Crash::describe(int file) {
    void* calls[40];
    backtrace_symbols_fd(calls, backtrace(calls, std::size(calls)), file);
    for (const auto& [from, to] : {std::pair(next, sizeof lines), {0, next}})
        if (::write(file, lines + from, strnlen(lines + from, to - from)) < 0) return;
}

void Crash::remember(std::string_view line) {
    line = line.substr(0, 500);
    if (next + line.size() + 1 > sizeof lines)
        std::fill(lines + std::exchange(next, 0), std::end(lines), '\0');
    next = std::copy(line.begin(), line.end(), lines + next) - lines;
    lines[next++] = '\n';
}
