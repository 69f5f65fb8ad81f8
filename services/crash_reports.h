#pragma once

#include <string_view>

// The outside service that collects crashes, and what went wrong without one.
namespace CrashReports {

void start();  // from now on a crash leaves services/crash.txt in the data folder
void setUserId(std::string_view id);
void setCustomKey(std::string_view name, std::string_view value);  // shows beside every later report
void log(std::string_view line);                                   // likewise
void recordException(std::string_view message);                    // a report of its own

}  // namespace CrashReports
