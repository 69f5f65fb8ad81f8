/*
 * Checks that stored values are kept apart by player, that credentials stay out of the readable
 * files, and when a read falls back to its default. A key belongs to the current player unless the
 * last argument is false, which uses the bare key for everyone. The fixture wipes the storage and
 * logs in as "abc" before each test.
 */
#include "game/data/local_storage.h"

#include "game/core/release_order.h"
#include "tests/data/player_test.h"

namespace {

using testing::AnyOf;
using testing::HasSubstr;
using testing::Not;

class Storage : public PlayerTest {
protected:
    Files::Path folder = App::options().data;

    std::string file(const Files::Path& name) {
        // Written out first, so that the file shows what has been set so far. A file that does not
        // exist reads as empty text.
        LocalStorage::Save();
        return Files::read(folder / name).value_or("");
    }
};

TEST_F(Storage, EachPlayerHasValuesOfTheirOwn) {
    LocalStorage::SetBool("showCardTip", true);
    // The player's id and an underscore precede the key, and a bool is kept as the number 1.
    EXPECT_EQ(LocalStorage::GetInt("abc_showCardTip", 0, false), 1);
    LocalStorage::SetInt("Bet", 5);
    LocalStorage::SetInt("music", 1, false);

    login(R"({"_id": "other"})");
    EXPECT_FALSE(LocalStorage::GetBool("showCardTip"));
    EXPECT_TRUE(LocalStorage::GetBool("showCardTip", true));
    EXPECT_EQ(LocalStorage::GetInt("Bet", 7), 7);
    EXPECT_EQ(LocalStorage::GetInt("music", 0, false), 1);

    LocalStorage::SetInt("flag", 2);
    // A stored 2 is a value, so the default of true is not used, yet it does not count as true.
    EXPECT_FALSE(LocalStorage::GetBool("flag", true));
    LocalStorage::DeleteKey("flag");
    EXPECT_FALSE(LocalStorage::HasKey("flag"));
}

TEST_F(Storage, WhatSignsAPlayerInIsInNoFileToRead) {
    using std::filesystem::perms;
    LocalStorage::SetString("fbToken", "secret one", false);
    LocalStorage::SetString("AppleToken", "secret two", false);
    LocalStorage::SetString("fbName", "Ann", false);
    EXPECT_EQ(LocalStorage::GetString("fbToken", "", false), "secret one");
    EXPECT_THAT(file("storage.json"), HasSubstr("Ann"));
    // Looks for the key's name as well as the values, so not even the presence of a token shows.
    for (const Files::Path& name : Files::list(folder))
        EXPECT_THAT(file(name), Not(AnyOf(HasSubstr("secret"), HasSubstr("fbToken")))) << name;
    for (const char* name : {"credentials/key", "credentials/store"})
        EXPECT_EQ(std::filesystem::status(folder / name).permissions(),
                  perms::owner_read | perms::owner_write);

    LocalStorage::DeleteKey("fbToken", false);
    EXPECT_FALSE(LocalStorage::HasKey("fbToken", false));
    EXPECT_EQ(LocalStorage::GetString("AppleToken", "", false), "secret two");
    LocalStorage::DeleteAll();
    EXPECT_FALSE(LocalStorage::HasKey("AppleToken", false));
}

TEST_F(Storage, CredentialsThatWereTamperedWithCountAsNone) {
    for (const char* name : {"credentials/key", "credentials/store"}) {
        for (bool cutOff : {false, true}) {
            // Set anew in each round, which also shows that storing works again after the damage
            // of the round before.
            LocalStorage::SetString("fbToken", "secret", false);
            ASSERT_EQ(LocalStorage::GetString("fbToken", "none", false), "secret");
            std::string bytes = file(name);
            if (cutOff) bytes.resize(5);
            else bytes[26] ^= 1;  // in the store, a letter of the secret
            Files::write(folder / name, bytes);
            // The secret was set a moment ago, so this passes only if the read goes by the file
            // and not by a copy in memory.
            EXPECT_EQ(LocalStorage::GetString("fbToken", "none", false), "none") << name;
        }
    }
}

TEST_F(Storage, AValueOfAnotherTypeReadsAsTheDefault) {
    LocalStorage::SetString("text", "12");
    LocalStorage::SetInt("number", 12);
    // Nothing is converted, neither the text "12" to a number nor the number 12 to a text.
    EXPECT_EQ(LocalStorage::GetInt("text", 7), 7);
    EXPECT_EQ(LocalStorage::GetFloat("text", 7), 7);
    EXPECT_EQ(LocalStorage::GetString("number", "none"), "none");
}

TEST_F(Storage, WithoutAPlayerTheBareKeyIsUsedButNotDuringARestart) {
    KProfileManager::Release();
    LocalStorage::SetInt("Bet", 3);
    EXPECT_EQ(LocalStorage::GetInt("Bet", 0, false), 3);

    // Static because the fixture's destructor calls `releaseAll` again, after this body has ended.
    // The write made during the release is dropped, so 3 remains, and it must not bring a new
    // profile manager to life.
    static const ReleasedAtRestart late{ReleaseStep::Merge, [] { LocalStorage::SetInt("Bet", 9); }};
    ReleasedAtRestart::releaseAll();
    EXPECT_EQ(LocalStorage::GetInt("Bet", 0, false), 3);
    EXPECT_FALSE(KProfileManager::InstanceExists());
}

}  // namespace
