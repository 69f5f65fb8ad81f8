/*
 * Plays the daily calendar with its milestone boxes, then the queue of popups that follows a
 * login. The calendar tests claim the earlier days directly on the server, open the calendar in
 * the client and compare both sides' totals once the rewards have landed. The login tests instead
 * change what the server replies, log in and close the popups in turn. In both, the server has to
 * be set up before the client asks it, so the order of setup, login and opening matters.
 */
#include "game/core/server_clock.h"
#include "game/data/local_storage.h"
#include "game/flow/daily_bonus/daily_bonus_controller.h"
#include "game/flow/daily_bonus/daily_bonus_gift_box_pop_controller.h"
#include "game/flow/rewards/claim_popups.h"
#include "game/flow/tips/unlock_tips.h"
#include "game/ui/guide/guide_util.h"
#include "tests/daily/daily_test.h"

// The share isn't simply days over thirty. From day 7 to day 8 it jumps by 0.059, though the two
// days from 5 to 7 add only 0.066, because the bar skips the space around a milestone. Past the
// last milestone it stays at 1.
TEST(DailyBonusBar, RunsFromJustAfterOneMilestoneToJustBeforeTheNext) {
    const DailyBonusTrack::Milestones month{{3, {}}, {7, {}}, {15, {}}, {30, {}}};
    for (const auto& [days, share] :
         {std::pair{0, 0.0}, {1, 0.022}, {5, 0.167}, {7, 0.233}, {8, 0.292}, {31, 1.0}})
        EXPECT_NEAR(DailyBonusTrack::getPercent(month, days), share, 0.001) << days;
}

class DailyBonusTest : public DailyTest {
protected:
    // The third day in a row, on which the first box is due.
    [[nodiscard]] bool opensOnThirdDay() { return opensAfterClaims(2); }

    // Claims the given number of days in a row on the server, moving its clock on by a day after
    // each, then opens the calendar on the day that follows. After 2 claims it shows day 3.
    [[nodiscard]] bool opensAfterClaims(int days) {
        if (!logsIn()) return false;
        // Switched on after the login, since otherwise the login queue would bring up the calendar
        // before the earlier days are claimed.
        setOnServer("dailyBonus", "on");
        onServer([=](Player& player, Realm& realm) {
            const Json none = Json::object();
            Request claim{player, none, realm};
            for (int day = 1; day <= days; ++day) {
                Route::answer("logic.logicHandler.claimDailyBonus", claim);
                const Json reached{{"bonusDay", day}};
                Request box{player, reached, realm};
                // Asked for on each day for simplicity of the loop; on days without a box the
                // server answers with an error and pays nothing.
                Route::answer("logic.logicHandler.claimAccumulativeBonus", box);
                realm.skip(Realm::dayMs);
            }
            // The claims went past the client, so its profile has to take over the balances.
            // Otherwise the later comparison of totals would fail by the amounts of these days.
            profile().coins = player.coins;
            profile().spins = player.spins;
            profile().gems = player.gems;
            profile().tokens = player.tokens;
        });
        DailyBonusController::createAndPopup();
        return opens("DailyBonusController");
    }
};

TEST_F(DailyBonusTest, ATapClaimsTheDayAndItsMilestoneAfterTheFirstSecond) {
    ASSERT_TRUE(opensOnThirdDay() && taps("btnCollect"));
    pass(1);
    // The first tap fell within the opening second and must not have sent a claim. The days
    // claimed during setup don't count here, as they didn't come as requests from the client.
    EXPECT_THAT(server.requests("claimDailyBonus"), IsEmpty());
    picture("bonus");
    ASSERT_TRUE(taps("tipButton") && opens("DailyBonusTipController"));
    pass(1);
    picture("bonus_tip");
    ui().CloseUI<DailyBonusTipController>();

    ASSERT_TRUE(taps("btnCollect") && shows("tapLabel") && taps("giftBox") && shows("closeLabel"));
    picture("bonus_box");
    // The same box is tapped twice: the first tap opens it, the second closes the popup once its
    // closing label shows.
    ASSERT_TRUE(taps("giftBox") && popupsEnd());
    EXPECT_EQ(server.requests("claimAccumulativeBonus").size(), 1u);
    expectTotalsOfServer();
}

TEST_F(DailyBonusTest, TodaysRewardLandsWhenTheMilestoneGetsNoAnswer) {
    ASSERT_TRUE(opensOnThirdDay());
    pass(1);
    server.misbehave({GameServer::Fault::Drop}, "claimAccumulativeBonus");
    ASSERT_TRUE(taps("btnCollect") && taps("btnYes") && taps("btnLeave") && popupsEnd());
    // The day's own reward has to be in the profile by the time the popups are gone, although the
    // milestone's request got no answer. The totals are compared only after ten more seconds.
    EXPECT_EQ(profile().tokens, 2);
    pass(10);
    expectTotalsOfServer();
}

TEST_F(DailyBonusTest, AfterMidnightAnOpenCalendarPaysTheDayThatItShows) {
    ASSERT_TRUE(opensAfterClaims(5));
    // Gives the one-based place of the first item whose "today" mark is active. If none is marked,
    // the result is one more than the number of items, so the comparison fails instead of
    // crashing.
    const auto shownDay = [] {
        const auto days = ui().object().allInChildren<DailyBonusItemController>(false);
        return 1 + std::ranges::find_if(days, [](auto* day) { return day->object().findBelow("today")->isActive(); }) -
               days.begin();
    };
    EXPECT_EQ(shownDay(), 6);
    // Server and client keep separate clocks, so both move on by a day: 24 x 3,600 x 1,000 =
    // 86,400,000 ms.
    onServer([](Player&, Realm& realm) { realm.skip(Realm::dayMs); });
    ServerClock::set(ServerClock::now() + 86'400'000);
    pass(2);
    // Days 1 to 5 were claimed and day 6 has now passed unclaimed, so the row is broken and the
    // calendar starts again at 1.
    EXPECT_EQ(shownDay(), 1);
    ASSERT_TRUE(taps("btnCollect") && popupsEnd());
    expectTotalsOfServer();
}

TEST_F(DailyBonusTest, WhatIsGrantedArrivesWhenThePopupIsClosedOverThePlayersHead) {
    ASSERT_TRUE(opensOnThirdDay());
    pass(1);
    ASSERT_TRUE(taps("btnCollect") && shows("markImage"));
    // Closes the screen from outside while the reward is still on its way. The rest of the payment
    // must not depend on the screen's existence.
    ui().CloseUI<DailyBonusController>();
    pass(10);
    expectTotalsOfServer();
}

TEST_F(DailyBonusTest, TheLastMilestonesBoxOpensWithTheFlight) {
    ASSERT_TRUE(opensAfterClaims(29));
    pass(1);
    ASSERT_TRUE(taps("btnCollect") && opens("BoxGetRewardController"));
    // With 29 days claimed, today is the thirtieth and brings the last box, which opens in the
    // reward screen directly and skips the gift box popup of the earlier milestones.
    EXPECT_FALSE(ui().ExistsUI<DailyBonusGiftBoxPopController>());
    // Taps one spot until the popups are gone. The limit of 40 keeps a popup that won't close from
    // hanging the test.
    for (int tap = 0; tap < 40 && ui().PopupCount() > 0; ++tap, pass(1.5)) command("tap 320 1000");
    expectTotalsOfServer();
}

// Feeds the login queue with invented rewards and records which popups come, in which order and
// with which amount.
class LoginPopups : public DailyTest {
protected:
    // Makes the server's reply list one reward per reason. Only the reply changes, so the server
    // itself knows nothing of these rewards. The amount tells them apart: the size is read before
    // the push, so the first gets id 1 and 101 spins, the third id 3 and 103 spins.
    void waiting(std::vector<int> reasons, Json data = Json::object()) {
        Json rewards = Json::array();
        for (const int reason : reasons)
            rewards.push_back({{"id", rewards.size() + 1},
                               {"reason", reason},
                               {"data", data},
                               {"items", {{{"itemType", 2}, {"itemCount", rewards.size() + 101}}}}});
        server.alter([=](Json& reply) { reply["rewards"] = rewards; }, "getRewards");
    }
    // Closes one popup after the other, and names each with its amount of spins.
    static Texts walk() {
        Texts seen;
        // Waits for a popup or for the end of the login checks, whichever is first. The second
        // condition then ends the loop when the checks finished with nothing on screen.
        while (
            comes([] { return ui().PopupCount() > 0 || !CheckManager::Instance().isCheckingAfterLogin(); }) &&
            ui().PopupCount() > 0) {
            const Ref<UIPopupBase> popup = ui().object().inChildren<UIPopupBase>(false);
            // Gives a second popup time to appear on top, so that the count below would catch it.
            pass(0.6);
            EXPECT_EQ(ui().PopupCount(), 1) << "over " << classOf(*popup);
            seen.push_back(classOf(*popup) + " " + text("rewardLabel"));
            picture(classOf(*popup));
            popup->Close();
            // The reference turns empty when the popup is gone. Without this wait the next round
            // could find the same popup and list it twice.
            if (!comes([&] { return !popup; })) break;
        }
        return seen;
    }
};

TEST_F(LoginPopups, ComeOneAtATimeInTheirOrder) {
    setOnServer("dailyBonus", "on");
    // The amounts show what the queue does with the list: 103 has reason 10 and comes first. Of
    // the two with reason 3, only the later one, 106, is shown, and reason 2, which would be 107,
    // brings no popup.
    waiting({9, 3, 10, 4, 12, 3, 2, 9},
            {{"title", "Sorry!"}, {"content", "A storm kept the islands out of reach."}});
    ASSERT_TRUE(logsIn());
    EXPECT_THAT(walk(), ElementsAre("SystemRewardController 103", "CompensateController 105",
                                    "BeginnerRewardController 104", "WelcomeBackController 106",
                                    "SystemRewardController 101", "SystemRewardController 108",
                                    HasSubstr("DailyBonusController")));
}

TEST_F(LoginPopups, OffersAndEventsFollowEachInItsTurn) {
    server.with([](Realm& realm) { realm.startIsland = 4; });
    setOnServer("offers", "all");
    setOnServer("events",
                "coupon,party_pack,jungle_steps,jigsaw,gem_shop,boat_race,match_betting,"
                "cross_promotion,voyage");
    ASSERT_TRUE(logsIn());
    Texts classes = walk();
    // Drops the amount and keeps the class. walk() puts a space after each class, so the search
    // can't come back empty.
    for (std::string& one : classes) one.resize(one.find(' '));
    EXPECT_THAT(classes,
                ElementsAre("CouponIntroduceController", "GiftsController", "PackMainController",
                            "MultiTiersPackIntroduceController", "PieceIntroduceController",
                            "GemShopMainController", "BoatRaceIntroduceController", "WorldCupMainController",
                            "CrossPromotionIntroduceController", "VoyageIntroduceController"));
}

TEST_F(LoginPopups, ThoseThatCannotBeShownArePassedOver) {
    setOnServer("dailyBonus", "on");
    waiting({12});
    // The calendar lacks a day and the compensation above has neither title nor content. Neither
    // may hold up the queue, which still has to report its end.
    server.alter([](Json& reply) { reply["dailyBonusList"].erase(0); }, "getDailyBonus");
    ASSERT_TRUE(logsIn());
    EXPECT_TRUE(comes([] { return !CheckManager::Instance().isCheckingAfterLogin(); }));
}

TEST_F(LoginPopups, ARefusedWelcomeCanBeClosed) {
    waiting({3});
    ASSERT_TRUE(logsIn() && opens("WelcomeBackController"));
    // The way out is offered only after the claim has failed. Until then the popup has to be
    // collected.
    EXPECT_FALSE(Object::findShown("btnLeave"));
    EXPECT_TRUE(taps("btnCollect") && taps("btnYes") && taps("btnLeave") && popupsEnd());
}

TEST_F(LoginPopups, ACompensationWithAnAddressLeadsThereAndClaimsNothing) {
    waiting({12}, {{"title", "News"}, {"url", "https://example.com/news"}});
    ASSERT_TRUE(logsIn() && taps("btnCollect") && taps("firstButton") && taps("btnLeave") && popupsEnd());
    EXPECT_THAT(log, Contains(HasSubstr("opens https://example.com/news")));
    // Following the address takes the place of claiming, so no claim may reach the server.
    EXPECT_THAT(server.requests("claimRewards"), IsEmpty());
}

TEST_F(LoginPopups, EachIslandAnnouncesWhatItUnlocksOnce) {
    ASSERT_TRUE(logsIn());
    GuideUtil::SetGuideFinished(GuideStep::EquipEntry);
    // Puts the player on an island, runs the one step for that place by itself and tells whether a
    // popup came and could be closed.
    const auto announced = [](NewIslandCheck place, int island) {
        player().SetIslandId(island);
        player().SHIELD_CAPACITY = island < 5 ? 3 : 4;
        // The enum's value is the index into the steps, so their order has to match the enum's.
        const CheckStep step = CheckSteps::of(place).steps[static_cast<std::size_t>(place)];
        // The step is passed as a parameter because the coroutine keeps its own copy of it. A
        // capture would live in the temporary lambda, which is gone when the flow resumes.
        run(nobody, [](CheckStep step) -> Flow<> {
            CheckRun run;
            co_await step(run);
        }(step));
        pass(1);
        const Ref<UIPopupBase> popup = ui().object().inChildren<UIPopupBase>(false);
        if (!popup) return false;
        picture(classOf(*popup));
        popup->Close();
        return popupsEnd();
    };
    for (const auto& [place, island] : {std::pair{NewIslandCheck::AutoSpinTip, 2},
                                        {NewIslandCheck::MoreBetTip, 3},
                                        {NewIslandCheck::MoreShieldTip, 5}}) {
        // One island too early there is nothing, on the island it is announced, and a second run
        // stays silent.
        EXPECT_FALSE(announced(place, island - 1));
        EXPECT_TRUE(announced(place, island));
        EXPECT_FALSE(announced(place, island));
    }
    EXPECT_FALSE(announced(NewIslandCheck::EquipChestUpgrade, 7));
    EXPECT_TRUE(announced(NewIslandCheck::EquipChestUpgrade, 8));
    EXPECT_TRUE(announced(NewIslandCheck::PetUnlock, 4));
    EXPECT_FALSE(announced(NewIslandCheck::PetUnlock, 4));
}
