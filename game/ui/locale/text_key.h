#pragma once

#include <string_view>

// The keys of the texts that the code shows, numbered from 1. The text stands in the row of that name in the
// table of the player's language, assets/tables/locale_en.json and its siblings.
enum class EnumTextKey {
    none,
#define TEXT_KEY(name) name,
#include "game/ui/locale/text_keys.inc"
#undef TEXT_KEY
};

std::string_view textKeyName(EnumTextKey key);
