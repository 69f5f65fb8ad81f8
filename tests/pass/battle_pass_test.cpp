/*
 * Plays the battle pass against a test server: badges raise the track, rewards and the bank are
 * claimed, the pass is bought and quests are counted. Tests write a state into the server's
 * record, let the game fetch it and then have the gain shown, which either slides a bar or replays
 * the track in its popup. While the replay runs the screen is locked, so tests wait for the lock
 * to go before they tap or measure. Others lose an answer, restart the game or let the event end,
 * and check that nothing is lost or paid twice.
 */
#include "game/activities/battle_pass/battle_pass_activity.h"
#include "game/activities/battle_pass/battle_pass_holders.h"
#include "game/activities/battle_pass/battle_pass_introduce_controller.h"
#include "game/activities/battle_pass/battle_pass_tips.h"
#include "game/flow/check_manager.h"
#include "game/island/player_island_manager.h"
#include "game/menu/popups/feedback_controller.h"
#include "server/routes/events/battle_pass/pass_quests.h"
#include "tests/pass/competing_test.h"
#include "tests/tap_place.h"

class BattlePassTest : public CompetingTest {
protected:
    static constexpr auto track = "BattlePassIntroduceController";

    // Waits for the icon as well, because the tests tap it or use the activity right away.
    void SetUp() override {
        CompetingTest::SetUp();
        ASSERT_TRUE(startsWith("battle_pass"));
        ASSERT_TRUE(command("until BattlePassEntranceController 10"));
    }
    static BattlePassActivity& event() { return *ActivityManager::getAll<BattlePassActivity>().at(0); }
    static ScrollView& list() {
        return *ui().FindUI<BattlePassIntroduceController>()->object().inChildren<ScrollView>();
    }

    // Sets the badges, it doesn't add them: 50 after 4 is a gain of 46. Bank and pass are
    // overwritten too, so a call with the defaults empties the bank and takes the pass away. The
    // game then fetches the record, and half a second is left for the answer.
    void holdBadges(int total, int bank = 0, bool bought = false) {
        onServer([=](Player& player, Realm& realm) {
            ActivityData& record = joinedEvents(player, realm)[0]->record();
            record.collectCount = total;
            record.bonusBankSpins = bank;
            record.passActive = bought;
        });
        events().refreshActivityById(event().getActivityId());
        pass(0.5);
    }
    int calls = 0;
    // Counts how often the activity reports that it is done showing a gain. With a replay, that is
    // when the track has been closed.
    void showGain() {
        event().showValueChanged([this] { ++calls; });
    }
};

TEST_F(BattlePassTest, RewardsAreClaimedAndThePassIsBought) {
    ASSERT_TRUE(taps("BattlePassEntranceController"));
    picture("pass_quests");
    pass(2);
    picture("pass_track");
    const int spins = profile().spins;
    ASSERT_TRUE(taps("freeClaimButton", 4));
    EXPECT_EQ(profile().spins, spins + 10);
    EXPECT_EQ(event().getActivityData()->claimedFreeRewardIndexes.size(), 1u);
    EXPECT_FALSE(event().showRedDot());
    EXPECT_FALSE(Object::findShown("passClaimButton"));

    ASSERT_TRUE(taps("btnRules", 1.5));
    picture("pass_rules");
    ASSERT_TRUE(taps("BattlePassDesController"));
    ASSERT_TRUE(taps("activeButton"));
    picture("pass_buy");
    // Neither a cancelled nor a declined payment may activate the pass. The two can end in
    // different notices, so whichever is up is closed before the next try.
    for (const char* answer : {"cancel", "decline"}) {
        Options::set("billing.answer", answer);
        ASSERT_TRUE(taps("buyButton", 3));
        if (shows("NoticeController")) taps("btnYes");
        ui().CloseUI<ContactNoticeController>();
        EXPECT_FALSE(event().isPassActive());
    }
    Options::set("billing.answer", "pay");
    // No wait after the tap, so that the picture is taken shortly after the pass becomes active
    // and not some seconds later.
    ASSERT_TRUE(taps("buyButton", 0));
    ASSERT_TRUE(within(10, [] { return event().isPassActive(); }));
    pass(0.8);
    picture("pass_unlocked");
    EXPECT_FALSE(Object::findShown("lockImage"));
    EXPECT_TRUE(event().showRedDot());
    ASSERT_TRUE(taps("passClaimButton", 6));
    // Counted from the start: 10 spins from the free reward and 50 from the paid one.
    EXPECT_EQ(profile().spins, spins + 60);
    expectAllOfServer();
}

TEST_F(BattlePassTest, OneThatWasPaidForBeforeARestartShowsItself) {
    Options::set("billing.answer", "pay");
    store().buyProduct(product("battlepass"));
    // The payment is made but not yet verified. Without its store manager this run can't finish
    // the purchase, so the next one has to pick it up.
    StoreManager::Release();  // before it has asked the server
    ASSERT_TRUE(restarts() && within(20, [] { return shows(track); }));
    EXPECT_TRUE(event().isPassActive());
}

TEST_F(BattlePassTest, OneThatWasPaidForAsItsWeekEndedIsTheNext) {
    Options::set("billing.answer", "pay");
    store().buyProduct(product("battlepass"));
    StoreManager::Release();  // before it has asked the server
    server.with([](Realm& realm) {
        // Two days on, the old pass is over and a new one is set to begin in 30 seconds. Times are
        // seconds since the realm's start: at 172800 it runs from 172830 to 181800.
        realm.skip(2 * Realm::dayMs);
        const auto now = (realm.now() - realm.startTime()) / 1000;
        realm.settings["events"] = fmt::format("battle_pass:{}:{}", now + 30, now + 9000);
    });
    ASSERT_TRUE(restarts());
    // Allows for the 30 seconds before the new pass begins. The purchase has to wait for it and
    // then count for it.
    ASSERT_TRUE(within(60, [] { return BattlePassActivity::getBattlePassActivity(); }));
    EXPECT_TRUE(event().isPassActive());
}

TEST_F(BattlePassTest, ASmallGainOnlySlidesTheBarAndANewStageIsReplayed) {
    // Four badges reach no new stage, so the callback comes within about a second and the track
    // stays closed.
    holdBadges(4);
    showGain();
    pass(1.1);
    picture("pass_slide");
    EXPECT_EQ(calls, 1);
    EXPECT_FALSE(shows(track));

    holdBadges(50);
    showGain();
    // The track opens in its turn among the game's checks, so this step is run by hand.
    CheckManager::Instance().battlePassShowValueChanged();
    ASSERT_TRUE(opens(track));
    pass(7);
    picture("pass_replay");
    // A new login in the middle of the replay must neither leave the screen locked nor open a
    // second popup.
    relogin();
    ASSERT_TRUE(within(40, [] { return !isLocked(); }));
    EXPECT_EQ(ui().PopupCount(), 1);
    // Offset plus half the height is the middle of the view; it must rest at 907 + 330 = 1237,
    // which shows that the list has scrolled to its stage.
    EXPECT_NEAR(list().offset().y + list().object().size().y / 2, 907 + 660 / 2, 0.01);
    EXPECT_EQ(calls, 1);
    ASSERT_TRUE(taps("btnClose"));
    EXPECT_EQ(calls, 2);

    // A loss has nothing to replay, but the callback must still come, or whoever waits for it
    // would be stuck.
    holdBadges(3);  // fewer than before
    showGain();
    pass(1);
    EXPECT_EQ(calls, 3);
    EXPECT_FALSE(isLocked());
}

TEST_F(BattlePassTest, ANewStageWaitsForTheChestOfTheSameBuild) {
    Json record = event().getActivityData()->ToJson();
    record["collectCount"] = 15;
    // One reply brings both the badges for a new stage and a chest, so the two popups compete. The
    // chest must come first, and closing it must let the track open.
    server.alter(
        [record](Json& reply) {
            reply["activityData"] = Json::array({record});
            reply["equipChest"] = Item(ItemType::EquipWoodenChest, 1).ToJson();
        },
        "buildOrFix");
    PlayerIslandManager& island = *PlayerIslandManager::Current();
    ASSERT_TRUE(island.UpgradeBuilding(island.GetBuildingData(BuildingType::House), "island_"));
    ASSERT_TRUE(opens("EquipGetPopupController"));
    pass(5);
    EXPECT_FALSE(shows(track));

    ui().object().inChildren<UIPopupBase>()->Close();
    EXPECT_TRUE(opens(track));
}

TEST_F(BattlePassTest, BadgesBeyondTheLastRowFillTheBankWhichPaysAfterTheEnd) {
    // Two steps, so that the gain runs from 900 to 1005 badges and passes the end of the track,
    // with 100 spins in the bank.
    holdBadges(900, 0, true);
    holdBadges(1005, 100, true);
    showGain();
    ASSERT_TRUE(opens(track));
    ASSERT_TRUE(within(40, [] { return !isLocked(); }));
    picture("pass_bank");
    // Here the lower edge of the view is measured: 5896 + 660 = 6556, where the bank's cell is in
    // sight.
    EXPECT_NEAR(list().offset().y + list().object().size().y, 5896 + 660, 0.01);
    EXPECT_EQ(Object::findShown("BonusCell")->findBelow("progress")->get<Text>()->text.get(), "100/500");
    ASSERT_TRUE(taps("freeClaimButton"));
    // Rows count from 0, so 29 is the last of 30.
    EXPECT_TRUE(event().isClaimedReward(29, false));
    for (int most = 30; most > 0 && ui().PopupCount() > 0; --most)  // its chest asks for taps
        if (!taps("btnCollect") && !taps("btnClose")) tapPlace({0, 3.7f, 0});
    ASSERT_EQ(ui().PopupCount(), 0);

    onServer([](Player& player, Realm& realm) {  // the bank alone is left
        // Marks each row as claimed on both sides. An unclaimed reward left over would otherwise
        // have its own part in what is offered after the end.
        ActivityData& record = joinedEvents(player, realm)[0]->record();
        for (int row = 0; row < 30; ++row)
            record.claimedFreeRewardIndexes.push_back(row), record.claimedPassRewardIndexes.push_back(row);
    });
    skipUntil(-1);
    ASSERT_TRUE(restarts());
    ASSERT_TRUE(opens("BattlePassBonusClaimController"));
    picture("pass_payout");
    const int spins = profile().spins;
    ASSERT_TRUE(taps("btnClaimBank", 4));
    // Exactly the bank's 100 spins: the rows marked above must pay nothing more.
    EXPECT_EQ(profile().spins, spins + 100);
    EXPECT_FALSE(shows("BattlePassBonusClaimController"));
    expectAllOfServer();
}

TEST_F(BattlePassTest, OfAGreatGainOnlyTheLastStagesAreReplayed) {
    holdBadges(800);
    showGain();
    ASSERT_TRUE(opens(track));
    ASSERT_TRUE(within(30, [] { return !isLocked(); }));
    // A row near the start must offer its free reward, although the replay deals with the end of
    // the gain.
    EXPECT_TRUE(list().content->children().at(3)->findBelow("freeClaimButton")->isActive());
}

TEST_F(BattlePassTest, AmountsCountedHereOutliveARecordButNotTheDay) {
    // Seven spins are counted in the game alone. The record that follows doesn't bring such a
    // count, and its odd entry for quest 5, a number in place of an object, must do no harm.
    event().updateCostSpinTask(7);
    auto record = std::make_shared<ActivityData>(*event().getActivityData());
    record->passQuestInfoMap =
        parseJson(R"({"1": {"passQuestParam": 30}, "4": {"passQuestParam": 2}, "5": 9})");
    event().updateActivityData(record);
    // The record is of the same day, so the seven survive it.
    EXPECT_EQ(event().getQuestItemSubTaskValue(1), 7);
    EXPECT_EQ(event().getQuestItemSubTaskValue(4), 0);

    // A refresh time of 1 lies far in the past, so the day counts as over and the game has to ask
    // again. The server's record is set too, so that its answer begins a new day.
    onServer([](Player& player, Realm& realm) { joinedEvents(player, realm)[0]->record().refreshTime = 1; });
    record->refreshTime = 1;
    pass(2);
    EXPECT_EQ(event().getQuestItemSubTaskValue(1), 0);
    EXPECT_GT(event().getTaskUpdateTime(), 1);
}

TEST_F(BattlePassTest, APassThatEndsInPlayOffersItsBankAndLeaves) {
    holdBadges(1005, 100, true);
    // Drops the gain that holdBadges caused; a replay of the track would otherwise get in before
    // the bank's popup.
    event().clearChangedValue();
    endsWhilePlaying();
    ASSERT_TRUE(opens("BattlePassBonusClaimController"));
    ASSERT_TRUE(taps("btnClaimBank", 4));
    EXPECT_TRUE(icons().empty());
    expectAllOfServer();
}

TEST_F(BattlePassTest, TheShareQuestLeadsToTheInvitation) {
    ASSERT_TRUE(taps("BattlePassEntranceController", 3));
    ASSERT_TRUE(taps("battlePassIcon"));
    ScrollView& quests = *ui().FindUI<BattlePassInfoController>()->object().inChildren<ScrollView>();
    // The quest lies at the end of the list and must be in view to be tapped. It gets a name of
    // its own because taps find their target by name.
    quests.scrollTo(quests.maxOffset());
    quests.content->children().at(10)->setName("shareQuest");
    ASSERT_TRUE(taps("shareQuest"));
    EXPECT_TRUE(shows("InviteController"));
    EXPECT_FALSE(shows(track));
}

TEST_F(BattlePassTest, AChestWhoseAnswerIsLostIsPaidOnceAndItsCardsRaiseTheOpenTrack) {
    constexpr int rowOfChest = 3;
    // One badge short of the next row's count, so that the badges from the quest are sure to reach
    // a new stage while the track is open.
    const int total = event().getTrack().collectCounts[rowOfChest + 1] - 1;
    holdBadges(total);
    event().clearChangedValue();
    onServer([](Player& player, Realm& realm) {
        countForPass(player, realm, BattlePassQuestType::GET_CARDS, 5);  // one short of the quest
    });
    ASSERT_TRUE(taps("BattlePassEntranceController", 3));

    // The server pays the chest but its answer is lost. Confirming the notice asks again, and that
    // must bring the same reward, not a second one.
    server.misbehave({GameServer::Fault::Drop}, "claimPassReward");
    ui().FindUI<BattlePassIntroduceController>()->onClaimReward(rowOfChest, false);
    ASSERT_TRUE(confirmsNotice());
    pass(1);
    // Up to 60 seconds for the chest and its cards, until the track alone is left and unlocked.
    // Where there is no collect button, a tap beside it moves the chest on.
    for (int most = 60; most > 0 && (ui().PopupCount() > 1 || isLocked()); --most, pass(1))
        if (ui().PopupCount() > 1 && !tap("btnCollect")) tapPlace({0, -3.3f, 0});
    pass(1);
    ASSERT_TRUE(within(30, [] { return !isLocked(); })) << state();

    EXPECT_TRUE(event().isClaimedReward(rowOfChest, false));
    // The cards complete the quest, which gives 10 badges once. The first fills the missing one
    // and the other 9 count towards the next stage, hence "9/" on the bar.
    EXPECT_EQ(event().getTotalCollectCount(), total + 10);
    EXPECT_THAT(Object::findFirst<BattlePassIntroduceHelper>()->progressLabel->text.get(),
                testing::StartsWith("9/"));
    ASSERT_TRUE(taps("btnClose"));
    EXPECT_EQ(ui().PopupCount(), 0) << "the icon doesn't show the gain a second time";
    expectAllOfServer();
}
