/*
 * Checks how the reward popups arrange, merge and pay their items, and what becomes of a claim
 * whose reply is lost, late or refused. A claim goes from the collect button to the server, whose
 * reply the test prepares beforehand, and comes back as coins in the profile and one callback.
 * Tests note the coins before the popup opens and compare afterwards, so paying twice shows as
 * well as not paying. Waits of 10.5 seconds are there to outlast the time-out of a request.
 */
#include "game/activities/token_wheel/token_wheel_reward_controller.h"
#include "game/rewards/popups/voyage_multi_reward_controller.h"
#include "server/route.h"
#include "tests/rewards/rewards_test.h"

namespace {

class GridPopupTest : public RewardsTest {
protected:
    // The button has to be on the screen already, which is why tests play about a second first.
    static void collect() { tapAt(Object::findShown("btnCollect")->worldPosition()); }
    void answerClaim(Json with) {
        server.alter(
            [with](Json& reply) {
                reply = with;
                // The line above replaces the whole reply, its type included, so the type is set
                // again.
                reply["type"] = "S2CClaimTokenWheel";
            },
            "claimTokenWheel");
    }
};

TEST_F(GridPopupTest, SevenSubRewardsStandInTwoRowsAndWaitASecond) {
    SubRewardController::createAndPopup(mixed(7), counted());
    play(0.9);
    // Too early: a tap within the first second must not close the popup.
    tapAt();
    play(1);
    ASSERT_EQ(calls, 0);
    // Four above and three centred below, 152 apart. The last cell, in the lower row, is also
    // smaller: 0.72 against 0.8.
    EXPECT_EQ(placesOf<RewardItemBigController>(shelf()),
              (Places{{-228, 64}, {-76, 64}, {76, 64}, {228, 64}, {-152, -64}, {0, -64}, {152, -64}}));
    const auto cells = shelf().allInChildren<RewardItemBigController>();
    EXPECT_FLOAT_EQ(cells[0]->object().scale().x, 0.8f);
    EXPECT_FLOAT_EQ(cells[6]->object().scale().x, 0.72f);

    tapAt();
    tapAt();
    play(0.5);
    EXPECT_EQ(calls, 1);
}

TEST_F(GridPopupTest, AWholeBagIsReadAtAGlance) {
    Items bag;
    // The even places give tokens of id 0 (nine times 2, so 18) and id 2 (eight times 2, so 16).
    // The odd ones are spins with ids 1 and 3, which are added up regardless of id: 17 times 2 is
    // 34. Cells keep the order in which their kinds first appear.
    for (int i = 0; i < 34; ++i)
        bag.push_back(item(i % 2 ? ItemType::Spins : ItemType::JIGSAW_TOKEN, 2, i % 4));
    SubRewardController::createAndPopup(bag, {});
    play(1.5);
    const auto cells = shelf().allInChildren<RewardItemBigController>();
    ASSERT_EQ(cells.size(), 3u);
    EXPECT_EQ(textOf(cells[0]->object(), "rewardLabel"), "18");
    EXPECT_EQ(textOf(cells[1]->object(), "rewardLabel"), "34");
    ui().CloseUI<SubRewardController>();
    play(1);

    // What can't be added up takes more columns before it gets smaller.
    SubRewardController::createAndPopup(Items(std::vector(20, item(ItemType::WildCard))), {});
    play(1.5);
    const auto many = shelf().allInChildren<RewardItemBigController>();
    ASSERT_EQ(many.size(), 20u);
    EXPECT_GT(many[0]->object().scale().x, 0.6f);
}

TEST_F(GridPopupTest, SeveralRewardsAreMergedAndPaidOnceHoweverThePopupEnds) {
    const Items won = {coins(100), nullptr, item(ItemType::Spins, 5), coins(50),
                       item(ItemType::Card, 1, 101)};
    // Once by the button and once by closing the popup from outside. Both have to pay the 150
    // coins.
    for (bool collected : {true, false}) {
        const int64_t before = profile().coins;
        calls = 0;
        VoyageMultiRewardController::createAndPopup(won, {}, counted(), "test");
        play(1.1);
        EXPECT_EQ(placesOf<RewardItemBigController>(shelf()), (Places{{-133, 0}, {133, 0}}));
        if (collected) collect();
        else ui().CloseUI<VoyageMultiRewardController>();
        play(6);
        EXPECT_EQ(profile().coins, before + 150);
        EXPECT_EQ(calls, 1);
    }
    // Merging must work on copies. If it had raised this item to 150, the second round would have
    // paid 200.
    EXPECT_EQ(won[0]->itemCount, 100);
}

TEST_F(GridPopupTest, AClaimCanBeTriedAgainAfterATimeOutAndPaysWhatTheServerSays) {
    const int64_t before = profile().coins;
    // The popup shows 1 coin while the server will grant 500, so the sum tells which of the two is
    // paid.
    TokenWheelRewardController::createAndPopup(7, {coins(1)}, counted(), "test");
    play(1.1);
    server.misbehave({GameServer::Fault::Drop}, "claimTokenWheel");
    collect();
    // A second press while the first request is under way must not send another.
    collect();
    ASSERT_TRUE(until([&] { return server.requests("claimTokenWheel").size() == 1; }));
    play(10.5);
    ASSERT_TRUE(confirmsNotice());
    play(0.5);

    answerClaim({{"items", Json::array({coins(500)->ToJson()})}});
    collect();
    ASSERT_TRUE(until([&] { return calls == 1; }));
    EXPECT_EQ(profile().coins, before + 500);
    // The lost request and the one sent after the notice.
    EXPECT_EQ(server.requests("claimTokenWheel").size(), 2u);
}

TEST_F(GridPopupTest, WhoLeavesAfterATimeOutGetsTheRewardOnceThoughATotalHasToldIt) {
    const int64_t before = profile().coins;
    TokenWheelRewardController::createAndPopup(7, {coins(500)}, counted(), "test");
    play(1.1);
    // Two requests are lost: the one from the button and the first one repeated after the popup
    // has gone. The third is answered.
    server.misbehave({GameServer::Fault::Drop}, "claimTokenWheel", 2);
    collect();
    play(10.5);
    ASSERT_TRUE(confirmsNotice());
    // Both sides already have the 500 in their totals while the claim is still open. The late
    // reply lists them again, and they must not be added a second time.
    KProfileManager::Instance().SetCoins(before + 500);
    onServer([](Player& player, Realm&) { player.coins += 500; });
    ui().FindUI<TokenWheelRewardController>()->DestroySelf();
    play(10.5);
    // Without the popup a further time-out has to pass in silence.
    EXPECT_EQ(notice(), "") << "whatever else the player does by now";
    answerClaim({{"items", Json::array({coins(500)->ToJson()})}});
    play(10);
    EXPECT_EQ(server.requests("claimTokenWheel").size(), 3u);
    EXPECT_EQ(profile().coins, before + 500);
}

TEST_F(GridPopupTest, AClaimArrivesWhenItsPopupIsGone) {
    const int64_t before = profile().coins;
    TokenWheelRewardController::createAndPopup(7, {coins(500)}, counted(), "test");
    play(1.1);
    answerClaim({{"items", Json::array({coins(500)->ToJson()})}});
    // Called directly and followed at once by the end of the popup, with no frame between, so the
    // reply can't find it open.
    ui().FindUI<TokenWheelRewardController>()->onClickCollect();
    ui().FindUI<TokenWheelRewardController>()->DestroySelf();
    EXPECT_TRUE(until([&] { return profile().coins == before + 500; }));
    EXPECT_EQ(calls, 1);
}

TEST_F(GridPopupTest, ARefusedClaimTellsWhyAndCloses) {
    TokenWheelRewardController::createAndPopup(7, {coins()}, counted(), "test");
    play(1.1);
    answerClaim(failure(1));
    collect();
    ASSERT_TRUE(confirmsNotice());
    // The callback comes after a refusal too, once the player has confirmed the notice.
    EXPECT_TRUE(until([&] { return calls == 1; }));
}

}  // namespace
