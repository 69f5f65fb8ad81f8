/*
 * Checks the rules around the events rather than their names: when they wait, when they are
 * dropped, what is stamped on them, and how errors and running activities are told. The tests
 * drive the LogManager and then read the sink, mostly through events(); the first one reads the
 * raw calls because it needs the stamp that events() leaves out.
 */
#include "game/activities/activity_manager.h"
#include "game/data/config_manager.h"
#include "game/data/records/activity_data.h"
#include "tests/analytics/analytics_test.h"

namespace {

using EventLog = AnalyticsTest;

TEST_F(EventLog, EarlyEventsWaitWithTheStampOfTheirMomentAndEarlyErrorsAreLost) {
    bridge().Init();
    log().logMapShow("menu");
    login(R"({"_id": "abc", "coins": 5000000000, "spins": 7, "gems": 2, "island": {"id": 4}})");
    log().logGiftsShow("menu");
    log().logError("Early", "lost");
    // Changes the coins after the events were logged. The waiting ones must keep 0 and 5000000000,
    // while firebase_init, stamped only at the start, shows 1.
    KProfileManager::Instance().SetCoins(1);
    EXPECT_THAT(calls("analytics"), IsEmpty());

    play(0.1);
    Texts sent;
    for (const Json& call : calls("analytics"))
        if (call["call"] == "logEvent")
            sent.push_back(call["name"].get<std::string>() + writeJson(call["parameters"]));
    // firebase_init comes first although it is made last; the waiting events follow in the order
    // in which they were logged.
    EXPECT_THAT(
        sent,
        ElementsAre(R"(firebase_init{"islandId":4,"coins":1,"spins":7,"gems":2})",
                    R"(map_show{"show_from":"menu","islandId":0,"coins":0,"spins":0,"gems":0})",
                    R"(gifts_show{"show_from":"menu","islandId":4,"coins":5000000000,"spins":7,"gems":2})"));
    EXPECT_THAT(told("crash_reports"), Not(Contains(HasSubstr("Early"))));
}

TEST_F(EventLog, NothingIsKeptForServicesThatAreNotAvailable) {
    Options::set("services.available", false);
    log().logMapShow("before");
    startServices();
    log().logMapShow("after");
    EXPECT_THAT(calls("analytics"), IsEmpty());

    Options::set("services.available", true);
    // Had either map_show been kept, this start would send it after firebase_init.
    startServices();  // only to see what was queued
    EXPECT_THAT(events(), ElementsAre("firebase_init"));
}

TEST_F(EventLog, AnErrorReachesBothServices) {
    Options::set("content.url", "https://example.org");
    startServices();
    // Both files are emptied, so that the lists below hold nothing from the start.
    events(), told("crash_reports");
    // The error's key holds just Box/box_7.ab: the content address, the folders and the version
    // are cut off. A plain name such as a.ab stays whole.
    log().logDownloadError("gone", "https://example.org/mor_wick_res/android/v77/Box/box_7.ab");
    log().logDownloadError("short", "a.ab");
    log().logPropGet(ItemType::Spins, 5000, "daily");
    // One above the limit: 5000 spins give only their prop_get, 5001 also a warning to both
    // services.
    log().logPropGet(ItemType::Spins, 5001, "daily");
    EXPECT_THAT(events(), ElementsAre("DownLoadError", "DownLoadError", HasSubstr("=5000"),
                                      HasSubstr("=5001"), "ItemGetWarning"));
    EXPECT_THAT(told("crash_reports"),
                ElementsAre("log DownLoadError:gone", "setCustomKey DownLoadError Box/box_7.ab",
                            "recordException DownLoadError", "log DownLoadError:short",
                            "setCustomKey DownLoadError a.ab", "recordException DownLoadError",
                            "log ItemGetWarning:item_type:Spins,count:5001,get_scene:daily",
                            "recordException ItemGetWarning"));
}

TEST_F(EventLog, WhatIsNoStepOfTheTutorialIsNotLogged) {
    login(R"({"_id": "abc", "island": {"id": 2}})");
    startServices();
    events();
    // The neighbours of real steps: the catalogue has events for 18, 21 and 53.
    for (int spin : {-1, 0, 19, 20, 54}) log().LogNewbieSpin(spin);
    log().LogNewbie("dig4");
    log().LogBeginner("slot", "enter");
    EXPECT_THAT(events(), IsEmpty());
}

TEST_F(EventLog, ASwitchThatIsMissingMayComeLater) {
    // The missing switch reads as false, but this answer must not be remembered, or the reload
    // below would change nothing. Only the value 1 turns a switch on; 2 does not.
    EXPECT_FALSE(log().getLogSwitch("logCoin"));
    Files::write(App::options().data + "/contentcache/Config/game_config.json",
                 R"({"generalConfig": {"log": {"logCoin": 1, "logBuild": 2}}})");
    ConfigManager::Instance().reloadGameConfig();
    EXPECT_TRUE(log().getLogSwitch("logCoin"));
    EXPECT_FALSE(log().getLogSwitch("logBuild"));
}

TEST_F(EventLog, PurchasesAndAnEmptySlotTellHowFarTheEventsAre) {
    // Gives the fields different distances from the id, so a mixed-up field shows: activity 20 has
    // index 21, count 22, maximum 23, reward index 24 and rank 25.
    auto add = [](int id, int type, bool open, std::int64_t start) {
        auto data = std::make_shared<ActivityData>();
        data->isOpen = open, data->collectRewardIndex = id + 1, data->collectCount = id + 2;
        data->collectMax = id + 3, data->rewardListIndex = id + 4, data->activityRank = id + 5;
        auto& activity = ActivityManager::Instance().getActivityMap()[id];
        activity = std::make_shared<ActivityBase>();
        activity->onInit({{"activityId", id}, {"activityType", type}, {"startTime", start}, {"endTime", -1}});
        activity->setActivityData(data);
    };
    // Of the open 10 and 20, the one that started earlier is told, 20 with its start at 100. 30
    // began at 50 but is closed. 40, of type 3, fills the tournament's fields.
    add(10, 1, true, 200), add(20, 2, true, 100), add(30, 1, false, 50), add(40, 3, true, 0);
    startServices();
    events();
    log().logOutOfSpin();
    log().logOrderPay("success", "", "", 1, "", 0, "spin", "", "");
    EXPECT_THAT(events(),
                ElementsAre("out_of_spin cId=20 cIndex=21 cCount=22 cMax=23 cRewardIndex=24 "
                            "tId=40 tIndex=41 tCount=42 tMax=43 tRewardIndex=44 tRank=45",
                            HasSubstr("collect_info='20_21_22_23_24' tournament_info='40_41_42_43_45_44'")));
}

}  // namespace
