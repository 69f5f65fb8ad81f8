/*
 * Finds the language number by comparing the start of the first variable that is set and not
 * empty.
 */
#include "services/system_language.h"

#include <cstdlib>
#include <string_view>
#include <utility>

// Here the environment tells: LANG=fr_FR.UTF-8.
int systemLanguage() {
    // The first match wins, so zh_CN and zh_TW must stand before zh: zh_TW.UTF-8 gives 41, zh_HK
    // gives 6.
    static constexpr std::pair<std::string_view, int> languages[] = {
        {"en", 10}, {"fr", 14}, {"de", 15}, {"id", 20}, {"it", 21},    {"ja", 22},    {"ko", 23},
        {"pl", 27}, {"pt", 28}, {"es", 34}, {"th", 36}, {"zh_CN", 40}, {"zh_TW", 41}, {"zh", 6},
    };
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(variable);
        if (!value || !*value) continue;
        for (auto [code, number] : languages)
            if (std::string_view(value).starts_with(code)) return number;
        break;
    }
    return 42;
}
