/*
 * Works the gift box, the friend list and the leaderboard by tapping their rows and buttons, then
 * compares what is shown with the client's managers and the server's state. Friend lists are
 * written on the server first, and the client is then told to update its own. Dropped or altered
 * replies are set up before the tap that sends the request, so that each test meets its fault at a
 * known point.
 */
#include "game/social/gifts_manager.h"
#include "game/social/people.h"
#include "tests/social/social_test.h"

namespace {

class Lists : public SocialTest {
protected:
    static GiftsManager& gifts() { return GiftsManager::Instance(); }
    // Replaces the whole list on the server, so friends not named in ids are gone. Without the
    // second call the client could go on showing the list it already has.
    void keepFriends(List<Str> ids) {
        onServer([&](Player& own, Realm&) { own.state<Friends>().native = ids; });
        FacebookManager::Instance().needUpdateFriend();
    }
};

TEST_F(Lists, TheQuickButtonClaimsOnceAndThenSends) {
    // Leaves room below the full amount, since with full spins the quick button makes no claim.
    setSpins(49);
    openFromMenu("btnGifts");
    picture("gifts");
    const int waiting = gifts().getGiftCount(ItemType::Spins);
    ASSERT_GE(waiting, 3);
    tap("quickButton");
    // Each waiting gift is worth one spin, and a single request claims them all. The same tap then
    // sends to five friends.
    EXPECT_EQ(player().Spins(), 49 + waiting);
    EXPECT_EQ(server.requests("claimGifts").size(), 1u);
    EXPECT_EQ(server.requests("sendGifts").at(0)["receiverIds"].size(), 5u);
    EXPECT_EQ(text("collectedLabel"), fmt::format("Spins collected today: {} / 100", waiting));
    EXPECT_FALSE(Object::findShown("quickButton")->get<Button>()->interactable);

    tap("tabCoins");
    tapInRow("coinsTableView", 0, "collectButton");
    tapInRow("coinsTableView", 0, "sendButton");
    picture("gifts_coins");
    // The second send comes from the single row. The quick button below must still make a third,
    // because its use on the spins tab doesn't count for this one.
    EXPECT_EQ(server.requests("sendGifts").size(), 2u);
    tap("quickButton");
    EXPECT_EQ(server.requests("sendGifts").size(), 3u) << "this tab's own turn";
    EXPECT_EQ(gifts().getGiftCount(ItemType::Coin), 0);
    tap("tabCards");
    picture("gifts_cards");
    tapInRow("cardsTableView", 1, "collectCardButton");
    EXPECT_EQ(gifts().getGiftCount(ItemType::Card), 0);
    onServer([](Player& own, Realm&) {
        EXPECT_EQ(writeValue(profile().cardData->cards), writeValue(own.cardData->cards));
    });
    expectSameAsServer();
}

TEST_F(Lists, WithFullSpinsTheQuickButtonOnlySends) {
    openFromMenu("btnGifts");
    // The spins were never lowered here, so one tap has to leave the gifts waiting and still send.
    tap("quickButton");
    EXPECT_THAT(server.requests("claimGifts"), IsEmpty());
    EXPECT_EQ(server.requests("sendGifts").size(), 1u);
    EXPECT_THAT(texts(), Contains(HasSubstr("Your spins are full")));
}

TEST_F(Lists, AClaimWithoutAnswerIsMadeAgainAndCountsWhenTheBoxIsClosed) {
    openFromMenu("btnGifts");
    tap("tabCoins");
    server.misbehave({Fault::Drop}, "claimGifts");
    tapInRow("coinsTableView", 0, "collectButton");
    rest(10);
    ASSERT_TRUE(confirmsNotice());
    rest();
    expectFreeToPlay();
    expectSameAsServer();

    const int64_t coins = player().Coins();
    ASSERT_TRUE(command("tap quickButton"));
    // Fired straight after the tap with no rest between, so the claim has to be counted although
    // its box is closing.
    fire(EventKeys::CloseGift);
    rest(2);
    EXPECT_GT(player().Coins(), coins);
    EXPECT_EQ(gifts().getGiftCount(ItemType::Coin), 0);
    expectSameAsServer();
}

TEST_F(Lists, BrokenGiftsArePassedOverAndThoseOfFormerFriendsDropped) {
    const auto spoil = [](Json& reply) {
        const Json spin = Item(ItemType::Spins, 1).ToJson(), ava{{"_id", "bot1"}};
        // Only id 5 is whole. The others are a null, a gift without an item, one without a sender,
        // one with an unknown card and one from somebody who isn't a friend. That last one, id 4,
        // must also be removed on the server.
        reply["gifts"] = {nullptr,
                          {{"id", 1}, {"sender", ava}},
                          {{"id", 2}, {"item", spin}},
                          {{"id", 3}, {"sender", ava}, {"item", Item(ItemType::Card, 1, 987654).ToJson()}},
                          {{"id", 4}, {"sender", {{"_id", "gone"}}}, {"item", spin}},
                          {{"id", 5}, {"sender", ava}, {"item", spin}}};
    };
    server.alter(spoil, "getGifts");
    openFromMenu("btnGifts");
    EXPECT_EQ(gifts().GiftsCount(), 1);
    EXPECT_THAT(server.requests("removeGifts").at(0)["giftIds"], Contains(4));

    // With bot1 no longer a friend, the fresh list has to replace the row of the gift that was
    // shown before.
    keepFriends({"bot2"});
    gifts().getGiftsList();
    rest();
    EXPECT_THAT(namesIn("spinsTableView"), ElementsAre("Bruno", "")) << "a new list refills the view";
}

TEST_F(Lists, RequestsStandOnTopAndAreAnsweredInPlace) {
    keepFriends({"bot1", "bot2", "bot3"});
    profile().stars = 999;
    EXPECT_EQ(FacebookManager::Instance().newFriendCount, 2);
    openFromMenu("btnFriends");
    picture("friends");
    // Two requests come first, then the player, whose 999 stars put them above the three friends.
    // The count of 5 is these six rows without the player's own.
    EXPECT_THAT(namesIn("tableView"), ElementsAre("Iris", "Hugo", "Player", "Chloe", "Bruno", "Ava"));
    EXPECT_EQ(text("countLabel"), "5/180");
    EXPECT_EQ(FacebookManager::Instance().newFriendCount, 0);

    tapInRow("tableView", 0, "btnAccept");
    tapInRow("tableView", 1, "btnRefuse");
    // Refusing Hugo takes his row away while Iris keeps hers, so row 2 is now Chloe, who is then
    // removed. On the server bot3 is gone and bot9 has been added.
    tapInRow("tableView", 2);
    picture("friend_tip");
    tap("btnRemove");
    ASSERT_TRUE(confirmsNotice());
    rest();
    EXPECT_THAT(namesIn("tableView"), ElementsAre("Iris", "Player", "Bruno", "Ava"));
    onServer([](Player& own, Realm&) {
        EXPECT_THAT(own.state<Friends>().native, ElementsAre("bot1", "bot2", "bot9"));
    });
}

TEST_F(Lists, AFriendWhoAcceptsWhileThePlayerIsOnIsCountedAndListed) {
    keepFriends({"bot1"});
    // Opening the list once loads it without bot2. The later opening therefore shows Bruno only if
    // the push made the client renew what it had.
    openFromMenu("btnFriends");
    closePopups();
    onServer([](Player& own, Realm& realm) {
        own.state<Friends>().native.push_back("bot2");
        const Json joined{{"player", {{"_id", "bot2"}}}, {"type", 0}, {"time", realm.now()}};
        realm.push(own._id, {{"type", "S2CPushGameMessage"}, {"gameMessage", joined}});
    });
    rest();
    EXPECT_EQ(FacebookManager::Instance().newFriendCount, 1);
    openFromMenu("btnFriends");
    EXPECT_THAT(namesIn("tableView"), Contains("Bruno"));
}

TEST_F(Lists, AfterAVisitTheListIsBackWhereItWas) {
    List<Str> many;
    // 51 friends, enough to scroll well away from the top. The names in view stand for the
    // position and must be the same after the visit.
    for (int i = 10; i <= 60; ++i) many.push_back(fmt::format("bot{}", i));
    keepFriends(many);
    openFromMenu("btnFriends");
    Object::findShown("tableView")->get<SimpleLoopScrollView>()->ScrollTo(20);
    const Texts before = namesIn("tableView");
    tapInRow("tableView", 3);
    tap("btnVisit");
    ASSERT_TRUE(comes([] { return state()["mode"] == "Visit"; }));
    rest(2);
    ASSERT_TRUE(command("tap btnClose") && shows("tableView"));
    rest(2);
    EXPECT_EQ(namesIn("tableView"), before);
}

TEST_F(Lists, EmptyPlacesInviteAndAFailedBoardFreesTheTabs) {
    keepFriends({"bot1", "bot2"});
    openFromMenu("btnLeaderboard");
    picture("board_friends");
    // Two friends and the player fill three rows, and four empty places bring the board to seven.
    // It is built without asking for getRank.
    EXPECT_THAT(namesIn("friendsBoard"), ElementsAre("Bruno", "Ava", "Player", "", "", "", ""));
    EXPECT_THAT(server.requests("getRank"), IsEmpty());

    server.misbehave({Fault::Drop}, "getRank");
    tap("tabCountry");
    rest(10);
    ASSERT_TRUE(confirmsNotice());
    rest();
    // One entry loses its player and must be left out, not shown as a row without a name.
    server.alter([](Json& reply) { reply["rankInfoList"][5].erase("player"); }, "getRank");
    tap("tabGlobal");
    picture("board_world");
    EXPECT_THAT(namesIn("globalBoard"), Not(Contains("")));

    // A visit without a target ends in a notice, after which the tabs must work again. Row 4 of
    // the friends board is one of the empty places, so it offers an invitation.
    server.alter([](Json& reply) { reply.erase("visitTarget"); }, "visitPlayerIsland");
    tapInRow("globalBoard", 1);
    ASSERT_TRUE(confirmsNotice());
    rest();
    tap("tabFriends");
    tapInRow("friendsBoard", 4, "btnInvite");
    EXPECT_TRUE(shows("btnLinkInvite"));
}

TEST_F(Lists, ColourTagsInANameAreLetters) {
    Text& label = Object::create("label").add<Text>();
    label.setText(shownName("<color=#FF0000>Bob</color>"));
    // Four vertices a letter make 16 letters. Taken as markup, the tags would vanish and the three
    // letters of Bob would give only 12 vertices.
    EXPECT_EQ(label.vertices().size(), 16 * 4u);
}

}  // namespace
