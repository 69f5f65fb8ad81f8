/*
 * Plays through the popups that come up by themselves: binding an account, waiting rewards, a
 * migration, the rating and the feedback form. Most tests put a reward on the server's side first,
 * have the popup shown, tap through it, and then compare the profile in the game with the player
 * on the server. Answers are dropped or altered on the way, to see that a popup still closes and
 * that a reward is paid once. The last test starts before the login, with the question of consent.
 */
#include "game/flow/check_manager.h"
#include "game/flow/rewards/system_reward_controller.h"
#include "game/menu/popups/bind_fb_controller.h"
#include "game/menu/popups/feedback_controller.h"
#include "server/routes/rewards/waiting_rewards.h"
#include "tests/menu/menu_test.h"

namespace {

class AccountPopupTest : public MenuTest {
protected:
    // Files the reward with the server, so that it can be claimed there, and hands back a copy
    // read from its JSON, as the game would get it. The copy shares no object with the server. It
    // holds 7 spins, a number that the tests count on.
    Shared<Reward> file(Reward::RewardReason reason, Json data = Json::object()) {
        Shared<Reward> copy;
        onServer([&](Player& player, Realm& realm) {
            copy = Reward::Parse(
                fileReward(player, realm, reason, {std::make_shared<Item>(ItemType::Spins, 7)}, data)
                    ->ToJson());
        });
        return copy;
    }
    static bool asksForRating() {
        profile().likeUs = 1;  // else that is asked for in its place
        CheckManager::Instance().showAfterRaidPop();
        play(1);
        return Object::findShown("btnRate");
    }
};

}  // namespace

// The popup is gone through twice: cancelled at first, which must leave it open, and then with a
// token at hand. Binding logs in anew, hence the wait for the second login, and the id must still
// be p1.
TEST_F(AccountPopupTest, BindingRestartsAsTheSamePlayerAndPaysOnce) {
    Options::set("facebook.token", "");
    const int64_t coins = profile().coins;
    CheckManager::Instance().showLackSpinTips({});
    ASSERT_TRUE(shows("btnBind"));
    EXPECT_EQ(textOf("spinLabel"), "50 free spins");
    EXPECT_EQ(textOf("coinLabel"), "500K coins");
    play(0.6);
    tap("btnBind");
    tap("firstButton");
    EXPECT_TRUE(Object::findShown("btnBind")) << "after cancelling";

    Options::set("facebook", {{"token", "T"}, {"id", "1"}});
    tap("btnBind");
    ASSERT_TRUE(hearsLogins(2) && reachesGame() && shows("btnCollect"));
    EXPECT_EQ(profile()._id, "p1");
    // The back key must not close the popup, or the tap on its button below would find nothing.
    ASSERT_TRUE(command("key back"));
    play(1);
    tap("btnCollect");
    ASSERT_TRUE(losesSightOf("btnCollect"));
    // The 500'000 is what the label promised as 500K before the binding.
    EXPECT_EQ(profile().coins, coins + 500'000);
    expectSameAsServer();

    // After one more login neither the offer nor the reward may come back.
    DeviceHelper::Instance().RestartApplication();
    ASSERT_TRUE(hearsLogins(3) && reachesGame());
    settle();
    CheckManager::Instance().showLackSpinTips({});
    play(1);
    EXPECT_FALSE(Object::findShown("btnCollect") || Object::findShown("btnBind"));
}

TEST_F(AccountPopupTest, TheBindRewardWaitsForTheEndOfTheTutorial) {
    file(Reward::RewardReason::BindFacebook);
    // The first request for rewards gets lost. Eleven seconds of play let it fail before the
    // second one is made, which has to fill the cache.
    server.misbehave({GameServer::Fault::Drop}, "getRewards");
    CheckManager::Instance().cacheBindFBReward();
    play(11);
    CheckManager::Instance().cacheBindFBReward();
    settle();
    // Fetching the reward shows nothing yet; that is left to the call for the end of the tutorial.
    EXPECT_FALSE(Object::findShown("btnCollect"));
    CheckManager::Instance().showAfterGuideReward();
    EXPECT_TRUE(shows("btnCollect"));
}

// Three answers are spoiled in turn: the wrong reward id, no items, and an error code. With the
// popup made from no reward at all that makes four closings, and the spins must not have moved.
TEST_F(AccountPopupTest, AClaimThatPaysNothingClosesItsPopup) {
    const std::function<void(Json&)> spoilers[] = {
        [](Json& reply) { reply["rewardIds"] = {999}; },
        [](Json& reply) { reply["itemsList"] = Json::array(); },
        [](Json& reply) { reply["errorCode"] = 22; },
    };
    const int32_t spins = profile().spins;
    int closings = 0;
    for (const auto& spoil : spoilers) {
        server.alter(spoil, "claimRewards");
        SystemRewardController::createAndPopup(file(Reward::RewardReason::System), [&] { ++closings; });
        play(1);
        tap("btnCollect");
        // The error brings a notice on top, which has to be confirmed first. The loop runs over
        // references, so the address tells which spoiler is at work.
        if (&spoil == &spoilers[2]) ASSERT_TRUE(confirmsNotice());
        ASSERT_TRUE(losesSightOf("btnCollect"));
    }
    BindRewardController::createAndPopup(
        nullptr, [&] { ++closings; }, false);
    play(1);
    EXPECT_EQ(closings, 4);
    EXPECT_EQ(profile().spins, spins);
}

TEST_F(AccountPopupTest, WhatWasClaimedArrivesThoughThePopupIsGone) {
    SystemRewardController::createAndPopup(file(Reward::RewardReason::System));
    play(1);
    const int32_t spins = profile().spins;
    // Calls the action directly, because a tap would play 0.6 seconds and the answer could arrive
    // while the popup still stands. The 7 spins must land without it.
    callAction(*Object::findShown("btnCollect"), "onClickCollect");
    ui().FindUI<SystemRewardController>()->DestroySelf();
    EXPECT_TRUE(until([&] { return play(0.2), profile().spins == spins + 7; }));
}

TEST_F(AccountPopupTest, AMigrationShowsAfterTheLogin) {
    const auto afterLogin = [&](Json data) {
        file(Reward::RewardReason::Migration, std::move(data));
        CheckManager::Instance().showAfterLoginPop({});
        settle();
    };
    // Without data there is nothing to show, and the login goes on with no popup.
    afterLogin(nullptr);
    EXPECT_THAT(popups(), IsEmpty());

    afterLogin(
        {{"packageName", "other"}, {"content", "We have moved"}, {"url", "https://store.example/?id=x"}});
    ASSERT_TRUE(shows("btnCloseMigration"));
    EXPECT_EQ(textOf("contentLabel"), "We have moved");
    profile().fbId = "4 2";
    tap("btnCollect");
    // The link has a query already, so the referrer joins it with an ampersand. Its value,
    // uid=p1&fbid=4 2, is escaped as a whole: otherwise its own ampersand would end it early.
    EXPECT_TRUE(opened("https://store.example/?id=x&referrer=uid%3Dp1%26fbid%3D4%202"));
    tap("firstButton");  // back from the browser
    tap("btnCloseMigration");

    // Here the package is the one that is running, so there is nowhere to move to and the reward
    // itself is offered.
    afterLogin({{"packageName", Options::text("packageName")}});
    ASSERT_TRUE(shows("btnCollect"));
    EXPECT_TRUE(ui().ExistsUI<SystemRewardController>());
}

TEST_F(AccountPopupTest, TheRatingIsAskedForOnceADayUntilItIsGiven) {
    ASSERT_TRUE(asksForRating());
    tap("btnLater");
    EXPECT_FALSE(asksForRating());

    Clock::shiftUtc(Realm::dayMs);
    // When the phone can't ask for the review, the store page opens in its place. That counts as
    // given too: a day later the question stays away.
    Options::set("phone.review", "requestFails");
    ASSERT_TRUE(asksForRating());
    tap("btnRate");
    EXPECT_TRUE(opened(Options::text("links.googleplayUrl")));
    EXPECT_FALSE(Object::findShown("btnRate"));

    Clock::shiftUtc(Realm::dayMs);
    EXPECT_FALSE(asksForRating());
}

TEST_F(AccountPopupTest, FeedbackReachesThePlayersRecord) {
    ContactNoticeController::CreateAndPopup("declined", "spins1");
    play(1);
    tap("btnFeedback");
    // Blanks alone count as empty: the form warns and sends nothing, as the single request counted
    // below confirms.
    write("contentInput", "  ");
    tap("btnSubmit");
    EXPECT_TRUE(Object::findShown("warningNode"));

    // Quotes, braces and an emoji must reach the record unchanged, while the blanks around both
    // texts are cut off.
    write("contentInput", " It \"broke\" {0} 🦜 ");
    write("emailInput", "a@example.com ");
    play(1.5);
    tap("btnSubmit");
    ASSERT_TRUE(until([&] { return server.requests("giveFeedback").size() == 1; }));
    EXPECT_THAT(popups(), IsEmpty());
    onServer([](Player& player, Realm&) {
        Json kept = player.more["feedback"][0];
        // The time differs from run to run, so it is taken out before the rest is compared as a
        // whole.
        kept.erase("time");
        EXPECT_EQ(kept, (Json{{"content", "It \"broke\" {0} 🦜"},
                              {"email", "a@example.com"},
                              {"reason", "declined"},
                              {"productId", "spins1"}}));
    });
}

// Built on GameTest, since MenuTest would have logged in before the setting could be made. Two
// seconds without an answer must leave the player at the login.
TEST_F(GameTest, ANewPlayerInTheEuConsentsFirst) {
    server.with([](Realm& realm) { realm.settings["eu"] = true; });
    AppLoader::Load();
    ASSERT_TRUE(tapsGuest() && sees("btnTerm"));
    play(2);
    EXPECT_EQ(Scenes::active(), "LoginScene");
    EXPECT_TRUE(command("tap btnYes") && reachesGame());
}
