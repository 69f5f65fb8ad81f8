/*
 * Reads the texts of the current language and keeps the last ones found, for a language that has
 * no file.
 */
#include "game/data/tables/text_tables.h"

#include "game/content/res_manager.h"
#include "game/ui/locale/locale_manager.h"

Rows<TableLocale> TableLocale::LoadTables() {
    // Shared by all calls, and empty until a file has been found once.
    static Rows<TableLocale> lastRead;
    const std::string name = std::string(CONFIG_NAME) + "_" + LocaleManager::Instance().CurrentLanguageName();
    if (Json rows = ResManager::Instance().LoadJsonConfig(name); !rows.is_null())
        lastRead = ConvertFrom(rows);
    return lastRead;
}

Rows<TableLocale> TableLocale::ConvertFrom(const Json& json) { return as<Rows<TableLocale>>(json); }
