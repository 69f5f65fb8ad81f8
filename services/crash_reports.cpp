#include "services/crash_reports.h"

#include "services/sink.h"

void CrashReports::start() { writeServiceCall("crash_reports", "start"); }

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
