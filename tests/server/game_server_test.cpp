/*
 * Sends requests to the server's routes and compares each answer with what has become of the
 * player. The player and the realm are the server's own objects, so a test sets up a state by
 * writing to them, asks, and reads them again. Time passes only as a test skips it or moves a time
 * stamp back. Refusals are told by their error codes, and several tests also check that a refusal
 * has changed nothing.
 */
#include "engine/base/files.h"
#include "tests/server/realm_test.h"

namespace {

class GameServerTest : public RealmTest {
protected:
    Json build(int type, int level, int fix = 0) {
        return ask("logic.islandHandler.buildOrFix", {{"islandId", player.island->id},
                                                      {"buildingType", type},
                                                      {"buildingLevel", level},
                                                      {"fixFlag", fix}});
    }
};

}  // namespace

TEST_F(GameServerTest, KnowsItsPlayersByTheirAccounts) {
    EXPECT_EQ(&realm.login({{"udid", "phone"}}), &player);
    EXPECT_NE(&realm.login({{"udid", "other phone"}}), &player);
    // This login ties the account f1 to the phone's player, so that a phone never seen before
    // finds the same player by it.
    Player& bound = realm.login({{"udid", "phone"}, {"fbId", "f1"}});
    EXPECT_EQ(&bound, &player);
    EXPECT_EQ(&realm.login({{"udid", "third phone"}, {"fbId", "f1"}}), &player);
}

TEST_F(GameServerTest, ANewPlayerIsCalledSoUntilTheyHaveHeardIt) {
    EXPECT_EQ(logIn()["newUser"], 1) << "the first answer may have been lost";
    // Any request after the login shows that its answer has arrived; from then on the player is no
    // longer new.
    ask("logic.socialHandler.getGifts");
    EXPECT_EQ(logIn()["newUser"], 0);
}

TEST_F(GameServerTest, TellsAtLoginAllThatTheClientNeeds) {
    Json reply = ask("connector.entryHandler.login", {{"reconnect", 1}});
    EXPECT_EQ(reply["type"], "S2CLogin");
    EXPECT_EQ(reply["reconnect"], 1);
    EXPECT_EQ(reply["islandConfig"]["id"], reply["profile"]["island"]["id"]);
    EXPECT_EQ(reply["islandConfig"]["buildings"].size(), 5u);
    EXPECT_GT(reply["raidTarget"]["raidCoins"], 0);
    EXPECT_GT(reply["serverTime"], 0);
}

TEST_F(GameServerTest, NamesTheStateOfItsContent) {
    // A folder of its own for this process, so that the realm sees just the files written here.
    realm.content = testing::TempDir() + "served" + std::to_string(getpid());
    Files::write(realm.content / "Version/project.version", R"({"md5":"abc"})");
    Json reply = ask("connector.entryHandler.login");
    EXPECT_EQ(reply["projectVersionMD5"], "abc");
    EXPECT_FALSE(reply.contains("luaMd5"));
    // The value comes from the script's first line, behind the two dashes; without the script the
    // field is left out.
    Files::write(realm.content / "Lua/game.lua", "--def\nreturn");
    EXPECT_EQ(ask("connector.entryHandler.login")["luaMd5"], "def");
    Files::remove(realm.content);
}

TEST_F(GameServerTest, AnswersWhatTheClientAsksByItself) {
    const std::pair<std::string, std::vector<std::string>> handlers[] = {
        {"logic.logicHandler.",
         {"getStore", "getDailyWheelConfig", "getBoxConfig", "getItemChange", "getIslandMessages",
          "getAdConfigNew", "getRewards", "getDailyBonus"}},
        {"logic.socialHandler.", {"getFriends", "getGifts", "setAvatarName"}},
        {"logic.activityHandler.", {"getFutureOpenActivity", "joinActivity"}},
        {"logic.slotsHandler.", {"refreshSpins"}}};
    // The expected type follows from the method's name: getStore is answered by S2CGetStore.
    for (auto& [handler, methods] : handlers)
        for (const std::string& method : methods)
            EXPECT_EQ(member(ask(handler + method), "type"),
                      "S2C" + (char(std::toupper(method[0])) + method.substr(1)));
    Json joined = ask("logic.activityHandler.joinActivity", {{"activityIds", {7, 9}}});
    EXPECT_EQ(joined["activityData"][1]["activityId"], 9);
}

TEST_F(GameServerTest, TheSlotPaysWhatItSays) {
    // More than the 2'000 spins at bet 3 can cost, which is 6'000, so the supply never runs out.
    player.spins = 100'000;
    std::map<int, int> seen;
    for (int i = 0; i < 2'000; ++i) {
        Player before = player;
        Json result = spin(3)["spinResult"];
        const int type = result["item"]["itemType"];
        const std::int64_t won = result["item"]["itemCount"].get<std::int64_t>() * 3;
        ++seen[type];
        ASSERT_EQ(player.coins - before.coins, type == 0 ? won : 0);
        // Spins and shields are checked as a sum, so a prize may be booked under either; the 3 are
        // the bet.
        ASSERT_EQ(player.spins + player.shields - before.spins - before.shields,
                  (type == 1 || type == 2 ? won : 0) - 3);
        ASSERT_EQ(result["spins"], player.spins);
        // The index sent for each reel must point at the very symbol that the answer names.
        for (int reel = 0; reel < 3; ++reel)
            ASSERT_EQ(realm.table("slot_reels")["reels"][reel][result["targetIndices"][reel].get<int>()],
                      result["symbolIds"][reel]);
    }
    // More than 40 of 2'000, so each of these prizes must come in over 2% of the spins.
    for (int type : {0, 1, 2, 4, 5}) EXPECT_GT(seen[type], 40) << type;
}

TEST_F(GameServerTest, ASpinNeedsItsSpins) {
    player.spins = 2;
    // 3 is more than the 2 spins left, and 0 and -1 are no bets at all; none of them may take a
    // spin.
    for (int bet : {3, 0, -1, 1'000'000}) EXPECT_EQ(spin(bet)["errorCode"], 100) << bet;
    EXPECT_EQ(player.spins, 2);
}

TEST_F(GameServerTest, ARequestSentAgainCountsOnce) {
    Json first = spin();
    // The next spin goes out with the number of the last one, so the server has to repeat its
    // answer without paying again.
    --seq;
    const std::int64_t coins = player.coins;
    EXPECT_EQ(spin(), first);
    EXPECT_EQ(player.coins, coins);
    EXPECT_NE(spin()["seq"], first["seq"]);
}

TEST_F(GameServerTest, SpinsComeBackByTheHour) {
    constexpr std::int64_t hour = 3'600'000;
    player.spins = 30;
    // Two and a half hours back: the two full ones bring 5 spins each, 30 + 10 = 40, and the half
    // one is kept.
    player.spinsRecoverTime = realm.now() - 2 * hour - hour / 2;
    EXPECT_EQ(ask("logic.slotsHandler.refreshSpins")["recoverSpinCount"], 10);
    EXPECT_EQ(ask("logic.slotsHandler.refreshSpins")["spins"], 40);
    realm.skip(hour / 2);
    EXPECT_EQ(ask("logic.slotsHandler.refreshSpins")["spins"], 45) << "the half hour counts with the next";
    // A hundred hours would bring 500, but the refill ends at 50.
    player.spinsRecoverTime -= 100 * hour;
    EXPECT_EQ(ask("connector.entryHandler.login")["profile"]["spins"], 50);
    // A supply above the limit is neither filled up nor cut down.
    player.spins = 70;
    player.spinsRecoverTime -= hour;
    EXPECT_EQ(ask("logic.slotsHandler.refreshSpins")["spins"], 70);
}

TEST_F(GameServerTest, WhoKeepsSpinningGetsTheHoursSpinsToo) {
    spin(20);  // of a full supply
    // Spinning in between must not restart the hour: 45 + 14 minutes bring nothing, the 60th
    // brings 5, and then the same again with 59 + 1.
    for (const auto& [minutes, refilled] : {std::pair{45, 0}, {14, 0}, {1, 5}, {59, 0}, {1, 5}}) {
        realm.skip(minutes * Realm::minuteMs);
        EXPECT_EQ(spin()["recoverSpinCount"], refilled) << minutes;
    }
}

TEST_F(GameServerTest, BuildsForCoins) {
    // Enough for the first two levels but not for the third: 28'500 - 10'000 = 18'500 pays for the
    // second, and the third is refused with 30.
    player.coins = 28'500;
    Json reply = build(0, 0);
    EXPECT_EQ(reply["buildingLevel"], 1);
    EXPECT_EQ(reply["costCoins"], 10'000);
    EXPECT_EQ(reply["coins"], 18'500);
    EXPECT_EQ(build(0, 0)["errorCode"], 202);     // built already
    EXPECT_EQ(build(0, 1, 1)["errorCode"], 200);  // nothing to repair
    EXPECT_EQ(build(0, 1)["buildingLevel"], 2);
    EXPECT_EQ(build(0, 2)["errorCode"], 30);
    // The buildings are numbered 0 to 4, so 5 and -1 lie just outside.
    EXPECT_EQ(build(5, 0)["errorCode"], 5);
    EXPECT_EQ(build(-1, 0)["errorCode"], 5);

    player.coins = 1'000'000;
    // 10 is added to the level of a damaged building: 12 is a damaged level 2. It can't be built
    // further, and a repair brings it back to 2.
    player.island->buildings[0] = 12;
    EXPECT_EQ(build(0, 2)["errorCode"], 200);
    EXPECT_EQ(build(0, 2, 1)["buildingLevel"], 2);
}

TEST_F(GameServerTest, AFinishedIslandOpensTheNextUntilTheLast) {
    for (int island = 1; island <= 10; ++island) {
        player.coins = 1'000'000'000'000;
        // Set anew in each round, since finishing an island leads to the next. One building is a
        // level short, so the single request below completes the island.
        player.island->buildings = {5, 5, 5, 5, 4};
        Json reply = build(4, 4);
        EXPECT_EQ(reply["nextIslandId"], island + 1);
        // After the tenth island the number still goes up to 11, but there is no configuration to
        // send, and the answer says that the end is reached.
        EXPECT_EQ(reply.contains("nextIslandConfig"), island < 10);
        EXPECT_EQ(reply.value("reachedMaxIsland", 0), island == 10);
    }
    EXPECT_EQ(build(0, 0)["errorCode"], 5);
    EXPECT_EQ(ask("connector.entryHandler.login")["profile"]["reachedMaxIsland"], 1);
    EXPECT_FALSE(spin().contains("errorCode"));
}

TEST_F(GameServerTest, AnAttackMustBeWonFirst) {
    Json target = ask("logic.islandHandler.randomAttackTargetInfo")["targetInfo"];
    Player& enemy = *realm.find(target["target"]["_id"].get<std::string>());
    // An intact level 2, a damaged level 2, a damaged level 1, an empty place and an intact level
    // 1: a case for each rule below.
    enemy.island->buildings = {2, 12, 11, 0, 1};
    enemy.shields = 1;
    auto attack = [&](int building) {
        return ask("logic.islandHandler.attack",
                   {{"targetId", enemy._id}, {"buildingType", building}, {"bet", 1'000}, {"seq", ++seq}});
    };
    // No attack has been won yet, so the request is refused whatever bet it names.
    EXPECT_EQ(attack(0)["errorCode"], 5);

    auto expectHit = [&](int building, int result, int level) {
        // Stands for an attack won at bet 2. The 1'000 in the request must not count: a reward of
        // 100 with its 5% extra pays 2 * 105 = 210.
        player.attackBet = 2;
        const std::int64_t coins = player.coins;
        Json reply = attack(building);
        EXPECT_EQ(reply["attackResult"], result);
        EXPECT_EQ(reply["buildingLevel"], level);
        EXPECT_EQ(reply["bet"], 2);
        const std::int64_t won = reply["attackReward"]["itemCount"];
        EXPECT_EQ(reply["attackRewardExtra"]["itemCount"], won * 5 / 100) << "of the first cannon";
        EXPECT_EQ(player.coins - coins, 2 * (won + won * 5 / 100));
    };
    expectHit(0, 0, 2);  // a shield
    // With the shield used up, the first hit damages the building, 2 to 12, and a hit on a damaged
    // one takes a level, 12 to 11.
    expectHit(0, 1, 12);
    expectHit(1, 1, 11);
    // A won attack is at hand again, so the refusals come from the building: a damaged level 1, an
    // empty place and two numbers out of range.
    player.attackBet = 1;
    for (int building : {2, 3, 5, -1}) EXPECT_EQ(attack(building)["errorCode"], 5) << building;
}

TEST_F(GameServerTest, ARaidFindsWhatTheTargetHadToLose) {
    Json target = ask("connector.entryHandler.login")["raidTarget"];
    // The bet that was won; the 800 sent with the raid must be ignored.
    player.raidBet = 3;
    const std::int64_t coins = player.coins;
    Json reply = ask("logic.islandHandler.raid", {{"bet", 800}, {"seq", 1}});
    std::int64_t found = 0;
    for (Json& hole : reply["raidRewards"]) found += hole["itemCount"].get<std::int64_t>();
    // Compared before the extras are added, since the coins announced at login don't include them.
    // The bet multiplies both.
    EXPECT_EQ(found, target["raidCoins"]) << "a newcomer's raid is perfect";
    for (Json& extra : reply["raidRewardsExtra"]) found += extra["itemCount"].get<std::int64_t>();
    EXPECT_EQ(player.coins - coins, 3 * found);
    // The first raid has used up the bet, so a second one without a new win is refused.
    EXPECT_EQ(ask("logic.islandHandler.raid", {{"bet", 800}, {"seq", 2}})["errorCode"], 5);
}

TEST_F(GameServerTest, AnAvatarIsOneOfThoseToChoose) {
    // -1 and the count itself are refused, and the avatar stays as it was.
    for (const int avatar : {-1, KPlayer::avatarsToChoose})
        EXPECT_EQ(ask("logic.socialHandler.setAvatarName", {{"avatarId", avatar}})["errorCode"], 5);
    EXPECT_EQ(player.avatarId, 1);
    EXPECT_EQ(ask("logic.socialHandler.setAvatarName", {{"avatarId", 8}})["avatarId"], 8);
}

TEST_F(GameServerTest, AnyBodyIsAnswered) {
    // Each value is put under every key at once, so whatever field a route reads has that odd
    // value. Six values on eight routes make 48 requests, and each must still be answered with an
    // object.
    const Json odd[] = {nullptr, -1, 1e300, "text", Json::array({1}), {{"a", 1}}};
    for (const char* route :
         {"connector.entryHandler.login", "logic.slotsHandler.spin", "logic.islandHandler.buildOrFix",
          "logic.islandHandler.attack", "logic.islandHandler.raid", "logic.logicHandler.queryTargetInfo",
          "logic.socialHandler.setAvatarName", "logic.logicHandler.setGuideFinish"})
        for (const Json& value : odd) {
            Json body;
            for (const char* key : {"bet", "seq", "buildingType", "buildingLevel", "fixFlag", "targetId",
                                    "name", "avatarId", "guideKeys", "reconnect", "udid"})
                body[key] = value;
            EXPECT_TRUE(ask(route, body).is_object());
        }
}
