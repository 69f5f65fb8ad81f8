/*
 * Works the testers' panel as a tester would: fill in a field, choose from a list, press a button
 * and read the result line. The panel refuses malformed input by itself; what passes goes to the
 * server, and the tests check the effect there, in the game, or on both sides. Some orders reach
 * the game with a new login, so those tests restart or reconnect before they look. The last tests
 * make sure that neither a server that isn't for testers nor an ordinary player gives anything
 * away.
 */
#include "engine/platform/input.h"
#include "game/activities/activity_manager.h"
#include "game/data/records/activity_type.h"
#include "game/menu/testers/gm_panel.h"
#include "game/social/gifts_manager.h"
#include "game/social/social_reward_manager.h"
#include "game/ui/guide/guide_util.h"
#include "server/route.h"
#include "tests/menu/menu_test.h"

namespace {

class TestersTest : public MenuTest {
protected:
    explicit TestersTest(int island = 2) : MenuTest(island) {}

    // Both the game and the server have to be set for testers, and that before the login in
    // MenuTest::SetUp. Tests start with the panel open.
    void SetUp() override {
        Options::set("testers", true);
        server.with([](Realm& realm) { realm.settings["testers"] = true; });
        MenuTest::SetUp();
        tap("DebugRoot/Button");
    }

    // Presses a button wherever the list has it, and returns the result line.
    static std::string press(std::string_view button, std::string input = "") {
        // The input is written at each press, so the default clears what an earlier one left
        // behind. The click goes straight to the button, which therefore needs no scrolling into
        // reach.
        write("inputField", std::move(input));
        Object::findShown(button)->get<Button>()->pointerClick({});
        // Some buttons close the panel and with it the result line. That ends the wait too, and
        // reads as "closed".
        until([] { return !Object::findShown("tipText") || !textOf("tipText").empty(); });
        return Object::findShown("tipText") ? textOf("tipText") : "closed";
    }
    static void choose(std::string_view dropdown, int index) {
        Object::findShown(dropdown)->get<Dropdown>()->set(index);
    }
    static std::string setItem(int choice, std::string number) {
        choose("itemChoice", choice);
        write("numField", std::move(number));
        return press("btnItemNum");
    }

    const std::string succeeded = "Succeeded!", failed = "<color=#E02020>Failed!</color>",
                      invalid = "params is invalid";
};

// On an island that has every feature.
struct LaterTestersTest : TestersTest {
    LaterTestersTest() : TestersTest(4) {}

    // A restart takes the panel away, so it is opened again for the next press.
    void restart() {
        press("OnRestart");
        ASSERT_TRUE(comesBackAsGuest());
        settle();
        tap("DebugRoot/Button");
    }
};

}  // namespace

TEST_F(TestersTest, SetsWhatThePlayerHasOnBothSides) {
    // Pairs of what to set and how much, with 2 for spins, 0 for coins and 1 for shields. The
    // 9000000000 coins don't fit into 32 bits and must still arrive whole on both sides.
    const std::pair<int, const char*> wishes[] = {{2, "40"}, {2, "50"}, {0, "9000000000"},
                                                  {0, "5"},  {1, "5"},  {1, "1"}};
    for (const auto& [choice, number] : wishes) {
        EXPECT_EQ(setItem(choice, number), succeeded);
        expectSameAsServer();
    }
    // Spins were last set to 50; the two shields too many came back as one spin apiece, which
    // makes 52.
    EXPECT_EQ(profile().spins, 52) << "two shields found no place";
    EXPECT_EQ(profile().coins, 5);

    // The number that was good for coins is too large for spins, which are kept in 32 bits. The
    // count of requests proves that the game stopped these four itself.
    for (const char* number : {"many", "-1", "9000000000", "1.5"})
        EXPECT_EQ(setItem(2, number), invalid) << number;
    EXPECT_EQ(server.requests("debugItemNum").size(), std::size(wishes));
}

TEST_F(TestersTest, TheCommandLine) {
    // Commands are understood in capitals and small letters alike.
    EXPECT_EQ(press("btnCommand", "IdFa"), "IDFA=editor_idfa");
    // Zero is no bound for nan, since a comparison with it is false: it has to be refused as such.
    for (const char* line : {"timescale fast", "timescale -1", "timescale nan"})
        EXPECT_EQ(press("btnCommand", line), invalid);
    EXPECT_EQ(press("onSetActivity"), "need input params");
    for (const char* input : {"a,1", "a,1,x", "a,1,2,3"}) EXPECT_EQ(press("onSetActivity", input), invalid);
    // Up to here everything was answered inside the game.
    EXPECT_THAT(server.requests("debugCommon"), IsEmpty());

    EXPECT_EQ(press("btnCommand", "make coffee"), failed);
    EXPECT_EQ(press("btnCommand", "timescale 0.5"), succeeded);
    EXPECT_EQ(Clock::scale(), 0.5f);
    // The scale belongs to the clock and not to the test, so it is put back to full speed.
    Clock::setScale(1);
}

TEST_F(TestersTest, OrdersTheNextSpinAndAnAttack) {
    const std::pair<int, ItemType> spins[] = {{1, ItemType::Attack},
                                              {2, ItemType::Raid},
                                              {3, ItemType::Coin},
                                              {4, ItemType::Spins},
                                              {5, ItemType::Shield}};
    // The order is made through the panel, but the spin is asked of the server's route directly.
    // That leaves out the slot and its animations.
    for (const auto& [choice, wins] : spins) {
        choose("spinChoice", choice);
        EXPECT_EQ(press("btnSpinResult"), succeeded);
        onServer([wins = wins](Player& player, Realm& realm) {
            const Json body{{"bet", 1}};
            Request spin{player, body, realm};
            EXPECT_EQ(Route::answer("logic.slotsHandler.spin", spin)["spinResult"]["item"]["itemType"],
                      int(wins));
        });
    }

    choose("buildingChoice", 1);
    EXPECT_EQ(press("btnBeAttack"), failed) << "nothing stands there";
    // Gives the attack something to hit, and takes away the shields that could stop it.
    onServer([](Player& player, Realm&) {
        player.island->buildings[1] = 2;
        player.shields = 0;
    });
    EXPECT_EQ(press("btnBeAttack"), succeeded);
    // The attack happens on the server. The reconnect brings it to the game, where the building's
    // 2 has become 12.
    press("onReconnect");
    EXPECT_TRUE(until([] { return play(0.1), profile().island->buildings[1] == 12; }));
}

// One step is taken back after all were finished. The two names below differ in their last
// letters: the Exp step must stay and the Egg step must go.
TEST_F(TestersTest, FinishesAndClearsTheTutorialAndThePlayer) {
    EXPECT_EQ(press("OnFinishAllGuide"), succeeded);
    EXPECT_TRUE(GuideUtil::IsGuideFinished(GuideStep::PetClickEgg));
    EXPECT_EQ(press("onClearGuideStep", "PetClickEgg"), succeeded);
    onServer([](Player& player, Realm&) {
        EXPECT_THAT(player.finishedGuides, Contains("guide_PetClickExp"));
        EXPECT_THAT(player.finishedGuides, Not(Contains("guide_PetClickEgg")));
    });

    // Another player's id is refused; without one the panel clears the player who is logged in,
    // who then comes back as p2.
    EXPECT_EQ(press("OnClearArchive", "bot1"), failed);
    EXPECT_EQ(press("OnClearArchive"), succeeded);
    press("OnRestart");
    ASSERT_TRUE(comesBackAsGuest());
    EXPECT_EQ(profile()._id, "p2");
}

// The orders change the server, and the game learns of the events with the login, hence the
// restart in the middle. A pass count can't be set before the pass is open, so the same press
// fails first and succeeds later.
TEST_F(LaterTestersTest, OpensEventsAndOffersAndReachesIntoThem) {
    EXPECT_EQ(press("onSetActivity", "no_such_event,0,600"), failed);
    EXPECT_EQ(press("onSetBattlePassCount", "40"), failed) << "no pass is open";
    for (std::string event : {"battle_pass", "skerrin_quest", "gem_shop", "lucky_bubble"})
        EXPECT_EQ(press("onSetActivity", event + ",0,600"), succeeded);
    EXPECT_EQ(press("onSetSpecialOffer", "party_pack,0,600"), succeeded);
    restart();
    for (int type : {ActivityType::BATTLE_PASS, ActivityType::GEM_SHOP, ActivityType::SPECIAL_OFFER})
        EXPECT_TRUE(ActivityManager::Instance().getActivityByType(type)) << type;

    EXPECT_EQ(press("onSetBattlePassCount", "40"), succeeded);
    EXPECT_EQ(press("onSetZezizoResult"), succeeded);
    EXPECT_EQ(press("testBuyGemShop", "gemshop.spins,1"), succeeded);
    EXPECT_EQ(press("onClearActivity"), succeeded);
    // This one closes the panel and shows the bubbles in the game, so there is no result line to
    // read.
    EXPECT_EQ(press("onShowLuckyBubble"), "closed");
    EXPECT_EQ(Object::findShown("bubbleLayer")->children().size(), 9u);
}

TEST_F(LaterTestersTest, TheServerKnowsTheCommandOfEveryButton) {
    // Runs from top to bottom: pet 3 must be added before it can be deleted, and the pets are
    // cleared before either is given.
    const std::pair<const char*, const char*> buttons[] = {{"onClearCardSendCount", ""},
                                                           {"onClearDailyWheel", ""},
                                                           {"onClearDailyBonus", ""},
                                                           {"onDailyBonusNextDay", ""},
                                                           {"onClearAdWatchCount", ""},
                                                           {"onClearPetData", ""},
                                                           {"onAddPet", "2"},
                                                           {"onAddPet", "3"},
                                                           {"onDeletePet", "3"},
                                                           {"onSetPetFood", "7"},
                                                           {"onSetPetExp", "900"},
                                                           {"onSetPetFreeFoodCD", "60"}};
    for (const auto& [button, input] : buttons) EXPECT_EQ(press(button, input), succeeded) << button;
    onServer([](Player& player, Realm&) {
        EXPECT_TRUE(player.pets.contains(2) && !player.pets.contains(3));
        EXPECT_EQ(player.petFoodComm, 7);
        EXPECT_EQ(player.petExp, 900);
    });

    // Fills the purse first, so that the purchase can't fail for want of coins.
    setItem(0, "900000000000");
    EXPECT_EQ(press("testBuyCardPack"), succeeded);
}

TEST_F(LaterTestersTest, EmptiesTheGiftBoxAndMakesFriends) {
    const auto gifts = [] { return GiftsManager::Instance().GiftsCount(); };
    // Without a gift at the start, an empty box at the end would prove nothing. The restart
    // fetches the box anew, so the server must have emptied it as well.
    ASSERT_GT(gifts(), 0);
    press("OnClearGifts");
    settle();
    restart();
    EXPECT_EQ(gifts(), 0);

    press("onAddFriend", "bot59");
    // The link is found although other words stand before it. Each of the two ways to a friend
    // makes one request.
    press("onInviteLink", "Join me! " + SocialRewardManager::inviteUrlPrefix() + "id=bot60");
    settle();
    EXPECT_EQ(server.requests("rewardNativeInviter").size(), 2u);
}

TEST_F(TestersTest, TheKeyTOpensTheNamePopupUnlessAFieldIsWritten) {
    play(3);
    // With the cursor in the field the key belongs to the text. Once the panel is closed, the same
    // key opens the popup.
    tap("inputField");
    ASSERT_TRUE(command("key t"));
    play(0.5);
    EXPECT_THAT(popups(), IsEmpty());
    tap("btnCloseTesters");
    ASSERT_TRUE(command("key t"));
    play(0.5);
    EXPECT_EQ(popups().size(), 1u);
}

TEST_F(TestersTest, AServerThatIsNotForTestersAnswersNothing) {
    // Changed after the login, so the panel is open in the game while the server already refuses.
    server.with([](Realm& realm) { realm.settings["testers"] = false; });
    const int32_t spins = profile().spins;
    choose("itemChoice", 2);
    write("numField", "999");
    tap("btnItemNum");
    // No answer comes, so the game is given eleven seconds to call the request failed.
    settle(11);
    EXPECT_EQ(textOf("tipText"), failed);
    EXPECT_EQ(profile().spins, spins);
    expectSameAsServer();
}

TEST_F(MenuTest, PlayersSeeNothingOfTheTestersPanel) {
    EXPECT_FALSE(Object::findShown("DebugRoot"));
    play(3);
    ASSERT_TRUE(command("key t"));
    play(1);
    EXPECT_THAT(popups(), IsEmpty());
}
