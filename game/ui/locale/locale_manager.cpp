/*
 * Looks up the game's texts by key and settles which language is in use. Table rows are copied
 * into one map, so until `ResetTexts` has run every lookup ends in its fallback. A language is a
 * system number that counts as supported only if `languages` gives it a code; the stored choice
 * and the phone's language pass the same check.
 */
#include "game/ui/locale/locale_manager.h"

#include "game/data/local_storage.h"
#include "game/data/table_manager.h"
#include "services/system_language.h"

namespace {

// As the phone's system numbers them; a language without a code has no texts of its own.
struct Language {
    int number;
    std::string_view code;
    std::string_view nativeName;
};
// An entry with an empty code still gives `GetLanguageText` its native name, though `Supports`
// refuses it. Several numbers may share one code.
constexpr Language languages[] = {
    {6, "zht", "中文"},         {10, "en", "English"},   {14, "fr", "Français"}, {15, "de", "Deutsch"},
    {20, "in_ID", "Indonesia"}, {21, "it", "Italiano"},  {22, "", "日本語"},     {23, "", "한국어"},
    {27, "pl", "Polskie"},      {28, "pt", "Português"}, {34, "es", "Español"},  {36, "", "ไทย"},
    {40, "zht", "中文"},        {41, "zht", "中文"},
};
constexpr int english = 10;
constexpr std::string_view storageKey = "key_language";

const Language* find(int number) {
    for (const Language& language : languages)
        if (language.number == number) return &language;
    return nullptr;
}

}  // namespace

std::string LocaleManager::L(std::string_view key, std::optional<std::string_view> fallback) {
    const auto& texts = Instance().texts;
    if (auto text = texts.find(key); text != texts.end()) return text->second;
    // A fallback that is present but empty is used as well; only an absent one brings the key into
    // the text.
    return std::string(fallback ? *fallback : std::string(key) + " is not found");
}

std::string LocaleManager::Percent(std::int64_t number) {
    return FillIn(L(EnumTextKey::common_percent, "{0}%"), {std::to_string(number)});
}

std::string LocaleManager::FillIn(std::string_view text, std::initializer_list<std::string> values) {
    std::string filled;
    for (std::size_t i = 0; i < text.size(); ++i) {
        bool place = text[i] == '{' && i + 2 < text.size() && text[i + 2] == '}';
        // A character below '0' wraps to a huge unsigned index and one above '9' gives at least
        // 10, so the range check below also sorts out what is no digit.
        std::size_t index = place ? static_cast<unsigned char>(text[i + 1]) - '0' : values.size();
        if (index < values.size()) {
            filled += values.begin()[index];
            // The loop's own step passes the closing brace: in "{0}%" i goes from 0 to 2, then to
            // 3, where the percent sign is copied.
            i += 2;
        } else {
            filled += text[i];
        }
    }
    return filled;
}

void LocaleManager::ResetTexts() {
    texts.clear();
    Add(TableManager::GetLocaleList());
}

void LocaleManager::Add(const Rows<TableLocale>& rows) {
    // When a key comes twice, the later row wins.
    for (const auto& row : rows)
        if (row && !row->key.empty()) texts.insert_or_assign(row->key, row->value);
}

void LocaleManager::SetLanguageBySystem() {
    // -1 is in no entry of `languages`, so it leads on to the phone's language.
    int chosen = LocalStorage::GetInt(storageKey, -1, false);
    currentLanguage = Supports(chosen) ? chosen : systemLanguage();
    if (!Supports(currentLanguage)) currentLanguage = english;
}

void LocaleManager::SetLanguage(int language) {
    if (language == currentLanguage) return;
    // An unsupported number is stored as English. The texts already loaded stay until `ResetTexts`
    // runs.
    currentLanguage = Supports(language) ? language : english;
    LocalStorage::SetInt(storageKey, currentLanguage, false);
}

bool LocaleManager::Supports(int language) {
    const Language* known = find(language);
    return known && !known->code.empty();
}

std::string LocaleManager::CurrentLanguageName() const {
    return std::string(Supports(currentLanguage) ? find(currentLanguage)->code : "en");
}

std::string LocaleManager::GetLanguageText(int language) {
    const Language* known = find(language);
    return std::string(known ? known->nativeName : "");
}
