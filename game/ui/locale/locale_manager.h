#pragma once

#include <concepts>
#include <initializer_list>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "game/core/singleton.h"
#include "game/data/tables/text_tables.h"
#include "game/ui/locale/text_key.h"

// The texts of the game in the player's language.
//
//   label->setText(LocaleManager::L(EnumTextKey::common_ok));
//   label->setText(LocaleManager::LFormat(EnumTextKey::attack_user_win1, coins));
//
// A text is read once, when it is shown: the game starts anew in another language.
class LocaleManager : public Singleton<LocaleManager> {
public:
    // Without `fallback` a missing key answers "KEY is not found".
    static std::string L(std::string_view key, std::optional<std::string_view> fallback = {});
    static std::string L(EnumTextKey key, std::optional<std::string_view> fallback = {}) {
        return L(textKeyName(key), fallback);
    }
    // With its places {0} to {3} filled by texts and whole numbers.
    template <class... Args>
    static std::string LFormat(EnumTextKey key, const Args&... args) {
        return FillIn(L(key), {toText(args)...});
    }
    static std::string Percent(std::int64_t number);  // "150%", as the language writes it
    // Places without a value, and lone braces, stay as they stand.
    static std::string FillIn(std::string_view text, std::initializer_list<std::string> values);

    void Init() { SetLanguageBySystem(); }  // the player's choice, else the phone's language, else English
    void ResetTexts();                      // reads the table again
    void SetLanguageBySystem();
    void SetLanguage(int language);  // for the next start

    // Languages have the numbers of the phone's system; the name is the code of the language's files: "en".
    int CurrentLanguage() const { return currentLanguage; }
    std::string CurrentLanguageName() const;
    std::string CurrentLanguageText() const { return GetLanguageText(currentLanguage); }
    static std::string GetLanguageText(int language);  // in that language
    static bool Supports(int language);

private:
    void Add(const Rows<TableLocale>& rows);
    static std::string toText(std::string_view text) { return std::string(text); }
    static std::string toText(std::integral auto number) { return std::to_string(number); }

    int currentLanguage = 10;
    std::map<std::string, std::string, std::less<>> texts;
};
