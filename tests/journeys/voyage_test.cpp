/*
 * Plays the voyages through the client, from the ticket or the poster to the loot on the island.
 * boards() starts the game past the guides, nextIs() rigs the cups on the server, cupsWait() and
 * picks() play a stage, and collectsLoot() takes the reward after the return. The client has a
 * stage's item drawn before the player picks, so the cups must be rigged one stage ahead. Other
 * cases lose, delay or spoil replies and check that the voyage goes on or ends in order.
 */
#include "game/activities/voyage/deck/voyage_reward_board_controller.h"
#include "game/activities/voyage/deck/voyage_ui_controller.h"
#include "game/activities/voyage/voyage_holders.h"
#include "game/activities/voyage/voyage_treasure_activity.h"
#include "game/activities/voyage/voyage_treasure_revive_controller.h"
#include "game/data/records/product.h"
#include "game/ui/guide/guide_util.h"
#include "tests/journeys/journey_test.h"

// It must stand outside the unnamed namespace, where the same line would declare another function,
// local to these tests.
Flow<Then> checkVOTNormal(CheckRun&);

namespace {

class VoyageTest : public JourneyTest {
protected:
    [[nodiscard]] bool boards(const std::string& name) {
        if (!startsWith(name)) return false;
        GuideUtil::SetGuideFinished(GuideStep::VoyageStart);
        GuideUtil::SetGuideFinished(GuideStep::VoyageGemStart);
        return true;
    }
    // The server's gift reaches the client by no reply, so the same ticket is put into the
    // client's profile by hand.
    void winTicket(int id) {
        Shared<Item> ticket;
        onServer([&](Player& player, Realm& realm) {
            ticket = realm.give(player, Item(ItemType::ItemToActivity, 1, id));
        });
        KProfileManager::Instance().addItemToActivity(ticket);
    }
    // While cups wait, their item is drawn already, so what is set then lies on the next stage: a
    // clown set at stage 1 is met at stage 2. Stage 0 has to be set before the scene is entered.
    void nextIs(ItemType type, int count = 0, int id = 0) {
        onRecord(
            [=](ActivityData& voyage) { voyage.items.assign(4, std::make_shared<Item>(type, count, id)); });
    }
    [[nodiscard]] static bool cupsWait() {
        return until([] {
            const auto deck = ui().FindUI<VoyageUIController>();
            return deck && deck->canLeaveScene();
        });
    }
    // The cup that stands furthest in front, or the one behind it.
    [[nodiscard]] static bool picks(bool front = true) {
        if (!cupsWait()) return false;
        const auto cups = ui().object().allInChildren<VoyageDiceItemHelper>();
        // After a revival the clown's cup, the one in front, stays open and takes no second pick;
        // then the cup behind it is needed.
        return tapPlaceOf(*cups.at(front ? 3 : 1)->object().findBelow("btnCup"));
    }
    // The test must listen to VoyageOver beforehand, or the loop runs out after 40 tries and
    // fails. Boxes and chests that come between the rewards have no collect button and are tapped
    // away.
    [[nodiscard]] bool collectsLoot() {
        if (!comesTo("Player") || !sees("VoyageMultiRewardController000")) return false;
        pass(1.5);
        for (int tries = 0; tries < 40 && std::ranges::count(heard, "VoyageOver") == 0; ++tries) {
            if (!tap("btnCollect")) tapAnything();
            pass(1);
        }
        return std::ranges::count(heard, "VoyageOver") > 0;
    }
};

TEST_F(VoyageTest, ThePlayerPaysTheClownAndLeavesWithWhatTheyHavePicked) {
    ASSERT_TRUE(boards("voyage"));
    listenTo({EventKeys::StartSwitchIsland, EventKeys::OnExitVoyageScene, EventKeys::VoyageOver});
    const auto spins = profile().spins;
    nextIs(ItemType::Spins, 5);
    VoyageTreasureActivity::getVoyageTreasureActivity()->onEntranceClicked();
    ASSERT_TRUE(taps("btnGo") && cupsWait());
    ASSERT_TRUE(tap("quitButton"));
    EXPECT_FALSE(shows("VoyageConfirmController")) << "on the first stage";

    // Stage 0 waits with its five spins, so the clown goes to stage 1: the first pick wins, the
    // second meets him.
    nextIs(ItemType::None);
    ASSERT_TRUE(picks() && picks());
    pass(1.2);
    look("voyage_clown");
    ASSERT_TRUE(sees("btnPlayOn"));
    pass(1);
    look("voyage_revive");
    nextIs(ItemType::Spins, 7);
    // The server books the revival but its answer is lost. After the notice the client asks again
    // and gets the same answer.
    server.misbehave({GameServer::Fault::Drop}, "reviveVoyage");
    ASSERT_TRUE(tap("btnPlayOn") && confirmsNotice() && cupsWait());
    ASSERT_TRUE(picks() && cupsWait()) << "the clown's cup stays open";
    relogin();
    ASSERT_TRUE(tap("quitButton") && taps("btnPlayOn"));
    ASSERT_TRUE(picks(false) && cupsWait());
    look("voyage_deck");

    ASSERT_TRUE(tap("quitButton") && sees("btnGiveUp"));
    pass(1);
    look("voyage_leave");
    EXPECT_THAT(textOf("tipLabel"), HasSubstr("2 stages"));
    ASSERT_TRUE(tap("btnGiveUp") && opens("VoyageMultiRewardController"));
    // The login falls between leaving and collecting, and the loot must outlast it: five spins
    // from stage 0 and seven from stage 1 make the twelve below.
    relogin();
    ASSERT_TRUE(collectsLoot());
    EXPECT_EQ(profile().spins, spins + 12);
    expectTotalsOfServer();
    EXPECT_THAT(heard, ElementsAre("OnExitVoyageScene", "VoyageOver")) << "and no curtain";
    EXPECT_FALSE(VoyageTreasureActivity::getVoyageTreasureActivity());
}

TEST_F(VoyageTest, ARunThatWasBrokenOffBeforeTheClownIsOfferedAgain) {
    ASSERT_TRUE(boards("voyage_gem"));
    onRecord([](ActivityData& voyage) {
        // A run that stands before the clown on stage 6, with seven rewards at stake and a price
        // of 300 gems.
        voyage.stage = 6, voyage.lastItemIndex = 2, voyage.reviveGems = 300;
        for (ItemType type :
             {ItemType::Coin, ItemType::Spins, ItemType::Gem, ItemType::PetExp, ItemType::PetFoodComm})
            voyage.rewardItems.push_back(std::make_shared<Item>(type, 25));
        for (int box : {2, 3}) voyage.rewardItems.push_back(std::make_shared<Item>(ItemType::Box, 1, box));
    });
    events().resetNormalVoyage();
    relogin();
    runStep(LoginCheck::VoyageTreasure);
    pass(1);
    look("voyage_archive");
    ASSERT_TRUE(tap("btnPlayOn") && comesTo("Voyage") && sees("offerNode"));
    pass(3);
    look("voyage_gem_revive");
    EXPECT_EQ(textOf("gemLabel"), "500");

    ASSERT_TRUE(tap("btnPlayOn"));
    pass(1);
    // The back key closes only the store and leads back to the clown, where giving up is still
    // possible.
    ASSERT_TRUE(shows("StoreVotGemController") && command("key back"));
    pass(1);
    ASSERT_TRUE(tap("btnGiveUp"));
    pass(1);
    look("voyage_give_up");
    ASSERT_TRUE(tap("btnGiveUp") && comesTo("Player"));
    // Giving up to the clown is reason 3, which pays nothing, so no loot may pop up on the island.
    EXPECT_EQ(server.requests("quitVoyageGem").at(0)["reason"], 3);
    EXPECT_EQ(ui().PopupCount(), 0);
}

TEST_F(VoyageTest, ATicketStartsAVoyageThatEndsWithItsTreasure) {
    ASSERT_TRUE(boards("none"));
    listenTo({EventKeys::VoyageOver});
    winTicket(1801);
    server.alter([](Json& reply) { reply["activityData"][0]["stage"] = 19; }, "joinActivity");
    events().itemJoinActivity(true);
    ASSERT_TRUE(comesTo("Voyage"));
    // The altered reply moved only the client to stage 19. The server's record has to follow, or
    // the two would play different stages.
    onRecord([](ActivityData& voyage) { voyage.stage = 19; });
    nextIs(ItemType::Spins, 9);
    ASSERT_TRUE(cupsWait());
    look("voyage_golden");
    ASSERT_TRUE(picks() && sees("btnExit"));
    pass(1);
    look("voyage_final");
    ASSERT_TRUE(tap("btnExit") && collectsLoot());
    expectTotalsOfServer();
}

TEST_F(VoyageTest, TheGemVoyageIsSailedToItsEndPastClownsPaidWithAnAdAndWithBoughtGems) {
    Options::set("ads.answer", "watch");
    Options::set("billing.answer", "pay");
    ASSERT_TRUE(boards("voyage_gem"));
    listenTo({EventKeys::VoyageOver});
    // Both sides are set to zero, since the client keeps its own count of the gems. Neither
    // revival can then be paid from savings.
    onServer([](Player& player, Realm&) { player.gems = 0; });
    KProfileManager::Instance().SetGems(0);
    nextIs(ItemType::Spins, 1);
    VoyageTreasureActivity::enterVoygeTreasure(false);
    ASSERT_TRUE(cupsWait() && taps("lastStage"));
    pass(1);
    look("voyage_grand_prize");
    pass(2);
    ASSERT_TRUE(taps("BtnInfo"));
    pass(1.5);
    look("voyage_rules");
    ASSERT_TRUE(tap("btnGotIt"));
    pass(1);
    for (int stage = 0; stage < 10; ++stage) {
        ASSERT_TRUE(cupsWait()) << stage;
        const bool meetsClown = stage == 2 || stage == 6;
        if (meetsClown) {
            ASSERT_TRUE(picks() && sees("btnPlayOn"));
            // The revival draws anew, so the prize must be in place before the ad or the payment
            // is chosen.
            nextIs(ItemType::Spins, 1);
            pass(1.5);
            EXPECT_EQ(Object::findShown("adNode") != nullptr, stage == 2) << "one ad a run";
            if (stage == 2) look("voyage_ad_revive");
            if (stage == 6)
                ASSERT_TRUE(taps("btnBuy") && taps("collectButton") &&
                            until([] { return ui().PopupCount() == 1; }));
            ASSERT_TRUE(taps(stage == 2 ? "adNode" : "btnPlayOn") && cupsWait()) << state();
        }
        // The clowns are set at 1 and 5 to be met at 2 and 6. Stage 9 is the last and has no next
        // one to rig.
        if (stage < 9) nextIs(stage == 1 || stage == 5 ? ItemType::None : ItemType::Spins, 1);
        ASSERT_TRUE(picks(!meetsClown));
    }
    ASSERT_TRUE(taps("btnExit") && collectsLoot());
    expectTotalsOfServer();
    onServer([](Player& player, Realm&) { EXPECT_EQ(profile().gems, player.gems); });
}

TEST_F(VoyageTest, CoinsThatTheClownAsksForCanBeBoughtThoughTheyComeLate) {
    Options::set("billing.answer", "pay");
    server.with([](Realm& realm) { realm.settings["offers"] = "all"; });
    ASSERT_TRUE(boards("voyage"));
    onServer([](Player& player, Realm&) { player.coins = 1; });
    KProfileManager::Instance().SetCoins(1);
    VoyageTreasureActivity::enterVoygeTreasure(false);
    ASSERT_TRUE(cupsWait());
    nextIs(ItemType::None);
    ASSERT_TRUE(picks() && picks() && taps("btnPlayOn") && opens("ReplenishController"));
    // The check of the purchase is held up, so the player first gets a notice, and the coins
    // arrive afterwards while the clown still waits.
    server.misbehave({GameServer::Fault::Delay, 12}, "verifyPurchase");
    ASSERT_TRUE(taps("buyButton") && confirmsNotice());
    ASSERT_TRUE(taps("collectButton") && until([] { return ui().PopupCount() == 1; })) << state();
    nextIs(ItemType::Spins, 1);
    ASSERT_TRUE(taps("btnPlayOn") && cupsWait()) << state();
    expectTotalsOfServer();
}

TEST_F(VoyageTest, WhoClosesThePosterInAnyWayHasTheRestOfTheLogin) {
    ASSERT_TRUE(boards("voyage"));
    for (const char* way : {"key back", "tap btnClose"}) {
        std::optional<Then> then;
        // The result goes in as a parameter and not as a capture: captures live in the lambda
        // object, which is gone after this statement, while the coroutine is still waiting for the
        // poster to close.
        run(nobody, [](std::optional<Then>& then) -> Flow<> {
            CheckRun login;
            then = co_await checkVOTNormal(login);
        }(then));
        ASSERT_TRUE(opens("VoyageIntroduceController"));
        pass(1);
        ASSERT_TRUE(command(way));
        pass(1);
        EXPECT_EQ(then, Then::GoOn) << way;
    }
}

TEST_F(VoyageTest, AJoinThatNeverComesLeadsBackToTheIsland) {
    ASSERT_TRUE(boards("none"));
    listenTo({EventKeys::VoyageOver});
    winTicket(2501);
    // Nine refusals, so that asking again does not help either. Only the type of the reply is
    // kept.
    server.alter([](Json& reply) { reply = {{"type", reply["type"]}, {"errorCode", 3}}; }, "joinActivity", 9);
    events().itemJoinActivity(true);
    pass(5);
    look("voyage_loading");
    ASSERT_TRUE(confirmsNotice() && until([&] { return !heard.empty(); }) && comesTo("Player"));
}

TEST_F(VoyageTest, AFailedDrawIsAskedForAgainAndEndsNoVoyage) {
    ASSERT_TRUE(boards("voyage"));
    nextIs(ItemType::Spins, 1);
    VoyageTreasureActivity::enterVoygeTreasure(false);
    ASSERT_TRUE(cupsWait());
    nextIs(ItemType::Spins, 1);
    // One draw without its item is asked for again unnoticed. Two refusals in a row, further down,
    // bring the notice and the way back to the island, but the voyage stays open and can be
    // entered again.
    server.alter([](Json& reply) { reply.erase("item"); }, "openDiceCup");
    ASSERT_TRUE(picks() && picks() && cupsWait());

    server.alter([](Json& reply) { reply = {{"type", reply["type"]}, {"errorCode", 3}}; }, "openDiceCup", 2);
    ASSERT_TRUE(picks() && picks() && confirmsNotice() && comesTo("Player"));
    pass(3);
    const auto voyage = VoyageTreasureActivity::getVoyageTreasureActivity();
    EXPECT_TRUE(voyage && voyage->isOpen());
    ASSERT_TRUE(VoyageTreasureActivity::enterVoygeTreasure(false) && cupsWait());
}

TEST(VoyageLayout, TheBoardFillsRowsOfFiveAndTheOfferMakesUpWhatIsMissing) {
    // Places are 105 apart and rows 90. A single short row is centred, so the first of three
    // stands at -105. With seven, the second row keeps the columns of the full one: index 6 is its
    // second place, again at -105.
    EXPECT_EQ(VoyageRewardBoardController::getItemPos(0, 3), Vec3(-105, 0, 0));
    EXPECT_EQ(VoyageRewardBoardController::getItemPos(4, 7), Vec3(210, 0, 0));
    EXPECT_EQ(VoyageRewardBoardController::getItemPos(6, 7), Vec3(-105, 90, 0));

    List<Shared<Product>> products;
    for (int gems : {100, 500, 1200})
        products.emplace_back(std::make_shared<Product>())
            ->items.push_back(std::make_shared<Item>(ItemType::Gem, gems));
    // The offer is the smallest pack that covers the need: 100 for 50, and 500 for 300. If none
    // does, as with 5000, it is the largest.
    for (const auto& [missing, offered] : {std::pair{50, 0}, {300, 1}, {5000, 2}})
        EXPECT_EQ(VoyageTreasureReviveController::recommend(products, missing), products[offered]);
}

}  // namespace
