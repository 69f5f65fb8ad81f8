// The popup queues with the steps that the features have registered.

#include "engine/base/settings.h"
#include "game/app/patch/hot_fix_manager.h"
#include "game/ui/ui_popup_base.h"
#include "tests/daily/daily_test.h"

class Queues : public DailyTest {
protected:
    static CheckManager& checks() { return CheckManager::Instance(); }

    // Closes one popup after the other, until none has come for three seconds.
    static Texts closeInTurn() {
        Texts seen;
        // The wait also comes before the first look, as a queue needs time to show its first
        // popup. The limit of 20 ends a queue that keeps repeating itself.
        for (pass(3); ui().PopupCount() > 0 && seen.size() < 20; pass(3)) {
            EXPECT_EQ(ui().PopupCount(), 1) << "after " << seen.size();
            UIPopupBase* popup = ui().object().inChildren<UIPopupBase>(false);
            seen.push_back(classOf(*popup));
            popup->Close();
        }
        return seen;
    }
    // Closes what the login brings, so that popups seen later come from the queue that the test
    // starts. The comma drops the list and makes the result true.
    [[nodiscard]] bool rests() { return logsIn() && (closeInTurn(), true); }
};

TEST_F(Queues, WithoutSpinsEachWayToMoreIsOfferedOnce) {
    setOnServer("offers", "all");
    Options::set("ads.answer", "watch");
    ASSERT_TRUE(rests());
    int ends = 0;
    checks().showLackSpinTips([&] { ++ends; });
    EXPECT_THAT(closeInTurn(), ElementsAre("FirstChargeController", "PackMainController", "BindFBController",
                                           "InviteController", "AdWheelController"));
    // The callback belongs to the end of the whole queue and not to each popup, so five popups
    // give one call.
    EXPECT_EQ(ends, 1);
}

TEST_F(Queues, APatchScriptSwitchesOffOneStepAndReplacesAnother) {
    ASSERT_TRUE(rests());
    // A step is found by its full signature. The empty function makes its step show nothing, and
    // the other one opens a different screen in place of the original.
    HotFixManager::Instance().hotFixInject(R"lua(
        patch("static Flow<Then> checkInviteFriend(CheckRun&)", function() end)
        patch("static Flow<Then> checkBindFB(CheckRun&)", function() call("static void CardGroupController::createAndPopup()") end)
    )lua");
    checks().showLackSpinTips({});
    EXPECT_THAT(closeInTurn(), ElementsAre("CardGroupController"));
}

TEST_F(Queues, WithoutCoinsAnOfferComesBeforeTheVideo) {
    setOnServer("offers", "all");
    Options::set("ads.answer", "watch");
    ASSERT_TRUE(rests());
    // The price is 1,000 above the balance, so the coins fall short whatever the login has paid.
    checks().showLackCoinTips(profile().coins + 1000, "build", 2, 1);
    EXPECT_THAT(closeInTurn(), ElementsAre("ReplenishController", "MoreCoinController"));
}

TEST_F(Queues, AfterRaidsThePlayerIsAskedForOneFavourAtMost) {
    ASSERT_TRUE(rests());
    listenTo({EventKeys::SlotItemAnimEnd});
    checks().showAfterRaidPop();
    EXPECT_THAT(closeInTurn(), ElementsAre("LikeUsController"));
    profile().likeUs = 1;
    checks().showAfterRaidPop();
    EXPECT_THAT(closeInTurn(), IsEmpty());
    // The event is sent after both runs, also after the one that had nothing to show, so whoever
    // waits for it isn't left hanging.
    EXPECT_EQ(heard.size(), 2u);
}
