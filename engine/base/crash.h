#pragma once

#include <string_view>

// What becomes of a program that crashes.
namespace Crash {

// Calls each of them once, the newest first, and ends the program. Little can be relied on by then.
void listen(void (*report)(const char* what));

// The calls that led here and the last lines of the log. Safe in a crash.
void describe(int file);

void remember(std::string_view line);  // of the log

}  // namespace Crash
