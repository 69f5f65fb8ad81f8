/*
 * Checks which files a download at login asks for, given the player's island, the open events and
 * the rewards. A test puts files on the site and sets up the player and the events, then atLogin
 * publishes the site, downloads and returns the paths requested. Files that are cached and
 * unchanged are not requested again, so a second call within a test shows only what has become
 * needed since. The later tests check which files may fail without holding up the game, and that
 * prizes missing during play are fetched.
 */
#include "game/activities/activity_manager.h"
#include "game/data/records/reward.h"
#include "tests/content/download_test.h"

namespace {

using testing::UnorderedElementsAre;

// Brings the same two files whatever the event is called, so they can be told from the bundle
// named after the event, such as Activity/summer.ab.
struct EventWithPrizes : ActivityBase {
    List<Str> getBoxItemPaths() const override { return {"Box/box_7.ab"}; }
    List<Str> getItemToActivityPaths() const override { return {"Extra/race_item.ab"}; }
};

// Which files the player's progress needs
class NeededFiles : public DownloadTest {
protected:
    NeededFiles() {
        // Gives item 5 the bundle Extra/hunt_item.ab, with the name in lower case. Other ids have
        // no entry.
        ActivityManager::Instance().itemToActivityAllCfg = parseJson(R"({"5": {"bannerName": "Hunt"}})");
    }

    // The condition is pasted into a JSON list, so an empty one gives an event without conditions.
    // The doubled braces are how fmt writes a single one. A second event with the same id destroys
    // the first, and with it the reference returned here.
    ActivityBase& addEvent(int id, std::string_view name, std::string_view condition = "") {
        auto& event = ActivityManager::Instance().getActivityMap()[id] = std::make_unique<EventWithPrizes>();
        event->onInit(parseJson(fmt::format(
            R"({{"activityName": "{}", "openCondition": {{"conditions": [{}]}}}})", name, condition)));
        return *event;
    }
    // An empty folder keeps all paths, since each string starts with the empty one. The catalogue
    // is already left out by askedFor.
    Texts atLogin(std::string_view folder) {
        publish();
        Download all;
        all.await(downloads().downloadAll({}, true));
        Texts paths = askedFor(all);
        std::erase_if(paths, [&](const std::string& path) { return !path.starts_with(folder); });
        return paths;
    }
};

TEST_F(NeededFiles, CardsComeWithTheIslandThatUnlocksThem) {
    // The numbers lie on both sides of two bounds: 69 is expected and 70 is not, 4401 is expected
    // and 4400 is not.
    for (auto pack : {"3", "69", "70", "4400", "4401", "x"})
        site.put(fmt::format("Card/card_pack_{}.png", pack), pack);
    // The suffix names the island that brings the card: "_11" comes at island 11, "_12" at 12. A
    // bundle without a suffix, or with one that is no number, is not expected at either.
    site.put("Card/card_pack_1.ab", "1", "_11"), site.put("Card/card_pack_2.ab", "2", "_12");
    site.put("Card/card_pack_3.ab", "3"), site.put("Card/card_pack_4.ab", "4", "_soon"),
        site.put("Card/notes.txt", "", "_1");
    login(11, "egypt");
    EXPECT_THAT(atLogin("Card/"), UnorderedElementsAre("Card/card_pack_3.png", "Card/card_pack_69.png",
                                                       "Card/card_pack_4401.png", "Card/card_pack_1.ab"));
    // All that came at island 11 is cached by now, so only the newly unlocked card is asked for.
    login(12, "egypt");
    EXPECT_THAT(atLogin("Card/"), ElementsAre("Card/card_pack_2.ab"));
}

TEST_F(NeededFiles, EventsComeWithTheirPrizesOnceThePlayerCanHaveThem) {
    for (auto path : {"Activity/summer.ab", "Activity/later.ab", "Activity/newer.ab", "Box/box_7.ab",
                      "Box/box_8.ab", "Extra/race_item.ab", "Extra/hunt_item.ab"})
        site.put(path, path);
    login(2, "egypt");
    // Island 2 lies below a range that starts at 3. As neither event is open, their prizes are not
    // asked for either.
    addEvent(1, "later", R"({"conditionType": "islandRange", "conditionParam": [3, -1]})");
    addEvent(2, "newer", R"({"conditionType": "appVersion", "conditionParam": 78})");
    EXPECT_THAT(atLogin(""), IsEmpty());

    addEvent(3, "Summer");
    auto reward = std::make_shared<Reward>();
    // The null entry and the coin need no file, and item 6 has no entry in the configuration, so
    // only box 8 and the hunt item add to the list.
    reward->items = {nullptr, std::make_shared<Item>(ItemType::Box, 1, 8), std::make_shared<Item>(ItemType::Coin, 1),
                     std::make_shared<Item>(ItemType::ItemToActivity, 1, 5),
                     std::make_shared<Item>(ItemType::ItemToActivity, 1, 6)};
    ActivityManager::Instance().setLevelUpDownloadReward(reward);
    // The order counts too: the event's bundle, then its own prizes, then those of the level-up
    // reward.
    EXPECT_THAT(atLogin(""), ElementsAre("Island/egypt/egypt.version", "Activity/summer.ab", "Box/box_7.ab",
                                         "Extra/race_item.ab", "Box/box_8.ab", "Extra/hunt_item.ab"));
}

TEST_F(NeededFiles, TheGameGoesOnWithoutWhatCanComeLater) {
    login(12, "egypt");
    addEvent(1, "summer");
    for (auto path : {"Activity/summer.ab", "Box/box_7.ab", "Extra/race_item.ab", "Config/game_config.json"})
        site.put(path, path);
    site.put("Island/egypt/egypt_island.ab", "egypt"), site.put("Card/card_pack_1.ab", "1", "_11");
    // Tells whether the download as a whole fails when this one file cannot be had. The restart
    // makes the login and the event necessary again, and without the local record the files count
    // as not fetched. The catalogue is brought in by fetched({}) before the fault is set, so that
    // only the download under test meets it.
    const auto refuses = [&](const char* path) {
        restart();
        login(12, "egypt");
        addEvent(1, "summer");
        Files::remove(ResUtil::CacheFile("Version/local.version"));
        Files::remove(ResUtil::CacheFile(path));
        publish(), fetched({});
        server->misbehave(Fault::NotFound, path, 2);
        Download all;
        all.await(downloads().downloadAll({}, false));
        return !succeeds(all);
    };
    for (auto later : {"Box/box_7.ab", "Extra/race_item.ab", "Card/card_pack_1.ab"}) {
        EXPECT_FALSE(refuses(later));
        EXPECT_EQ(cached(later), "(missing)");
        // No further call is made here: the file must come by itself once the two refusals are
        // used up.
        EXPECT_TRUE(until([&] { return cached(later) != "(missing)"; })) << later;
    }
    EXPECT_FALSE(refuses("Activity/summer.ab"));
    EXPECT_TRUE(refuses("Config/game_config.json"));
    EXPECT_TRUE(refuses("Island/egypt/egypt.version"));
}

TEST_F(NeededFiles, ABundleThatDoesNotOpenIsFetchedByTheNextCheck) {
    site.put("Activity/summer.ab", "no bundle"), publish();
    fetched({"Activity/summer.ab"});
    // The md5 matches the catalogue, so the check alone cannot see that the file is no bundle.
    // Only the failed load makes the next check ask for it again, though the server still has the
    // same bytes.
    EXPECT_THAT(fetched({"Activity/summer.ab"}), IsEmpty());
    EXPECT_FALSE(res().LoadActivityPrefab("summer", "EntranceIcon"));
    EXPECT_THAT(fetched({"Activity/summer.ab"}), ElementsAre("Activity/summer.ab"));
}

TEST_F(NeededFiles, TheLastIslandIsFollowedByThePlaceholder) {
    site.put("Island/coming_soon/coming_soon_island.ab", "soon");
    login(10, "venice");
    EXPECT_THAT(atLogin("Island/coming_soon"), IsEmpty());
    KProfileManager::Instance().SetReachedMaxIsland(1);
    EXPECT_THAT(atLogin("Island/coming_soon"), ElementsAre("Island/coming_soon/coming_soon.version",
                                                           "Island/coming_soon/coming_soon_island.ab"));
}

TEST_F(NeededFiles, AnEventTellsWhenItsMissingPrizesHaveCome) {
    struct Ear : Entity {
        int heard = 0;
        void onOver() { ++heard; }
    } ear;
    EventManager::Instance().AddListener(EventManager::Keys::InActivityDownloadOver, {&ear, &Ear::onOver});
    // Extra/race_item.ab is not on the site, so the listener must be told although one of the two
    // prizes cannot come.
    site.put("Activity/summer.ab", "summer"), site.put("Box/box_7.ab", "box"), publish();
    login(2, "egypt");
    const ActivityBase& event = addEvent(1, "summer");
    downloads().checkActivitySubResExist(event);
    ASSERT_TRUE(until([&] { return ear.heard > 0; }));
    EXPECT_EQ(cached("Box/box_7.ab"), "box");
    downloads().checkActivitySubResExist(event);
    // Gives a second, unwanted event the time to arrive, without which the count of 1 would prove
    // little.
    play(0.2);
    EXPECT_EQ(ear.heard, 1);
}

TEST_F(NeededFiles, ARewardItemBringsItsBundle) {
    site.put("Box/box_7.ab", "box"), site.put("Extra/hunt_item.ab", "hunt"), publish();
    int ready = 0;
    for (const Item& item :
         {Item(ItemType::Coin, 1), Item(ItemType::Box, 1, 7), Item(ItemType::ItemToActivity, 1, 5)})
        downloads().downloadItemResInGame(item, [&] { ++ready; });
    // Two answers are awaited for three items, as a coin has no bundle to fetch.
    ASSERT_TRUE(until([&] { return ready == 2; }));
    EXPECT_EQ(cached("Box/box_7.ab"), "box");
    EXPECT_EQ(cached("Extra/hunt_item.ab"), "hunt");
}

}  // namespace
