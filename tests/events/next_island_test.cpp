/*
 * Plays one island's end through the real screens and checks which events and prizes follow. The
 * last build sets off a queue of popups, which the test works through in order, collecting the
 * rush's prize on the way. Then it compares the balances with the server's, and moves both clocks
 * to reach an event announced for later.
 */
#include "game/activities/activity_manager.h"
#include "game/core/server_clock.h"
#include "game/data/records/activity_type.h"
#include "game/ui/ui_popup_base.h"
#include "tests/island/island_test.h"

using EventsOnTheWay = IslandTest;

TEST_F(EventsOnTheWay, AnIslandFinishedInAManiaBringsThePrizesOfMasterAndRushAndNewEvents) {
    server.with([](Realm& realm) {
        realm.settings["events"] = "island_mania,island_master,island_rush,bet_blast,boat_race:3600:7200";
    });
    // The first building is one step short, so a single build finishes the island.
    ASSERT_TRUE(arrivesWith({4, 5, 5, 5, 5}));
    const auto isOpen = [](int type) {
        return ActivityManager::Instance().getActivityByType(type) != nullptr;
    };
    ASSERT_TRUE(soon([&] { return isOpen(ActivityType::ISLAND_MANIA); }));
    EXPECT_FALSE(isOpen(ActivityType::BET_BLAST));  // it begins on the third
    ASSERT_TRUE(taps("house/quickBuildButton") && taps("btnNext"));

    // Other features have their popups in the same queue.
    const auto comesTo = [](std::string_view popupClass) {
        // The condition also acts: on the slot screen it closes a popup on top whose name does not
        // begin with "Island", then looks again. The name is copied first, so the popup is not
        // touched after Close.
        return soon([&] {
            const auto popups = UIManager::Instance().object().allInChildren<UIPopupBase>(false);
            const std::string top = popups.empty() ? "" : popups.back()->object().name();
            if (state()["showing"] == "slot" && !top.empty() && !top.starts_with("Island"))
                popups.back()->Close();
            return top.starts_with(popupClass);
        });
    };
    ASSERT_TRUE(comesTo("IslandMasterComplete") && taps("btnGo") && comesTo("IslandRushIntroduce"));
    play(3);
    screenshot("rush_climbed");
    ASSERT_TRUE(soon([] { return shows("btnCollect"); }));
    play(1);
    // coin_boom is not in the setting; it is expected to open after the rush's prize is collected.
    ASSERT_TRUE(taps("btnCollect") && soon([&] { return isOpen(ActivityType::COIN_BOOM); }));

    EXPECT_TRUE(isOpen(ActivityType::BET_BLAST));
    onServer([](Player& player) {
        EXPECT_EQ(player.coins, profile().coins);
        EXPECT_EQ(player.spins, profile().spins);
    });

    // In milliseconds; it equals the 3600 seconds after which boat_race begins.
    constexpr std::int64_t hour = 3'600'000;
    server.with([](Realm& realm) { realm.skip(hour); });
    // The game's clock moves along with the server's. No login comes between, so the game must
    // already know of the race to open it.
    ServerClock::set(ServerClock::now() + hour);
    EXPECT_TRUE(soon([&] { return isOpen(ActivityType::BOAT_RACE); })) << "the island told of it in advance";
}
