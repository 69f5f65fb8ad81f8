#include "game/data/local_storage.h"

#include "game/core/release_order.h"
#include "tests/data/player_test.h"

namespace {

class Storage : public PlayerTest {
protected:
    std::string file(const char* name) {
        LocalStorage::Save();
        return Files::read(Files::Path(App::options().data) / name).value_or("");
    }
};

TEST_F(Storage, EachPlayerHasValuesOfTheirOwn) {
    LocalStorage::SetBool("showCardTip", true);
    EXPECT_EQ(LocalStorage::GetInt("abc_showCardTip", 0, false), 1);
    LocalStorage::SetInt("Bet", 5);
    LocalStorage::SetInt("music", 1, false);

    login(R"({"_id": "other"})");
    EXPECT_FALSE(LocalStorage::GetBool("showCardTip"));
    EXPECT_TRUE(LocalStorage::GetBool("showCardTip", true));
    EXPECT_EQ(LocalStorage::GetInt("Bet", 7), 7);
    EXPECT_EQ(LocalStorage::GetInt("music", 0, false), 1);

    LocalStorage::SetInt("flag", 2);
    EXPECT_FALSE(LocalStorage::GetBool("flag", true));
    LocalStorage::DeleteKey("flag");
    EXPECT_FALSE(LocalStorage::HasKey("flag"));
}

TEST_F(Storage, WhatSignsAPlayerInLiesApart) {
    LocalStorage::SetString("fbToken", "secret", false);
    LocalStorage::SetString("fbName", "Ann", false);
    EXPECT_EQ(LocalStorage::GetString("fbToken", "", false), "secret");
    EXPECT_EQ(file("storage.json").find("secret"), std::string::npos);
    EXPECT_NE(file("storage.json").find("Ann"), std::string::npos);
    const auto rights = std::filesystem::status(Files::Path(App::options().data) / "credentials.json").permissions();
    EXPECT_EQ(rights, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);

    LocalStorage::DeleteAll();
    EXPECT_EQ(LocalStorage::GetString("fbToken", "", false), "");
}

TEST_F(Storage, WithoutAPlayerTheBareKeyIsUsedButNotDuringARestart) {
    KProfileManager::Release();
    LocalStorage::SetInt("Bet", 3);
    EXPECT_EQ(LocalStorage::GetInt("Bet", 0, false), 3);

    static const ReleasedAtRestart late{ReleaseStep::Merge, [] { LocalStorage::SetInt("Bet", 9); }};
    ReleasedAtRestart::releaseAll();
    EXPECT_EQ(LocalStorage::GetInt("Bet", 0, false), 3);
    EXPECT_FALSE(KProfileManager::InstanceExists());
}

}  // namespace
