#pragma once

#include "game/data/tables/table.h"

// A text of the game in the player's language.
struct TableLocale : TableRow<TableLocale> {
    static constexpr std::string_view CONFIG_NAME = "locale";

    int32_t id = 0;
    Str key;
    Str value;

    void keys(Keys& read) { read("id", id)("key", key)("value", value); }

    // Without a file for the language, the texts that were read last.
    static Rows<TableLocale> LoadTables();
    static Rows<TableLocale> ConvertFrom(const Json& json);
};

// What the tutorial says, and where its box stands.
struct TableGuideDialog : RowTable<TableGuideDialog, findTableInLanguage> {
    static constexpr std::string_view CONFIG_NAME = "guide_dialog";

    int32_t id = 0;
    Str content;
    int32_t x = 0;
    int32_t y = 0;
    bool showOk = false;

    void keys(Keys& key) { key("id", id)("content", content)("showOk", showOk)("x", x)("y", y); }
};
