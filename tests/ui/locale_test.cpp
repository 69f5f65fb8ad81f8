/*
 * Checks which language is chosen, whether the translated tables are complete, and how texts,
 * numbers and durations are written. LocaleManager is a singleton that goes by the phone's locale
 * and a stored choice, so a test sets both before it calls Init(). Two helpers outside the fixture
 * judge a translation, one by its placeholders and tags, the other by whether the fonts have its
 * letters.
 */
#include <gmock/gmock.h>

#include <cstdlib>
#include <set>

#include "engine/base/utf8.h"
#include "engine/drawing/glyphs.h"
#include "game/core/separators.h"
#include "game/core/time_util.h"
#include "game/core/util.h"
#include "game/data/local_storage.h"
#include "game/data/table_manager.h"
#include "tests/ui/ui_test.h"

namespace {

using L = LocaleManager;

class LocaleTest : public UiTest {
protected:
    // The stored choice and the environment both outlive a test and would decide the language of
    // the next one.
    ~LocaleTest() override {
        LocalStorage::DeleteKey("key_language", false);
        unsetenv("LC_ALL");
    }
    // Starts the manager as on a phone with the given locale; -1 means that no language was chosen
    // before.
    static LocaleManager& startOn(const char* phone, int stored = -1) {
        setenv("LC_ALL", phone, 1);
        LocalStorage::SetInt("key_language", stored, false);
        L::Instance().Init();
        return L::Instance();
    }
};

TEST_F(LocaleTest, EveryKeyHasAnEnglishText) {
    // The empty fallback matters: a missing key otherwise gives a text saying that it is not
    // found, and the check could never fail.
    for (int i = 1; i <= static_cast<int>(EnumTextKey::treasurehunt_guide4); ++i)
        EXPECT_FALSE(L::L(static_cast<EnumTextKey>(i), "").empty())
            << textKeyName(static_cast<EnumTextKey>(i));
    // Pins both ends of the numbering, so that a key added or dropped in between is noticed.
    EXPECT_EQ(static_cast<int>(EnumTextKey::common_ok), 1);
    EXPECT_EQ(static_cast<int>(EnumTextKey::treasurehunt_guide4), 961);
}

// The places and tags of a text, in whatever order its language needs them.
std::multiset<std::string> marksOf(const std::string& text) {
    // A set that counts repeats, so a translation that uses a place once instead of twice is
    // caught.
    std::multiset<std::string> marks;
    // Each mark runs from its opening sign up to the closing one, which is left off: "<b>{0}</b>"
    // gives "<b", "{0" and "</b". Without a closing sign it runs to the end of the text.
    for (auto at = text.find_first_of("{<"); at != text.npos; at = text.find_first_of("{<", at + 1))
        marks.insert(text.substr(at, text.find_first_of("}>", at) - at));
    return marks;
}

// Compares each character with U+FFFF, which is no character at all: the same advance, corner and
// picture size mean that the fonts have nothing for it. takeCharacter() cuts the character off the
// front, which is what ends the loop.
bool fontsCanWrite(std::string_view text) {
    const auto look = [](char32_t character) {
        const Glyph glyph = Glyphs::get(character, 40, Glyphs::Look::Plain, 0);
        return std::tuple(Glyphs::advance(character), glyph.corner, glyph.part.size());
    };
    while (!text.empty())
        if (look(takeCharacter(text)) == look(U'\uFFFF')) return false;  // the sign for "unknown"
    return true;
}

TEST_F(LocaleTest, EveryLanguageHasEveryTextWithItsPlacesAndLetters) {
    const struct {
        std::string name, key, text;
    } tables[] = {{"locale_", "key", "value"},
                  {"cards_", "id", "name"},
                  {"cardpacks_", "id", "name"},
                  {"guide_dialog_", "id", "content"},
                  {"island_extra_", "name", "displayName"},
                  {"island_extra2_", "name", "displayName"}};
    // Proves that the check can fail: the fonts lack Thai letters, so a helper that accepted
    // everything would stop the test here.
    ASSERT_FALSE(fontsCanWrite("ไทย"));
    for (const auto& table : tables) {
        const auto textsIn = [&](const char* code) {
            std::map<std::string, std::string> texts;
            // Keys are compared as written JSON, so numbers and strings serve alike as ids.
            for (const Json& row : ResManager::Instance().LoadJsonConfig(table.name + code))
                texts[writeJson(member(row, table.key))] = as<Str>(member(row, table.text));
            return texts;
        };
        const auto english = textsIn("en");
        ASSERT_FALSE(english.empty()) << table.name;
        for (const char* code : {"en", "de", "fr", "pt", "es", "in_ID", "zht", "pl", "it"}) {
            auto texts = textsIn(code);
            EXPECT_EQ(texts.size(), english.size()) << table.name << code;
            for (const auto& [key, original] : english) {
                // The brackets add an empty text for a missing key, which the next check then
                // reports. They also make the map grow, so the sizes had to be compared before.
                const std::string& text = texts[key];
                EXPECT_FALSE(text.empty()) << table.name << code << " lacks " << key;
                EXPECT_EQ(marksOf(text), marksOf(original)) << table.name << code << " " << key;
                EXPECT_TRUE(fontsCanWrite(text)) << text;
            }
        }
    }
}

TEST_F(LocaleTest, MissingTexts) {
    EXPECT_EQ(L::L("nowhere"), "nowhere is not found");
    // A given fallback takes the place of the notice even when it is empty.
    EXPECT_EQ(L::L("nowhere", ""), "");
    EXPECT_EQ(L::L(""), " is not found");
}

TEST_F(LocaleTest, ChoosesTheLanguage) {
    // Without a stored choice the phone decides, and Japanese or an unknown locale ends in
    // English, 10. A stored 15 wins over a French phone, a stored 22 does not.
    struct {
        const char* phone;
        int stored, language;
        const char* code;
    } cases[] = {
        {"ja_JP.UTF-8", -1, 10, "en"}, {"zh_CN.UTF-8", -1, 40, "zht"}, {"fr_FR.UTF-8", 22, 14, "fr"},
        {"fr_FR.UTF-8", 15, 15, "de"}, {"xx", -1, 10, "en"},
    };
    for (auto& c : cases) {
        auto& locale = startOn(c.phone, c.stored);
        EXPECT_EQ(locale.CurrentLanguage(), c.language) << c.phone;
        EXPECT_EQ(locale.CurrentLanguageName(), c.code) << c.phone;
    }
}

TEST_F(LocaleTest, StoresTheChoice) {
    auto& locale = startOn("de_DE");
    locale.SetLanguage(15);
    // The phone is German already, so choosing 15 changes nothing and nothing is written.
    EXPECT_EQ(LocalStorage::GetInt("key_language", -1, false), -1);  // as it was
    locale.SetLanguage(23);
    // 23 is not kept as such: English is stored in its place.
    EXPECT_EQ(LocalStorage::GetInt("key_language", -1, false), 10);
}

TEST_F(LocaleTest, TextsNumbersAndDurationsFollowTheLanguage) {
    startOn("C", 15);  // a phone without a region
    // The list read for the former language is dropped before the texts are reset, so that they
    // come from the German table.
    TableManager::resetLocaleList();
    L::Instance().ResetTexts();
    EXPECT_EQ(L::L(EnumTextKey::common_cancel), "Abbrechen");
    EXPECT_EQ(Util::toThreeParts(1'234'567), "1.234.567");
    EXPECT_EQ(Util::formatNumber(2'500'000'000), "2,5Mrd");
    EXPECT_EQ(hundredthsText(315), "3,15");
    // 90,061 seconds are a day of 86,400, an hour of 3,600 and 61 more, which are left out.
    EXPECT_EQ(TimeUtil::second2String(90'061, false), "1T 1h");
}

TEST_F(LocaleTest, FillsInWhatItCan) {
    EXPECT_EQ(L::LFormat(EnumTextKey::common_winx, 1000000), "Win x1000000");
    EXPECT_EQ(L::LFormat(EnumTextKey::message_raid, "Ann", "5K"), "Ann raided you and took 5K coins!");
    // Arguments are filled in once: the {0} brought in by the second one stays as it is. So do
    // {3}, which has no argument, and braces without a number.
    EXPECT_EQ(L::FillIn("{0} {1} {3} { } {x} {", {"a", "{0}"}), "a {0} {3} { } {x} {");
}

}  // namespace
