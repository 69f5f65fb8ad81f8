/*
 * Asks the server's routes directly, with no client between, as one player or another, and checks
 * the replies, the state of both sides and the pushes sent. Time passes only where a test skips
 * it, which is how daily limits and absences are tried. Several requests are made twice, because a
 * client may repeat one whose answer was lost and must not be paid again.
 */
#include "server/routes/islands.h"
#include "server/routes/social/friends.h"
#include "server/routes/targets.h"
#include "tests/server/realm_test.h"

using testing::Contains, testing::ElementsAre, testing::IsEmpty, testing::SizeIs;

namespace {

class SocialRoutes : public RealmTest {
protected:
    SocialRoutes() : RealmTest(3, {{"rivals", true}, {"testers", true}}) {
        // Keeps pushes by receiver in the order sent, so at(0) is the first one that player got.
        realm.onPush = [this](const std::string& to, const Json& push) { pushes[to].push_back(push); };
    }

    Json askAs(Player& who, const std::string& route, Json body = Json::object()) {
        Request request{who, body, realm};
        return Route::answer("logic.socialHandler." + route, request);
    }
    Json social(const std::string& route, Json body = Json::object()) { return askAs(player, route, body); }
    Json messages() { return ask("logic.logicHandler.getIslandMessages")["islandMessages"]; }
    Json rewards(Player& of) {
        const Json body = Json::object();
        Request request{of, body, realm};
        return Route::answer("logic.logicHandler.getRewards", request)["rewards"];
    }
    static int errorOf(const Json& reply) { return reply.value("errorCode", 0); }

    // The player names the other as inviter, which leaves a friend request from them, and then
    // accepts it. Both lists hold the friendship afterwards. The result is the realm's own player,
    // so changes to it are seen by later requests.
    Player& newFriend() {
        Player& other = realm.login({{"udid", "another phone"}});
        social("rewardNativeInviter", {{"inviterId", other._id}, {"isOldUser", 1}});
        social("handleNativeFriendReq", {{"nativeFriendRequestId", other._id}, {"handleType", 1}});
        return other;
    }
    Json send(const Str& to, ItemType kind, int64_t count = 1) {
        return social("sendGifts",
                      {{"receiverIds", Json::array({to})}, {"item", Item(kind, count).ToJson()}});
    }
    // Fetches the list anew each time and keeps the ids of one kind, from one sender if from is
    // given. Ids already claimed no longer appear.
    Json giftIds(Player& of, ItemType kind, const Str& from = {}) {
        Json ids = Json::array();
        for (const auto& gift : as<List<Shared<Gift>>>(askAs(of, "getGifts")["gifts"]))
            if (gift->item->itemType == kind && (from.empty() || gift->sender->_id == from))
                ids.push_back(gift->id);
        return ids;
    }

    std::map<std::string, std::vector<Json>> pushes;
};

TEST_F(SocialRoutes, FacebookBringsSixFriendsAndAnInvitedOneJoinsOnce) {
    EXPECT_THAT(social("getFriends")["friends"], SizeIs(5));
    EXPECT_THAT(social("getFriends")["nativeFriendRequests"], SizeIs(2));
    // The login adds a Facebook id to the same phone, and logIn() then takes up the player again
    // before the friends are counted.
    realm.login({{"udid", "phone"}, {"fbId", "1000"}});
    logIn();
    const auto friends = as<List<Shared<KPlayer>>>(social("getFriends")["friends"]);
    EXPECT_EQ(std::ranges::count(friends, SocialType::FacebookFriend, &KPlayer::socialType), 6);

    const std::size_t waiting = rewards(player).size();
    // An unknown id must not spoil the request, and the repeat must not add a second reward: the
    // list grows by one, for Ulla.
    for (int twice = 0; twice < 2; ++twice) social("inviteFbFriends", {{"fbIdList", {"nobody", "1047"}}});
    ASSERT_THAT(rewards(player), SizeIs(waiting + 1));
    EXPECT_EQ(rewards(player).back()["data"]["name"], "Ulla");
    EXPECT_EQ(pushes[player._id].at(0)["islandMessage"]["type"], 2);
}

TEST_F(SocialRoutes, AcceptingAndRemovingChangeBothSides) {
    Player& other = newFriend();
    EXPECT_TRUE(other.state<Friends>().has(player._id));
    EXPECT_EQ(pushes[other._id].at(0)["type"], "S2CPushGameMessage");
    askAs(other, "removeNativeFriend", {{"nativeFriendId", player._id}});
    EXPECT_FALSE(player.state<Friends>().has(other._id));

    // Fills the list to its limit, repeating one id since only the size matters. The next request
    // accepted is refused with 305.
    player.state<Friends>().native.resize(Friends::most, "bot1");
    EXPECT_EQ(
        errorOf(social("handleNativeFriendReq", {{"nativeFriendRequestId", "bot8"}, {"handleType", 1}})),
        305);
    EXPECT_NE(
        errorOf(social("handleNativeFriendReq", {{"nativeFriendRequestId", "bot30"}, {"handleType", 1}})), 0)
        << "who never asked";
}

TEST_F(SocialRoutes, ANewcomerPaysOneInviterOnce) {
    Player& newcomer = realm.login({{"udid", "another phone"}});
    newcomer.spinCount = 18;
    const std::size_t waiting = rewards(player).size();
    for (int twice = 0; twice < 2; ++twice)
        askAs(newcomer, "rewardNativeInviter", {{"inviterId", player._id}});
    EXPECT_THAT(rewards(player), SizeIs(waiting + 1));
    // Nobody can name themselves as their inviter.
    EXPECT_NE(errorOf(social("rewardNativeInviter", {{"inviterId", player._id}})), 0);
}

TEST_F(SocialRoutes, AGiftGoesToFriendsOnceADayAndIsWorthWhatTheServerSays) {
    Player& other = newFriend();
    EXPECT_EQ(errorOf(send("bot30", ItemType::Spins)), 304);
    EXPECT_NE(errorOf(send(other._id, ItemType::Gem)), 0);
    // The count asked for is accepted but not believed: further down, claiming this gift gives 1
    // spin and not 999.
    EXPECT_EQ(errorOf(send(other._id, ItemType::Spins, 999)), 0);
    EXPECT_EQ(errorOf(send(other._id, ItemType::Spins, 999)), 0) << "its answer may have been lost";
    // Only an exact repeat is answered as before. This one has count 1 instead of 999, so it is a
    // new gift on the same day and gets 303.
    EXPECT_EQ(errorOf(send(other._id, ItemType::Spins)), 303);
    realm.skip(Realm::dayMs);
    EXPECT_EQ(errorOf(send(other._id, ItemType::Spins)), 0);

    const Json ids = giftIds(other, ItemType::Spins, player._id);
    ASSERT_THAT(ids, SizeIs(1)) << "at most one waits";
    const int32_t spins = other.spins;
    const Json claim = askAs(other, "claimGifts", {{"giftIds", ids}});
    // The second claim gets the very same reply, yet the spins rise by one only.
    EXPECT_EQ(askAs(other, "claimGifts", {{"giftIds", ids}}), claim);
    EXPECT_EQ(other.spins, spins + 1);
}

TEST_F(SocialRoutes, AClaimCountsItselfAndTheListTheDay) {
    const Json ids = giftIds(player, ItemType::Coin);
    ASSERT_GE(ids.size(), 3u);
    social("claimGifts", {{"giftIds", {ids[0], ids[1]}}});
    // ids[1] was taken by the first claim, so this one counts just ids[2] and says 1. The list
    // counts the whole day: 2 and 1 make 3.
    EXPECT_EQ(social("claimGifts", {{"giftIds", {ids[1], ids[2]}}})["dailyClaimedCounts"]["0"], 1);
    EXPECT_EQ(social("getGifts")["dailyClaimedCounts"]["0"], 3);
    EXPECT_THAT(giftIds(player, ItemType::Coin), SizeIs(ids.size() - 3)) << "no more on the same day";
}

TEST_F(SocialRoutes, ASpareCardChangesHands) {
    Player& other = newFriend();
    const Item card(ItemType::Card, 1, 101);
    const Json gift{{"receiverIds", Json::array({other._id})}, {"cardItems", Json::array({card.ToJson()})}};
    realm.give(player, card);
    // A single copy isn't spare and can't be given away. This refusal must not be remembered as
    // the answer to the identical request below, which succeeds once there are two copies.
    EXPECT_NE(errorOf(social("sendGifts", gift)), 0);
    realm.give(player, card);
    EXPECT_EQ(social("sendGifts", gift)["cardSendInfo"]["countSent"], 1);
    askAs(other, "claimGifts", {{"giftIds", giftIds(other, ItemType::Card, player._id)}});
    EXPECT_EQ(other.cardData->GetCardCount(101), 1);
    EXPECT_EQ(player.cardData->GetCardCount(101), 1);
}

TEST_F(SocialRoutes, RivalsStrikeForEveryTwoHoursAwayUnlessProtected) {
    player.coins = 1'000'000;
    realm.skip(5 * Realm::hourMs);
    // Five hours hold two full spans of two hours. Each raid takes a tenth of what is left:
    // 1'000'000 becomes 900'000, then 810'000.
    EXPECT_EQ(logIn()["profile"]["coins"], 810'000) << "two raids: nothing stands";
    EXPECT_THAT(ask("logic.logicHandler.getItemChange")["itemChangeList"], SizeIs(2));
    EXPECT_THAT(player.state<Enemies>().ids, Contains(as<Str>(messages()[0]["player"]["_id"])));

    realm.skip(3 * Realm::dayMs);
    logIn();
    // Three days hold 36 such spans, yet only four messages join the first two, so a long absence
    // is capped.
    EXPECT_THAT(messages(), SizeIs(6));
    // A day of protection outlasts the 20 hours skipped, so the number of messages stays at six.
    player.state<AttackProtection>().until = realm.now() + Realm::dayMs;
    realm.skip(20 * Realm::hourMs);
    logIn();
    EXPECT_THAT(messages(), SizeIs(6));
}

TEST_F(SocialRoutes, MessagesOfOneMomentGetASecondEachAndTwentyAreKept) {
    player.island->buildings = {2, 0, 0, 0, 0};
    player.shields = 25;
    // 25 attacks use up the shields and the 26th gets through, which moves the building from 2 to
    // 12.
    for (int i = 0; i < 26; ++i) ask("gm.gmHandler.debugBeAttack");
    EXPECT_EQ(player.island->buildings[0], 12) << "once the shields were gone";
    const Json all = messages();
    ASSERT_THAT(all, SizeIs(20));
    // Newest first, and no two within the same whole second. The client remembers the latest
    // message in seconds and would take a second one of that moment for already seen.
    for (std::size_t i = 1; i < all.size(); ++i)
        EXPECT_GT(all[i - 1]["time"].get<int64_t>() / 1000, all[i]["time"].get<int64_t>() / 1000);
}

TEST_F(SocialRoutes, AnAdBringsBackAtMostTheNewestRaidOnce) {
    player.spins = 1000;
    // The first 39 spins push nothing, and the 40th brings the raid. The coins are read after it,
    // so left is the balance with the loss already taken.
    for (int i = 0; i < 39; ++i) spin();
    EXPECT_THAT(pushes, IsEmpty());
    spin();
    const int64_t taken = pushes[player._id].at(0)["islandMessage"]["raidCoins"], left = player.coins;
    // Nine times the loss is asked for, but only the loss itself is returned. The repeat shows the
    // same balance, not a further gain.
    for (int twice = 0; twice < 2; ++twice)
        EXPECT_EQ(ask("logic.logicHandler.adReturnRaidCoins", {{"raidCoins", 9 * taken}})["coins"],
                  left + taken);
}

TEST_F(SocialRoutes, BoardsHoldTheBestFifty) {
    // Puts the player at the head of the board, where ranks count from 0. The country board has
    // fewer players and isn't filled up to fifty.
    player.stars = 9999;
    const Json world = ask("logic.rankHandler.getRank", {{"rankType", "global"}})["rankInfoList"];
    ASSERT_THAT(world, SizeIs(50));
    EXPECT_EQ(world[0]["rank"], 0);
    EXPECT_EQ(world[0]["player"]["_id"], player._id);
    EXPECT_THAT(ask("logic.rankHandler.getRank", {{"rankType", "country"}})["rankInfoList"], SizeIs(21));
}

}  // namespace
