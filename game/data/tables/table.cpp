/*
 * Finds tables by name through the ConfigManager, a language being no more than a suffix of the
 * name, and reads island ranges from JSON pairs.
 */
#include "game/data/tables/table.h"

#include "game/data/config_manager.h"
#include "game/ui/locale/locale_manager.h"

const Json& findTable(std::string_view configName) {
    return ConfigManager::Instance().LoadConfigByName(configName);
}

const Json& findTableInLanguage(std::string_view configName) {
    return findTable(std::string(configName) + "_" + LocaleManager::Instance().CurrentLanguageName());
}

// With `open` 99999 the pair [5, -1] becomes 5 to 99999. Fewer than two numbers give 0 to 0, which
// holds island 0 alone.
IslandRange IslandRange::of(const Json& pair, int32_t open) {
    const auto ends = as<List<int32_t>>(pair);
    if (ends.size() < 2) return {};
    return {ends[0], ends[1] < 0 ? open : ends[1]};
}
