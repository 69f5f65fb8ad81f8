/*
 * Tries how a realm keeps its players: through restarts on the same database file, through
 * requests that fail half way, and through requests that come twice. KeepingTest opens a Realm on
 * a file in a folder of its own and opens it again to see what was really written, while the last
 * cases run on the fileless realm of RealmTest. The test routes all lead to payOne, which changes
 * two players and sends a push, and they differ just in what counts as a repeat. So the coins in
 * an answer tell whether it was booked anew or repeated.
 */
#include <sqlite3.h>

#include "engine/base/files.h"
#include "game/data/records/product.h"
#include "game/data/records/target_info.h"
#include "game/data/records/whole_records.h"
#include "tests/server/realm_test.h"

namespace {

// State that the tests hang on a player. With left at 3, payOne pays three times and refuses the
// fourth.
struct Purse {
    static constexpr auto name = "purse";
    DailyCount opened;
    int32_t left = 3;

    void keys(Keys& key) { key("opened", opened)("left", left); }
};

Json payOne(Request& request) {
    Player& player = request.player;
    // Compares before it counts down: left values of 3, 2 and 1 pay, and 0 is refused with code
    // 20.
    if (player.state<Purse>().left-- <= 0) return failure(20);
    ++player.coins;
    ++request.realm.find("bot1")->coins;
    request.realm.push(player._id, {{"type", "S2CPush"}});
    // Comes last on purpose: a kind that cannot be given fails after both players have changed and
    // the push was made, so all of that has to be undone.
    if (request.number("kind") != 0) request.realm.give(player, Item(as<ItemType>(request.body["kind"]), 1));
    return {{"coins", player.coins}};
}

// Constructing a Route registers its name for the whole program, so each name may stand here once.
const Route testRoutes[] = {
    {"test.bySeq", "S2CTest", payOne},
    {"test.byGuid", "S2CTest", payOne, Same{{"guid"}}},
    {"test.asLast", "S2CTest", payOne, Same{{"guid"}, Same::AsLast}},
    {"test.claim", "S2CTest", payOne, Same{{}, Same::WhenRefused}},
};

class KeepingTest : public testing::Test {
protected:
    ~KeepingTest() override { Files::remove(folder); }

    // Stands for a new start of the server. emplace destroys the old realm before it opens the
    // file again, so a Player& from before is dead afterwards; copy what you still need first. The
    // login with the same udid finds the kept player.
    Player& restart() {
        realm.emplace(file, "assets/tables");
        // The handler belongs to the realm and is set again for each new one, whereas pushes goes
        // on counting over restarts.
        realm->onPush = [this](auto&, auto&) { ++pushes; };
        return realm->login({{"udid", "phone"}});
    }
    Json ask(Player& player, std::string_view route, Json body) {
        Request request{player, body, *realm};
        return Route::answer(route, request);
    }

    // The process id keeps test processes that run side by side out of each other's folder.
    const Files::Path folder = testing::TempDir() + "realm" + std::to_string(getpid());
    const Files::Path file = folder / "players.db";
    std::optional<Realm> realm;
    int pushes = 0;
};

}  // namespace

TEST_F(KeepingTest, APlayerIsKeptWhole) {
    Player& player = restart();
    // The quote would end an SQL string if the name were pasted into the statement, so it comes
    // back unharmed only if it is passed as a value.
    player.name = "x'); DROP TABLE players; --";
    player.bagItem = {std::make_shared<Item>(ItemType::WildCard, 1)};
    player.bagItem[0]->guid = 7;
    player.bagItem[0]->expiredTime = 99;
    (player.pets[1] = std::make_shared<PetInfo>())->status = 2;
    player.state<Purse>().opened.on(realm->today()) = 4;
    // Copied, since restart() destroys the player it is read from.
    const int64_t firstLogin = player.lastLoginTime;
    ASSERT_TRUE(realm->save());

    Player& again = restart();
    EXPECT_EQ(again.name, "x'); DROP TABLE players; --");
    EXPECT_EQ(again.bagItem.at(0)->guid, 7);
    EXPECT_EQ(again.bagItem.at(0)->expiredTime, 99);
    EXPECT_EQ(again.pets.at(1)->status, 2);
    EXPECT_EQ(again.thisLogin.previousTime, firstLogin);
    DailyCount& opened = again.state<Purse>().opened;
    // The count belongs to one day: 4 on the day it was made, 0 on the next. The old day is asked
    // for first because on() hands out the count itself, not a copy.
    EXPECT_EQ(opened.on(opened.day), 4);
    EXPECT_EQ(opened.on(opened.day + 1), 0);
    // The guid 7 came through the restart although ToJson leaves it out, so what is stored must
    // hold more than the game's own JSON.
    EXPECT_FALSE(again.bagItem[0]->ToJson().contains("guid"));  // as the game writes it
}

TEST(WholeRecordsTest, ReadBackWithWhatTheGameNeverWrites) {
    ChestProduct chest;
    chest.price = 500;
    TargetInfo target;
    target.petList = {0, 4, 1};
    // Nothing uses it by name; it works by being in scope while the records below are written and
    // read.
    const WholeRecords whole;
    EXPECT_EQ(ChestProduct::Parse(chest.ToJson())->price, 500);
    EXPECT_EQ(TargetInfo::Parse(target.ToJson())->petList, target.petList);
}

TEST_F(KeepingTest, ARequestThatFailsChangesNothing) {
    Player& player = restart();
    realm->save();
    const int64_t coins = player.coins, robotsCoins = realm->find("bot1")->coins;
    const auto expectNoChange = [&] {
        EXPECT_EQ(player.coins, coins);
        EXPECT_EQ(player.state<Purse>().left, 3);
        EXPECT_EQ(realm->find("bot1")->coins, robotsCoins);
        EXPECT_EQ(pushes, 0);
    };

    // Kind 12345 gets as far as the last step of payOne, so this covers the undoing of changes
    // already made in memory.
    EXPECT_EQ(ask(player, "test.bySeq", {{"seq", 1}, {"kind", 12345}})["errorCode"], 4);
    expectNoChange();

    sqlite3* other = nullptr;
    sqlite3_open(file.c_str(), &other);
    // A second connection holds the file, so the handler succeeds but its result cannot be
    // written, which gives code 3.
    ASSERT_EQ(sqlite3_exec(other, "BEGIN EXCLUSIVE", nullptr, nullptr, nullptr), SQLITE_OK);
    EXPECT_EQ(ask(player, "test.bySeq", {{"seq", 1}})["errorCode"], 3);
    expectNoChange();

    // Closing the connection rolls its open transaction back and so releases the file.
    sqlite3_close(other);
    // Still seq 1, and word for word the request that just failed: a failed answer is not
    // remembered as the one to repeat, so this one is booked.
    EXPECT_EQ(ask(player, "test.bySeq", {{"seq", 1}})["coins"], coins + 1);
    EXPECT_EQ(pushes, 1);
    // There is no save() before this restart; answering the request has already written both
    // players.
    EXPECT_EQ(restart().coins, coins + 1);
    EXPECT_EQ(realm->find("bot1")->coins, robotsCoins + 1);
}

TEST_F(KeepingTest, TheFileOfEarlierVersionsIsTakenOverOnce) {
    // Has to lie there before the first restart(), as the realm looks for it when it opens.
    Files::write(folder / "players.json", R"([{"_id":"p1","udid":"phone","coins":123,"island":{"id":3}}])");
    EXPECT_EQ(restart().coins, 123);
    // With p1 gone, a second reading of the JSON file would bring it back with its 123 coins.
    // Instead the same phone gets a new player.
    realm->remove(*realm->find("p1"));
    realm->save();
    EXPECT_EQ(restart()._id, "p2");  // and the id of a deleted player is not given out again
}

TEST_F(KeepingTest, BrokenFilesArePutAside) {
    const std::string broken = R"([{"_id":"p1","coi)" + std::string(500, 'n');
    for (const char* name : {"players.db", "players.json"}) Files::write(folder / name, broken);
    restart();
    // The realm must not only start but also be able to write, in place of the file it moved away.
    EXPECT_TRUE(realm->save());
    for (const char* name : {"players.db.broken", "players.json.broken"})
        EXPECT_EQ(Files::read(folder / name), broken);
}

TEST_F(RealmTest, ALostAnswerIsRepeatedAndBookedOnce) {
    // Equal neighbours in coins are repeated answers. By seq, the same number with another bet is
    // a new request (1, 2, 2), and without a seq nothing is a repeat. By guid, an older request is
    // still known (1, 2, 1), but with AsLast just the latest is, so guid 1 after guid 2 pays
    // again. The claim pays three times, then tells its last answer instead of a refusal.
    const struct {
        const char* route;
        const char* bodies;
        std::vector<int> coins;  // that each answer tells
    } cases[] = {
        {"test.bySeq", R"([{"seq":1}, {"seq":1}, {"seq":2}])", {1, 1, 2}},
        {"test.bySeq", R"([{"seq":1,"bet":1}, {"seq":1,"bet":2}, {"seq":1,"bet":2}])", {1, 2, 2}},
        {"test.bySeq", R"([{}, {}])", {1, 2}},
        {"test.byGuid", R"([{"guid":1}, {"guid":2}, {"guid":1}])", {1, 2, 1}},
        {"test.asLast", R"([{"guid":1}, {"guid":1}, {"guid":2}, {"guid":1}])", {1, 1, 2, 3}},
        {"test.claim", R"([{}, {}, {}, {}])", {1, 2, 3, 3}},
    };
    for (auto& [route, bodies, coins] : cases) {
        // A plain login forgets the remembered answers, so no case can get one from the case
        // before.
        logIn();
        player.coins = 0;
        player.state<Purse>() = {};
        std::vector<int> told;
        for (const Json& body : parseJson(bodies)) told.push_back(as<int32_t>(ask(route, body)["coins"]));
        EXPECT_EQ(told, coins) << route << bodies;
    }
    // The purse is empty since the last case. A reconnect keeps the remembered answer, so the
    // refused claim still tells 3; after a plain login the bare refusal with code 20 comes
    // through.
    logIn({{"reconnect", 1}});
    EXPECT_EQ(ask("test.claim")["coins"], 3);
    logIn();
    EXPECT_EQ(ask("test.claim")["errorCode"], 20);
}

TEST(RouteDeathTest, ARouteTwiceStopsTheStart) {
    // The second registration ends the process, so it happens in the child process that
    // EXPECT_DEATH starts.
    EXPECT_DEATH(Route("test.bySeq", "S2CTest", payOne), "test.bySeq is registered twice");
}
