/*
 * Turns a key into its name; enum and array grow from the same list, so their order agrees.
 */
#include "game/ui/locale/text_key.h"

std::string_view textKeyName(EnumTextKey key) {
    static constexpr std::string_view names[] = {
        "",
#define TEXT_KEY(name) #name,
#include "game/ui/locale/text_keys.inc"
#undef TEXT_KEY
    };
    return names[static_cast<int>(key)];
}
