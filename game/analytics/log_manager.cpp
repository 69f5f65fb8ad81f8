#include "game/analytics/log_manager.h"

#include <fmt/format.h>

#include <cstdio>

void LogManager::logError(std::string_view errorType, std::string_view errorMessage, std::string_view customKey) {
    fmt::print(stderr, "{}: {} {}\n", errorType, errorMessage, customKey);
}

void LogManager::logDownloadError(std::string_view errorMessage, std::string_view url) {
    logError(ErrorLogType::DOWNLOAD_ERROR, errorMessage, url);
}

void LogManager::logPropGet(ItemType, std::int64_t, const Str&, const Str&) {}
void LogManager::logPropConsume(ItemType, std::int64_t, const Str&) {}
void LogManager::logGoldenCardGet(int, int, const Str&) {}
