/*
 * Exercises what the engine keeps on disk, inside the data folder of the running test app. The
 * first tests write, list and copy plain files. The next ones build settings stores on such files
 * and read them back through a second store, which shows what really reached the disk. The last
 * one loads the options from a stored file and a made-up command line.
 */
#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "tests/app_test.h"

namespace {

class Storage : public AppTest {
protected:
    Files::Path folder = App::options().data;
};

TEST_F(Storage, FilesAreWrittenWholeOrNotAtAll) {
    EXPECT_TRUE(Files::write(folder / "a/b/c.txt", "old"));
    EXPECT_TRUE(Files::write(folder / "a/b/c.txt", "new"));
    EXPECT_EQ(Files::read(folder / "a/b/c.txt"), "new");
    EXPECT_EQ(Files::list(folder), std::vector<Files::Path>{"a/b/c.txt"});  // and no side file

    // A folder in the place of the file, or a file in the place of a folder, makes the write fail
    // with false, and the listing below shows that nothing was changed or left over.
    EXPECT_FALSE(Files::write(folder / "a/b", "a folder stands there"));
    EXPECT_FALSE(Files::write(folder / "a/b/c.txt/d", "a file stands there"));
    EXPECT_FALSE(Files::read(folder / "missing"));
    EXPECT_FALSE(Files::read(folder / "a"));
    EXPECT_EQ(Files::list(folder), std::vector<Files::Path>{"a/b/c.txt"});
}

TEST_F(Storage, CopiesFoldersOverWhatIsThere) {
    Files::write(folder / "from/x/1", "one");
    Files::write(folder / "to/x/1", "old");
    Files::write(folder / "to/2", "two");
    // Files of the same name are replaced and others stay: "x/1" turns from "old" to "one", while
    // "2" is kept.
    EXPECT_TRUE(Files::copyFolder(folder / "from", folder / "to"));
    EXPECT_EQ(Files::read(folder / "to/x/1"), "one");
    EXPECT_EQ(Files::list(folder / "to"), (std::vector<Files::Path>{"2", "x/1"}));
}

TEST(Digest, IsLowerCaseHexadecimal) {
    EXPECT_EQ(Files::md5("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(Files::sha256(""), "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855");
}

TEST_F(Storage, SettingsAreKeptAtTheEndOfTheFrame) {
    Files::Path file = folder / "store.json";
    SettingsStore store(file);
    store.set("int", 7);
    store.set("float", 1.5f);
    store.set("text", "é\xff");  // not UTF-8
    // Setting a value changes only memory; the file comes with a later frame.
    EXPECT_FALSE(Files::exists(file));
    // The file may need more than one frame to appear, hence the loop.
    App::step(0);
    while (!Files::exists(file)) App::step(0);
    SettingsStore again(file);
    EXPECT_EQ(again.getInt("int"), 7);
    EXPECT_EQ(again.getFloat("float"), 1.5f);
    // The byte that is no UTF-8 comes back as the replacement character, and the valid letter
    // before it is unharmed.
    EXPECT_EQ(again.getString("text"), "é\uFFFD");
    // A value of another type counts as missing, so the fallback is returned.
    EXPECT_EQ(again.getInt("text", 3), 3);
    EXPECT_FALSE(again.has("other"));
    auto rights = std::filesystem::status(file).permissions();
    EXPECT_EQ(rights, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
}

TEST_F(Storage, SettingsThatCannotBeWrittenAreTriedAgain) {
    // A plain file holds the name that the store needs for its folder. The failed save must keep
    // the value pending, or the second save would have nothing to write.
    Files::write(folder / "in the way", "");
    SettingsStore store(folder / "in the way/store.json");
    store.set("a", 1);
    EXPECT_FALSE(store.save());
    Files::remove(folder / "in the way");
    EXPECT_TRUE(store.save());
    EXPECT_EQ(SettingsStore(folder / "in the way/store.json").getInt("a"), 1);
}

TEST_F(Storage, ABrokenSettingsFileCountsAsEmptyAndIsPutAside) {
    Files::write(folder / "store.json", "{\"a\": 1");
    std::string log;
    auto before = captureLog([&](LogLevel, std::string_view line) { log += line; });
    SettingsStore store(folder / "store.json");
    // The listener writes to a local string, so the former one goes back as soon as the store has
    // read its file.
    captureLog(before);
    EXPECT_FALSE(store.has("a"));
    EXPECT_NE(log.find("store.json"), log.npos);
    store.set("b", 2);
    EXPECT_TRUE(store.save());
    const auto files = Files::list(folder);
    ASSERT_EQ(files.size(), 2u);
    // The new store.json comes first in the list, and the broken text survives unchanged in the
    // second file.
    EXPECT_EQ(Files::read(folder / files[1]), "{\"a\": 1");
}

TEST_F(Storage, OptionsComeFromDefaultsThenTheDataFolderThenFlags) {
    Files::write(folder / "settings.json", R"({"server": {"host": "stored"}, "ads": {"id": "stored"}})");
    std::string data = folder.string();
    // The address is split at its last colon, so "::1:99" gives host "::1" and port 99. "-2" is
    // taken as the value of the flag before it, though it starts with a dash.
    const char* flags[] = {"game",     "--headless", "--data",  data.c_str(),
                           "--server", "::1:99",     "--speed", "-2"};
    Options::load(std::size(flags), flags);
    EXPECT_EQ(Options::text("server.host"), "::1");
    EXPECT_EQ(Options::number("server.port"), 99);
    EXPECT_EQ(Options::text("ads.id"), "stored");
    EXPECT_TRUE(Options::flag("headless"));
    EXPECT_EQ(Options::number("speed"), -2);
    // Neither the file nor the flags set this one, so it comes from the defaults.
    EXPECT_NE(Options::text("server.clientType"), "");
    // Going below a text yields null instead of failing.
    EXPECT_TRUE(Options::get("server.host.deeper").is_null());
}

}  // namespace
