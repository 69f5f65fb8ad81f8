/*
 * Runs the game against its server across the end of events. Time passes both in the foreground
 * and while the app is minimised, and the tests look at icons, popups and requests afterwards. One
 * case repeats with different server answers, another holds back a reward while a store is open,
 * and the last restarts the app with a raised bet.
 */
#include "game/activities/collect/collect_activity.h"
#include "game/core/device_helper.h"
#include "game/store/shelves/small_stores.h"
#include "server/routes/events/event.h"
#include "tests/events/event_test.h"

namespace {

// One with an icon, one that owes a section, one that sells, one with an icon of its own, one without any.
constexpr auto five = "coin_boom:0:200,symbol_collection:0:200,treasure_hunt_pack:0:200,"
                      "treasure_hunt:0:200,season_voyage:0:200";

// One way for the server to answer at an event's end; change edits the reply before the game gets
// it.
struct Answer {
    const char* name;
    std::function<void(Json&)> change;
};
struct EventEnds : EventTest, testing::WithParamInterface<Answer> {};
INSTANTIATE_TEST_SUITE_P(
    AndTheServer, EventEnds,
    testing::Values(Answer{"TellsHow", [](Json&) {}}, Answer{"Refuses", [](Json& reply) { reply["errorCode"] = 401; }},
                    Answer{"CallsItOpen", [](Json& reply) { reply["activityInfo"]["activityStatus"] = 1; }}),
    [](const auto& answer) { return answer.param.name; });

TEST_P(EventEnds, ByTheClockAndAskItOnlyOnce) {
    ASSERT_TRUE(startsWith(five));
    // The 150 seconds here, the 5 after them and the 30 below stay short of the end at 200. The 40
    // that follow cross it in the foreground.
    ASSERT_TRUE(command("minimise 150"));
    pass(5);
    ASSERT_EQ(icons().size(), 4);
    server.alter(GetParam().change, "queryActivityInfo", 1000);
    ASSERT_TRUE(command("minimise 30"));
    server.forgetRequests();
    pass(40);
    // One request for each of the five events, even if the answer is a refusal or calls the event
    // open. By its own clock the game must close them all the same.
    EXPECT_EQ(server.requests("queryActivityInfo").size(), 5);
    EXPECT_EQ(icons().size(), 0);
    for (const auto& [id, event] : events().getActivityMap())
        EXPECT_FALSE(event->isOpen()) << event->getActivityName();
}

TEST_F(EventTest, AFullSectionIsOfferedAfterTheEndOnceThePlayerIsAtHome) {
    ASSERT_TRUE(startsWith("symbol_collection:0:100"));
    // Taken while the event is open and read again after its end.
    auto& collection = *ActivityManager::getAll<CollectActivity>().at(0);
    // Only the server's record is filled, so the game has to learn of the full section from an
    // answer.
    onServer([](Player& player, Realm& realm) {
        openEvents(player, realm)[0]->record().collectCount = 1'000;
    });
    // An open store means that the player is not at home, so the reward has to wait behind it.
    ASSERT_TRUE(ui().Open<StoreGemController>());
    ASSERT_TRUE(command("minimise 60"));
    pass(60);
    EXPECT_TRUE(collection.hasSectionReward());
    EXPECT_FALSE(shows("CollectActivityRewardController"));
    ui().CloseUI<StoreGemController>();
    pass(3);
    EXPECT_TRUE(shows("CollectActivityRewardController"));
}

TEST_F(EventTest, ABetOfABlastSurvivesARestart) {
    ASSERT_TRUE(startsWith("bet_blast"));
    KProfileManager& player = KProfileManager::Instance();
    ASSERT_LT(player.Spins(), 100);
    while (player.Bet() != 40) player.AddBet();
    DeviceHelper::Instance().RestartApplication();
    ASSERT_TRUE(tapsGuest() && reachesGame());
    // The instance is asked for again, not read through the reference from before the restart.
    EXPECT_EQ(KProfileManager::Instance().Bet(), 40);
}

}  // namespace
