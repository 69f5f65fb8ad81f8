/*
 * Picks the signs for groups and decimals, and writes hundredths with them.
 */
#include "game/core/separators.h"

#include <fmt/format.h>

#include <locale>
#include <optional>

#include "game/ui/locale/locale_manager.h"

Separators Separators::current() {
    // The region is read once, at the first call; the language's texts below are looked up anew
    // each time.
    static const auto ofThisPhone = []() -> std::optional<Separators> {
        try {
            // Throws std::runtime_error for a locale the system can't supply; the language then
            // decides, as it does for a region without grouping.
            const std::locale phone("");
            const auto& region = std::use_facet<std::numpunct<char>>(phone);
            if (!region.grouping().empty())
                return Separators{{region.thousands_sep()}, {region.decimal_point()}};
        } catch (const std::runtime_error&) {
        }
        return {};
    }();
    if (ofThisPhone) return *ofThisPhone;
    return {LocaleManager::L("common_group_separator", ","),
            LocaleManager::L("common_decimal_separator", ".")};
}

std::string hundredthsText(int hundredths) {
    // `{}` ignores the region and writes a '.', which the next step replaces.
    std::string text = fmt::format("{}", hundredths / 100.0);
    if (const auto point = text.find('.'); point != text.npos)
        text.replace(point, 1, Separators::current().point);
    return text;
}
