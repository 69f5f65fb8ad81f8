#include "game/activities/questslot/quest_activity.h"
#include "game/activities/questslot/quest_scene_controller.h"
#include "game/activities/questslot/quest_spin_layer.h"
#include "game/net/net_error_code.h"
#include "game/slot/reels/spinning_reels.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/wheel/wheel_motion.h"
#include "server/routes/events/event.h"
#include "tests/events/event_test.h"
#include "tests/watching_test.h"

namespace {

class QuestTest : public EventTest {
protected:
    static ZezizoQuestActivity& quest() { return *ActivityManager::getAll<ZezizoQuestActivity>().at(0); }
    static ZezizoSpinLayer& layer() { return *Object::findFirst<ZezizoSpinLayer>(); }
    static bool isReady() { return layer().getSlotState() == KSlotState::ready; }
    static bool taps(const std::string& name) {
        return sees(name.substr(name.rfind('/') + 1)) && (pass(1), tap(name));
    }
    static bool opens(std::string_view popup) {
        return until([=] { return shows(popup); });
    }

    // Past the tutorial, with the free coins.
    [[nodiscard]] bool entersQuest(const std::string& events = "skerrin_quest") {
        if (!startsWith(events)) return false;
        for (GuideStep step : {GuideStep::ZezizoMission, GuideStep::ZezizoReward})
            GuideUtil::SetGuideFinished(step);
        game().SwitchToZezizo();
        return taps("collectButton") && until([] { return ui().PopupCount() == 0; });
    }
    void onQuest(const std::function<void(ServerEvent&)>& change) {
        onServer([&](Player& player, Realm& realm) { change(*openEvents(player, realm).at(0)); });
    }
    void nextIs(const char* outcome) {
        onQuest([=](ServerEvent& event) { event.state()["next"] = outcome; });
    }
    static std::vector<int> line() {
        const auto symbols = layer().object().get<SlotReels>()->GetTargetSymbolIds();
        return {symbols.begin(), symbols.end()};
    }
};

TEST_F(QuestTest, AFirstVisitLeadsThroughTheTutorialToTheFreeCoins) {
    ASSERT_TRUE(startsWith("skerrin_quest"));
    const int64_t coins = profile().coins;
    ASSERT_TRUE(tap("ActivityEntranceController") && opens("ZezizoIntroduceController"));
    pass(1), WatchingTest::picture("quest_poster");
    ASSERT_TRUE(tap("btnGo") && sees("missionNode"));
    pass(3), WatchingTest::picture("quest_guide");
    for (int step = 0; step < 3; ++step) tap("320 890"), pass(1);
    ASSERT_TRUE(opens("ZezizoRewardListController"));
    pass(1);
    const Object& prizes = *Object::findShown("rewardNode");
    const Vec2 card = Canvas::worldToScreen(prizes.allInChildren<Button>().back()->object().worldPosition());
    ASSERT_TRUE(tap(fmt::format("{:.0f} {:.0f}", card.x, Screen::size().y - card.y)) &&
                opens("DynamicCardShowController"));
    pass(3), command("key back"), pass(1);
    ASSERT_TRUE(tap("130 856") && sees("arrow"));
    pass(1), WatchingTest::picture("quest_map");
    pass(3), command("key back");
    pass(2), tap("514 46");
    ASSERT_TRUE(opens("ZezizoQuestPayTableController"));
    pass(1), WatchingTest::picture("quest_pay");
    ASSERT_TRUE(taps("leftBtn"));
    WatchingTest::picture("quest_help");
    EXPECT_FALSE(Object::findShown("leftBtn"));
    ASSERT_TRUE(taps("rightBtn") && taps("rightBtn"));
    WatchingTest::picture("quest_help_wheel");
    command("key back");
    ASSERT_TRUE(opens("ZezizoStartUpController"));
    pass(1), WatchingTest::picture("quest_free");
    ASSERT_TRUE(tap("collectButton") && until([] { return ui().PopupCount() == 0; }));
    EXPECT_GT(profile().coins, coins);
    EXPECT_TRUE(GuideUtil::IsGuideFinished(GuideStep::ZezizoReward));
    expectTotalsOfServer();

    command("key back");
    EXPECT_TRUE(until([] { return state()["mode"] == "Player"; }));
}

TEST_F(QuestTest, EachOutcomePaysWhatItsLineShows) {
    ASSERT_TRUE(entersQuest());
    EXPECT_FALSE(Object::findShown("raidProtectNode"));
    const int64_t bet = quest().getCurrentBet();
    for (const auto& [outcome, symbol, count, winRate] :
         {std::tuple{"skerrin1", 2101, 1, 50}, {"skerrin2", 2101, 2, 400}, {"bigwin", 2102, 3, 2000}}) {
        const int64_t before = profile().coins;
        nextIs(outcome);
        ASSERT_TRUE(tap("SpinBtn"));
        EXPECT_EQ(profile().coins, before - bet);
        ASSERT_TRUE(until([] { return layer().getSlotState() == KSlotState::settle; }));
        pass(winRate > 999 ? 2.6 : 0.4), WatchingTest::picture(std::string("quest_") + outcome);
        EXPECT_EQ(Object::findShown("bigWinImage") != nullptr,
                  winRate > 999);
        ASSERT_TRUE(until(isReady));
        EXPECT_EQ(std::ranges::count(line(), symbol), count);
        EXPECT_EQ(profile().coins, before - bet + bet * winRate / 100);
    }
    EXPECT_TRUE(Object::findShown("raidProtectNode"));
    EXPECT_EQ(textOf("progress"), "20%");
    expectTotalsOfServer();
}

TEST_F(QuestTest, TheWheelStopsOnWhatItPays) {
    ASSERT_TRUE(entersQuest());
    for (int turn = 0; turn < 3; ++turn) {
        const int64_t bet = quest().getCurrentBet(), before = profile().coins;
        nextIs("bonus");
        ASSERT_TRUE(tap("SpinBtn") && until(isReady));
        const auto labels = Object::findFirst<WheelMotion>()->object().allInChildren<Text>();
        const Text* top = *std::ranges::max_element(
            labels, {}, [](Text* label) { return label->object().worldPosition().y; });
        EXPECT_EQ(top->text.get(), fmt::format("x{}", (profile().coins - before + bet) / bet));
    }
    WatchingTest::picture("quest_wheel");
    expectTotalsOfServer();
}

TEST_F(QuestTest, AFailedSpinGivesTheBetBackAndTheNextOneWorks) {
    ASSERT_TRUE(entersQuest());
    const std::function<void(Json&)> breaks[] = {
        [](Json& reply) { reply["spinResult"]["item"]["itemType"] = 2; },
        [](Json& reply) {
            reply["spinResult"]["targetIndices"] = {0, 99, 0};
        },
        [](Json& reply) { reply.erase("spinResult"); },
    };
    for (const auto& spoil : breaks) {
        server.alter(spoil, "questSpin");
        ASSERT_TRUE(tap("SpinBtn") && confirmsNotice() && until(isReady));
        EXPECT_THAT(line(), ElementsAre(2100, 2102, 2103));
        ASSERT_TRUE(taps("SpinBtn") && until(isReady));
        expectTotalsOfServer();
    }

    onServer([](Player& player, Realm&) { player.coins = 400; });
    ASSERT_TRUE(taps("SpinBtn") && opens("StoreZezizoController"));
    EXPECT_EQ(profile().coins, 400);
    pass(1), WatchingTest::picture("quest_store");
}

TEST_F(QuestTest, AllTenGiftBoxesPayOnceAndTheSlotPlaysOn) {
    ASSERT_TRUE(entersQuest());
    onServer([](Player& player, Realm&) { player.coins = 1'000'000'000; });
    KProfileManager::Instance().SetCoins(1'000'000'000);
    server.misbehave({GameServer::Fault::Drop}, "claimQuestReward");
    for (int stage = 0; stage < 10; ++stage) {
        onQuest([](ServerEvent& event) { event.record().questParam = 1'000'000'000; });
        ASSERT_TRUE(taps("SpinBtn") && opens("ZezizoSectionRewardController")) << stage;
        // Boxes and chests want taps of their own.
        for (int tries = 0; tries < 120 && !isReady(); ++tries) {
            if (!notice().empty()) tap("btnYes");
            else if (!tap("collectButton") && !tap("btnCollect")) tap("320 900");
            pass(0.7);
            if (stage == 9 && tries == 4) WatchingTest::picture("quest_gift");
        }
        ASSERT_TRUE(isReady()) << stage << state();
        EXPECT_EQ(quest().getQuestIndex(), stage + 1);
        expectTotalsOfServer();
        pass(2);
    }
    onServer([](Player& player, Realm&) { EXPECT_EQ(profile().stars, player.stars); });
    EXPECT_FALSE(Object::findShown("missionNode"));
    ASSERT_TRUE(taps("SpinBtn") && until(isReady));
    EXPECT_EQ(ui().PopupCount(), 0);
    expectTotalsOfServer();
}

TEST_F(QuestTest, AtItsEndTheSpinSettlesBeforeTheSceneIsLeft) {
    ASSERT_TRUE(entersQuest("skerrin_quest:0:90"));
    pass(static_cast<double>(quest().getLeftTime()) / 1000 - 1);
    nextIs("bonus");
    ASSERT_TRUE(tap("SpinBtn"));
    pass(4);
    EXPECT_EQ(state()["mode"], "Zezizo");
    ASSERT_TRUE(until([] { return state()["mode"] == "Player"; }));
    expectTotalsOfServer();
}

}  // namespace
