#include <gmock/gmock.h>

#include <cstdlib>

#include "game/data/local_storage.h"
#include "game/data/table_manager.h"
#include "tests/ui/ui_test.h"

namespace {

using L = LocaleManager;

class LocaleTest : public UiTest {
protected:
    ~LocaleTest() override {
        LocalStorage::DeleteKey("key_language", false);
        unsetenv("LC_ALL");
    }
    static LocaleManager& startOn(const char* phone, int stored = -1) {
        setenv("LC_ALL", phone, 1);
        LocalStorage::SetInt("key_language", stored, false);
        L::Instance().Init();
        return L::Instance();
    }
};

TEST_F(LocaleTest, EveryKeyHasAnEnglishText) {
    for (int i = 1; i <= static_cast<int>(EnumTextKey::treasurehunt_guide4); ++i)
        EXPECT_FALSE(L::L(static_cast<EnumTextKey>(i), "").empty())
            << textKeyName(static_cast<EnumTextKey>(i));
    EXPECT_EQ(static_cast<int>(EnumTextKey::common_ok), 1);
    EXPECT_EQ(static_cast<int>(EnumTextKey::treasurehunt_guide4), 961);
}

TEST_F(LocaleTest, TranslationsHaveThePlacesOfTheEnglishText) {
    auto places = [](const std::string& text) {
        std::string found;
        for (const char* place : {"{0}", "{1}", "{2}", "{3}"})
            if (text.find(place) != text.npos) found += place;
        return found;
    };
    for (std::string code : {"de", "fr", "pt", "es", "in_ID", "zht", "pl", "it"}) {
        auto rows = TableLocale::ConvertFrom(ResManager::Instance().LoadJsonConfig("locale_" + code));
        EXPECT_FALSE(rows.empty()) << code;
        for (auto& row : rows)
            EXPECT_EQ(places(row->value), places(L::L(row->key))) << code << " " << row->key;
    }
}

TEST_F(LocaleTest, MissingTexts) {
    EXPECT_EQ(L::L("nowhere"), "nowhere is not found");
    EXPECT_EQ(L::L("nowhere", ""), "");
    EXPECT_EQ(L::L(""), " is not found");
}

TEST_F(LocaleTest, ChoosesTheLanguage) {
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
    EXPECT_EQ(LocalStorage::GetInt("key_language", -1, false), -1);  // as it was
    locale.SetLanguage(23);
    EXPECT_EQ(LocalStorage::GetInt("key_language", -1, false), 10);
}

TEST_F(LocaleTest, WhatALanguageLacksShowsInEnglish) {
    startOn("de_DE");
    TableManager::resetLocaleList();
    L::Instance().ResetTexts();
    EXPECT_EQ(L::L(EnumTextKey::common_cancel), "Abbrechen");
    EXPECT_NE(L::L(EnumTextKey::treasurehunt_guide4), "treasurehunt_guide4 is not found");
}

TEST_F(LocaleTest, FillsInWhatItCan) {
    EXPECT_EQ(L::LFormat(EnumTextKey::common_winx, 1000000), "Win x1000000");
    EXPECT_EQ(L::LFormat(EnumTextKey::message_raid, "Ann", "5K"), "Ann raided you and took 5K coins!");
    EXPECT_EQ(L::FillIn("{0} {1} {3} { } {x} {", {"a", "{0}"}), "a {0} {3} { } {x} {");
}

}  // namespace
