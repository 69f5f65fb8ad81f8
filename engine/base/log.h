/*
 * Formats log lines by level and hands the finished text to logLine.
 */
#pragma once

#include <fmt/format.h>

#include <functional>
#include <string>
#include <string_view>

// The game's log: lines on the error output. Any thread.
enum class LogLevel { Info, Warning, Error, None };

void logLine(LogLevel level, std::string_view line);
// Lines below this level aren't written; None ranks above Error and so silences all three kinds.
void setLogLevel(LogLevel lowest);
// Returns the sink used so far, so that the caller can put it back.
std::function<void(LogLevel, std::string_view)> captureLog(
    std::function<void(LogLevel, std::string_view)> sink);

// Formats before the level is checked, so a line that isn't shown costs as much.
template <class... Args>
void logInfo(fmt::format_string<Args...> format, Args&&... args) {
    logLine(LogLevel::Info, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void logWarning(fmt::format_string<Args...> format, Args&&... args) {
    logLine(LogLevel::Warning, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void logError(fmt::format_string<Args...> format, Args&&... args) {
    logLine(LogLevel::Error, fmt::format(format, std::forward<Args>(args)...));
}
