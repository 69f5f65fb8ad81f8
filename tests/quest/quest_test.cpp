/*
 * Plays the quest slot as a player would, with taps, holds and the back key, against a test server
 * that can drop or alter its replies. entersQuest() starts the event, skips the tutorial and waits
 * until no popup is left; nextIs() then fixes the outcome on the server before the spin is tapped.
 * A spin takes the bet from the client's coins at once and pays before the layer is ready again,
 * so totals are compared after until(isReady). expectTotalsOfServer() holds the client's totals
 * against the server's, which shows a prize that was lost or paid twice.
 */
#include "engine/platform/input.h"
#include "game/activities/questslot/popups/quest_reward_list.h"
#include "game/activities/questslot/quest_activity.h"
#include "game/activities/questslot/quest_scene_controller.h"
#include "game/activities/questslot/quest_spin_layer.h"
#include "game/slot/reels/spinning_reels.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/wheel/wheel_motion.h"
#include "tests/journeys/journey_test.h"

namespace {

class QuestTest : public JourneyTest {
protected:
    // These accessors dereference what they find, so call them only after the event has begun and,
    // for the layer and the wheel, while the quest scene exists.
    static ZezizoQuestActivity& quest() { return *ActivityManager::getAll<ZezizoQuestActivity>().at(0); }
    static ZezizoSpinLayer& layer() { return *Object::findFirst<ZezizoSpinLayer>(); }
    static bool isReady() { return layer().getSlotState() == KSlotState::ready; }
    static WheelMotion& wheel() { return *Object::findFirst<WheelMotion>(); }
    static Object& shown(std::string_view name) { return *Object::findShown(name); }

    // Past the tutorial, with the free coins.
    [[nodiscard]] bool entersQuest(const std::string& events = "skerrin_quest") {
        // An empty string means that the test has called startsWith() itself, so that it could
        // prepare something before the scene opens.
        if (!events.empty() && !startsWith(events)) return false;
        // With both steps marked as finished, the guide does not get in the way of the taps that
        // follow.
        for (GuideStep step : {GuideStep::ZezizoMission, GuideStep::ZezizoReward})
            GuideUtil::SetGuideFinished(step);
        game().SwitchToZezizo();
        return taps("collectButton") && until([] { return ui().PopupCount() == 0; });
    }
    void nextIs(const char* outcome) {
        onServer([=](Player& player, Realm& realm) {
            openEvents(player, realm).at(0)->state()["next"] = outcome;
        });
    }
    void setCoins(int64_t coins) {
        // Both sides get the same sum; if only one were set, the next comparison of totals would
        // start from a difference.
        onServer([=](Player& player, Realm&) { player.coins = coins; });
        KProfileManager::Instance().SetCoins(coins);
    }
    static void holdButton(double seconds) {
        const Vec2 at = Canvas::worldToScreen(shown("SpinBtn").worldPosition());
        Input::injectPointer(at, true);
        pass(seconds);
        // The release goes to the place of the press, and the short pass afterwards gives the game
        // frames in which to handle it.
        Input::injectPointer(at, false);
        pass(0.1);
    }
    [[nodiscard]] bool fulfilsMission() {
        // The progress is raised on the record far beyond any goal, but it still takes a spin to
        // make the client see the mission as fulfilled and open the reward.
        onRecord([](ActivityData& quest) { quest.questParam = 1'000'000'000; });
        return taps("SpinBtn") && opens("ZezizoSectionRewardController");
    }
    // Boxes and chests want taps of their own.
    [[nodiscard]] static bool collectsGift() {
        // Gives up after 120 tries of 0.7 seconds, about 84 seconds of game time. Notices are
        // confirmed first, so a failed claim can be sent again instead of blocking the taps.
        for (int tries = 0; tries < 120 && !isReady(); ++tries) {
            if (!notice().empty()) tap("btnYes");
            else tapAnything();
            pass(0.7);
        }
        return isReady();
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
    for (int step = 0; step < 3; ++step) tapPlaceOf("missionNode"), pass(1);
    ASSERT_TRUE(opens("ZezizoRewardListController"));
    pass(1);
    ASSERT_TRUE(tapPlaceOf(shown("rewardNode").allInChildren<Button>().back()->object()) &&
                opens("DynamicCardShowController"));
    pass(3), command("key back"), pass(1);
    ASSERT_TRUE(tapPlaceOf(*Object::findFirst<ZezizoStageView>()->slot) && sees("arrow"));
    pass(1), WatchingTest::picture("quest_map");
    pass(3), command("key back");
    pass(2), WatchingTest::picture("quest_guide_info");
    tapPlaceOf("btnInfo");
    ASSERT_TRUE(opens("ZezizoQuestPayTableController"));
    pass(1), WatchingTest::picture("quest_pay");
    // One step to the left reaches the first page, where the left button disappears; two steps to
    // the right from there reach the third page, the one with the wheel.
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
    // winRate is in percent of the bet: 50 gives back half of it, 400 pays four times the bet and
    // 2000 twenty times, which is the one case here that shows the big win image.
    for (const auto& [outcome, symbol, count, winRate] :
         {std::tuple{"skerrin1", 2101, 1, 50}, {"skerrin2", 2101, 2, 400}, {"bigwin", 2102, 3, 2000}}) {
        const int64_t before = profile().coins;
        nextIs(outcome);
        ASSERT_TRUE(tap("SpinBtn"));
        EXPECT_EQ(profile().coins, before - bet);
        ASSERT_TRUE(until([] { return layer().getSlotState() == KSlotState::settle; }));
        pass(winRate > 999 ? 2.6 : 0.4), WatchingTest::picture(std::string("quest_") + outcome);
        EXPECT_EQ(Object::findShown("bigWinImage") != nullptr, winRate > 999);
        ASSERT_TRUE(until(isReady));
        EXPECT_EQ(std::ranges::count(line(), symbol), count);
        EXPECT_EQ(profile().coins, before - bet + bet * winRate / 100);
    }
    EXPECT_TRUE(Object::findShown("raidProtectNode"));
    EXPECT_EQ(textOf("progress"), "20%");
    expectTotalsOfServer();
}

TEST_F(QuestTest, CoinsThatComeWhileTheReelsRunAreKept) {
    ASSERT_TRUE(entersQuest());
    nextIs("skerrin2");
    ASSERT_TRUE(tap("SpinBtn") && until([] { return Object::findShown("raidProtectNode"); }));
    // The 777 coins arrive on both sides after the spin has been booked. If the client then set
    // its coins to the total as of the spin, they would be lost and the comparison below would
    // fail.
    onServer([](Player& player, Realm&) { player.coins += 777; });
    KProfileManager::Instance().AddCoins(777, "test");
    ASSERT_TRUE(until(isReady));
    expectTotalsOfServer();
}

TEST_F(QuestTest, AReconnectUnderTheWheelOrAnOpenGiftBoxPaysNothingTwice) {
    ASSERT_TRUE(entersQuest());
    nextIs("bonus");
    ASSERT_TRUE(tap("SpinBtn") && until([] { return layer().getSlotState() == KSlotState::settle; }));
    // The prize is already booked on the server while the client is still showing it, so the login
    // brings a total that includes it. Paying again when the wheel ends would put the client
    // ahead.
    relogin();
    ASSERT_TRUE(until(isReady));
    expectTotalsOfServer();

    ASSERT_TRUE(fulfilsMission() && taps("tapLabel") && sees("closeLabel"));
    relogin();
    ASSERT_TRUE(collectsGift());
    expectTotalsOfServer();
}

TEST_F(QuestTest, TheWheelStopsOnWhatItPays) {
    ASSERT_TRUE(entersQuest());
    for (int turn = 0; turn < 3; ++turn) {
        const int64_t bet = quest().getCurrentBet(), before = profile().coins;
        nextIs("bonus");
        ASSERT_TRUE(tap("SpinBtn") && until(isReady));
        const auto labels = wheel().object().allInChildren<Text>();
        // The label highest on the screen is the one the wheel has stopped at. Its factor follows
        // from the coins: with a bet of 100, going from 1000 to 1400 means a prize of 500, so the
        // label must read x5.
        const Text* top = *std::ranges::max_element(
            labels, {}, [](Text* label) { return label->object().worldPosition().y; });
        EXPECT_EQ(top->text.get(), fmt::format("x{}", (profile().coins - before + bet) / bet));
    }
    WatchingTest::picture("quest_wheel");
    // Whole turns are taken off, as the wheel at rest is expected at a plain angle. 22.5 degrees
    // is half a slot, so a slot spans 45 degrees and the wheel has eight.
    const float onPrize = std::fmod(wheel().Angle(), 360.0f);
    nextIs("skerrin1");
    ASSERT_TRUE(tap("SpinBtn") && until(isReady));
    EXPECT_NEAR(wheel().Angle(), onPrize + 22.5f, 0.01f) << "at rest, between two slots";
    expectTotalsOfServer();
}

TEST_F(QuestTest, APrizeIsPaidWhenTheWheelOrTheBigWinCanNotShowIt) {
    Json entry;
    // This must be set before entersQuest(), which triggers the login; entry keeps a copy of the
    // event's configuration for the second half of the test.
    server.alter([&](Json& reply) { entry = reply["activityConfig"].begin().value(); }, "login");
    ASSERT_TRUE(entersQuest());
    nextIs("bonus");
    // With eight slots the valid indices are 0 to 7, so 8 names no slot: the wheel stays at its
    // resting angle and the prize is paid all the same.
    server.alter([](Json& reply) { reply["spinResult"]["bonus"]["gridIndex"] = 8; }, "questSpin");
    ASSERT_TRUE(tap("SpinBtn") && until(isReady));
    EXPECT_EQ(wheel().Angle(), -22.5f);
    expectTotalsOfServer();

    // Under a bundle name that does not exist, the big win has nothing to show. The spin must
    // still end and pay, and the count of two requests proves that neither spin was repeated.
    entry["activityName"] = "no_such_bundle";
    quest().onInit(entry);
    nextIs("bigwin");
    ASSERT_TRUE(taps("SpinBtn") && until(isReady));
    EXPECT_EQ(server.requests("questSpin").size(), 2u);
    expectTotalsOfServer();
}

TEST_F(QuestTest, AHoldStartsAutoSpinAndWhatWouldLeaveOnlyStopsIt) {
    ASSERT_TRUE(entersQuest());
    setCoins(1'000'000'000);
    // Half a second is still an ordinary press: one request, and no second one in the two seconds
    // after the reels have stopped.
    holdButton(0.5);
    ASSERT_TRUE(until(isReady));
    pass(2);
    EXPECT_EQ(server.requests("questSpin").size(), 1u);

    for (const char* stop : {"tap SpinBtn", "key back", "tap currencyController", "tap btnPayTable"}) {
        const std::size_t before = server.requests("questSpin").size();
        const std::string bet = textOf("betLabel");
        // Progress goes back to zero in each round, so that the many spins don't fulfil the
        // mission and open a popup in the middle of the check.
        onRecord([](ActivityData& quest) { quest.questParam = 0; });
        holdButton(1);
        // The second request comes without another tap, which proves that auto spin is running
        // before the stop is tried.
        ASSERT_TRUE(until([&] { return server.requests("questSpin").size() == before + 2; })) << stop;
        // The bet must not change during auto spin; the label is compared with its earlier text
        // below.
        tap("btnAddBet");
        ASSERT_TRUE(command(stop) && until(isReady));
        pass(2);
        EXPECT_EQ(server.requests("questSpin").size(), before + 2) << stop;
        EXPECT_EQ(textOf("betLabel"), bet);
        EXPECT_EQ(ui().PopupCount(), 0) << stop;
        EXPECT_EQ(state()["mode"], "Zezizo");
    }
    EXPECT_TRUE(tap("btnPayTable") && opens("ZezizoQuestPayTableController"));
}

TEST_F(QuestTest, AfterAReconnectTheBetThatShowsIsPlayed) {
    ASSERT_TRUE(startsWith("skerrin_quest"));
    // The stored bet is the highest of the list, while the spin is expected to go out with the
    // first one. The list can be read here because startsWith() has already brought the event.
    LocalStorage::SetString("ZezizoBet", std::to_string(quest().getBetList().back()));  // of an earlier day
    ASSERT_TRUE(entersQuest(""));
    relogin();
    ASSERT_TRUE(tap("SpinBtn") && until(isReady));
    EXPECT_EQ(server.requests("questSpin").at(0)["bet"], quest().getBetList().front());
}

TEST_F(QuestTest, AFailedSpinGivesTheBetBackAndTheNextOneWorks) {
    ASSERT_TRUE(entersQuest());
    // Three replies the client can't play: an item of the wrong type, a reel position out of range
    // and no result at all. Each is used for one spin, and the next must work again.
    const std::function<void(Json&)> breaks[] = {
        [](Json& reply) { reply["spinResult"]["item"]["itemType"] = 2; },
        [](Json& reply) {
            reply["spinResult"]["targetIndices"] = {0, 99, 0};
        },
        [](Json& reply) { reply.erase("spinResult"); },
    };
    const int64_t coins = profile().coins;
    server.misbehave({GameServer::Fault::Drop}, "questSpin");
    ASSERT_TRUE(tap("SpinBtn") && seesNotice());
    EXPECT_EQ(profile().coins, coins);
    ASSERT_TRUE(confirmsNotice() && until(isReady) && taps("SpinBtn") && until(isReady));
    expectTotalsOfServer();

    for (const auto& spoil : breaks) {
        server.alter(spoil, "questSpin");
        ASSERT_TRUE(tap("SpinBtn") && confirmsNotice() && until(isReady));
        // After a broken reply the reels rest on three different symbols without a 2101, a line
        // that matches none of the winning ones tested above.
        EXPECT_THAT(line(), ElementsAre(2100, 2102, 2103));
        ASSERT_TRUE(taps("SpinBtn") && until(isReady));
        expectTotalsOfServer();
    }

    // Unlike setCoins(), this changes the server alone, so the client's count is out of date when
    // the spin is tapped. By the time the store opens, it must have taken over the 400.
    onServer([](Player& player, Realm&) { player.coins = 400; });
    ASSERT_TRUE(taps("SpinBtn") && opens("StoreZezizoController"));
    EXPECT_EQ(profile().coins, 400);
    pass(1), WatchingTest::picture("quest_store");
}

TEST_F(QuestTest, AllTenGiftBoxesPayOnceAndTheSlotPlaysOn) {
    ASSERT_TRUE(entersQuest());
    setCoins(1'000'000'000);
    // The first claim is lost on its way, so the first box also covers the notice and the repeated
    // claim, which must still pay once.
    server.misbehave({GameServer::Fault::Drop}, "claimQuestReward");
    for (int stage = 0; stage < 10; ++stage) {
        const int64_t highestBet = quest().getBetList().back();
        ASSERT_TRUE(fulfilsMission()) << stage;
        if (stage == 9) {
            ASSERT_TRUE(taps("tapLabel"));
            pass(4), WatchingTest::picture("quest_gift");
        }
        ASSERT_TRUE(collectsGift()) << stage << state();
        // The popup for higher bets must appear exactly when the new stage raised the top of the
        // bet list, so the old top is read before the mission is fulfilled.
        EXPECT_EQ(ui().ExistsUI<ZezizoHighBetController>(), quest().getBetList().back() > highestBet)
            << stage;
        EXPECT_EQ(quest().getQuestIndex(), stage + 1);
        expectTotalsOfServer();
        pass(2);
    }
    onServer([](Player& player, Realm&) { EXPECT_EQ(profile().stars, player.stars); });
    EXPECT_FALSE(Object::findShown("missionNode"));
    look("quest_done");
    ASSERT_TRUE(taps("SpinBtn") && until(isReady));
    EXPECT_EQ(ui().PopupCount(), 0);
    expectTotalsOfServer();
}

TEST_F(QuestTest, AGiftBoxClosesAndPaysWhateverItHolds) {
    ASSERT_TRUE(entersQuest());
    setCoins(1'000'000'000);
    // Even a box without items has to close and lead back to a slot that is ready.
    server.alter([](Json& reply) { reply["items"] = Json::array(); }, "claimQuestReward");
    ASSERT_TRUE(fulfilsMission() && collectsGift());

    // Only five things show; the card is the sixth.
    onRecord([](ActivityData& quest) { quest.questIndex = 9; });
    // The record was changed behind the client's back; the new login makes it load stage index 9,
    // the tenth and last box.
    relogin();
    server.alter(
        [](Json& reply) {
            // Parentheses matter here: they build an array of five equal items, whereas braces
            // would make an array of the number 5 and one item. The last real item, the card, then
            // becomes the sixth.
            Json items(5, Item(ItemType::Spins, 1).ToJson());
            items.push_back(reply["items"].back());
            reply["items"] = items;
        },
        "claimQuestReward");
    ASSERT_TRUE(taps("btnClose") && comesTo("Player"));
    game().SwitchToZezizo();
    ASSERT_TRUE(comesTo("Zezizo"));
    const int stars = profile().stars;
    ASSERT_TRUE(fulfilsMission() && collectsGift());
    EXPECT_GT(profile().stars, stars);
}

TEST_F(QuestTest, ARefusedClaimThatTellsOfALaterStageShowsThatStage) {
    ASSERT_TRUE(entersQuest());
    setCoins(1'000'000'000);
    ASSERT_TRUE(fulfilsMission());
    // The record moves on while the reward popup is open, so the claim that follows is for a stage
    // the server has already left.
    onRecord([](ActivityData& quest) { quest.questIndex = 5, quest.questParam = 0; });
    ASSERT_TRUE(collectsGift());
    EXPECT_EQ(textOf("progress"), "0%");
    pass(2);
    ASSERT_TRUE(taps("SpinBtn") && until(isReady));
    EXPECT_EQ(notice(), "") << "the bet is one of that stage";
    expectTotalsOfServer();
}

TEST_F(QuestTest, AtItsEndTheSpinSettlesBeforeTheSceneIsLeft) {
    ASSERT_TRUE(entersQuest("skerrin_quest:0:90"));
    // getLeftTime() is in milliseconds; this waits until one second before the end, so the event
    // runs out during the four seconds after the tap, while the bonus is still being played.
    pass(static_cast<double>(quest().getLeftTime()) / 1000 - 1);
    nextIs("bonus");
    ASSERT_TRUE(tap("SpinBtn"));
    pass(4);
    EXPECT_EQ(state()["mode"], "Zezizo");
    ASSERT_TRUE(until([] { return state()["mode"] == "Player"; }));
    expectTotalsOfServer();
}

TEST_F(QuestTest, AnEndBehindTheCurtainLeadsBackToTheIsland) {
    ASSERT_TRUE(startsWith("skerrin_quest:0:90"));
    // With 0.3 seconds left the end falls into the change of scene. The quest scene still has to
    // open first, and then give way to the island without leaving a popup behind.
    pass(static_cast<double>(quest().getLeftTime()) / 1000 - 0.3);
    game().SwitchToZezizo();
    ASSERT_TRUE(until([] { return state()["mode"] == "Zezizo"; }));
    EXPECT_TRUE(comesTo("Player"));
    EXPECT_EQ(ui().PopupCount(), 0);
}

}  // namespace
