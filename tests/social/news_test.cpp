/*
 * Checks how news of raids and attacks reaches the client, both pushed while it plays and in the
 * list it asks for, and what that does to coins, shields, stars and buildings. Events change the
 * server's player first and are then told, so the client has to apply the message itself to end up
 * with the same values. For lists, a stored time in whole seconds parts the new messages from
 * those already seen.
 */
#include "game/social/island_message_manager.h"
#include "game/social/news/island_message_controller.h"
#include "game/social/news/island_message_real_time_controller.h"
#include "server/route.h"
#include "server/routes/social/island_news.h"
#include "tests/social/social_test.h"

namespace {

class News : public SocialTest {
protected:
    static IslandMessageManager& news() { return IslandMessageManager::Instance(); }

    static Json raid(int64_t coins, int64_t time = 0) {
        return {{"player", {{"_id", "bot3"}, {"name", "Chloe"}}},
                {"type", 1},
                {"raidCoins", coins},
                {"time", time}};
    }
    // The message must be one that Parse accepts, and by the id of a player in the realm. The loss
    // is booked on the server here, because telling the news is a separate step.
    void happens(const char* by, const Json& message) {
        onServer([&](Player& own, Realm& realm) {
            const auto told = IslandMessage::Parse(message);
            own.coins -= told->raidCoins;
            tellIslandNews(own, realm, *realm.find(by), *told);
        });
    }
    void nextListIs(Json messages) {
        // Captured by value, since the change is made later, when the reply goes out.
        server.alter([messages](Json& reply) { reply["islandMessages"] = messages; }, "getIslandMessages");
    }
};

TEST_F(News, MessagesPlayOneAfterTheOtherHoweverTheirPanelEnds) {
    const int64_t coins = player().Coins();
    happens("bot3", raid(100));
    happens("bot4", raid(200));
    happens("bot5", {{"type", 0}, {"petSkillRet", {{"skillUsed", 0}}}});
    rest();
    picture("live");
    EXPECT_EQ(player().Coins(), coins - 100);
    // Destroyed rather than closed: the next message must still get its turn. By then 100 and 200
    // coins are gone.
    ui().FindUI<IslandMessageRealTimeController>()->object().destroy();
    rest(6);
    EXPECT_EQ(player().Coins(), coins - 300);
    EXPECT_EQ(player().Shields(), 0) << "none to lose";
    EXPECT_FALSE(ui().ExistsUI<IslandMessageRealTimeController>());

    happens("bot6", {{"type", 0}, {"attackResult", 1}, {"buildingType", 2}, {"buildingLevel", 11}});
    rest(3);
    EXPECT_EQ(profile().island->buildings[2], 11);
    openFromMenu("btnNews");
    picture("news");
    EXPECT_THAT(texts(), Contains("Chloe raided you and took 100 coins!"));
}

TEST_F(News, AnAttackCostsAShieldAndThenTheStarsOfADamagedBuilding) {
    static constexpr int statue = 2, damagedLevel = 13;
    server.with([](Realm& realm) { realm.settings["testers"] = "true"; });
    onServer([](Player& own, Realm&) {
        own.shields = 1, own.stars = 50;
        own.island->buildings[statue] = damagedLevel;
    });
    // The server's player was changed behind the client's back, so the client gets the same
    // numbers by hand. Otherwise the final comparison would start out unequal.
    profile().shields = 1, profile().stars = 50;
    profile().island->buildings[statue] = damagedLevel;
    for (const bool isHit : {false, true}) {
        onServer([](Player& own, Realm& realm) {
            const Json order{{"buildingType", statue}};
            Request request{own, order, realm};
            // The answer is dropped and never reaches the client, which can learn of the attack
            // only from the news. The first round uses up the shield and the second costs stars.
            Route::answer("gm.gmHandler.debugBeAttack", request);
        });
        rest(6);
        EXPECT_EQ(player().Shields(), 0);
        EXPECT_EQ(player().Stars() < 50, isHit);
        expectSameAsServer();
    }
}

TEST_F(News, TheFirstListTakesNothingAndOpensOnlyForANewSecond) {
    const int64_t coins = player().Coins();
    // Times are in milliseconds, the stored one in seconds. 1'000'999 is still second 1000 and
    // opens nothing, while 1'001'000 is second 1001 and does.
    for (const auto& [time, isNew] : {std::pair{1'000'999, false}, {1'001'000, true}}) {
        LocalStorage::SetInt("LatestIslandMessageTime", 1000);
        // The null and the message without a player are passed over, even though the latter has
        // the latest time.
        nextListIs({nullptr, {{"type", 1}, {"time", 5'000'000}}, raid(100, time)});
        ASSERT_TRUE(restarts());
        bool opened = false;
        for (int left = 20; left > 0 && ui().PopupCount() > 0; --left, rest()) {
            opened |= ui().ExistsUI<IslandMessageController>();
            ui().object().inChildren<UIPopupBase>(false)->Close();
        }
        EXPECT_EQ(opened, isNew);
        EXPECT_EQ(player().Coins(), coins);
    }

    // Second 1001 has been seen already, so only 200 and 100 are taken and the 400 is not.
    nextListIs({raid(200, 1'003'000), raid(100, 1'002'000), raid(400, 1'001'000)});
    news().RequestIslandMessages();  // as after a reconnection
    rest(6);
    EXPECT_EQ(player().Coins(), coins - 300);
    EXPECT_EQ(LocalStorage::GetInt("LatestIslandMessageTime"), 1003);
    EXPECT_EQ(news().GetIslandMessages().front()->raidCoins, 200) << "the newest stands on top";
}

TEST_F(News, AnAdBringsBackTheNewestRaidAsItIsShown) {
    Options::set("ads.answer", "watch");
    onServer([](Player& own, Realm&) { own.coins = 2'000'000; });
    player().SetCoins(2'000'000);
    happens("bot2", raid(5000));
    happens("bot3", raid(1'234'567));
    rest(6);
    openFromMenu("btnNews");
    picture("news_ad");
    EXPECT_EQ(text("coinLabel"), "1.2M");
    tap("btnWatchAd");
    ASSERT_TRUE(comes([] { return !Object::findShown("btnWatchAd"); }));
    // The label rounds 1'234'567 to 1.2M, and exactly 1'200'000 comes back. The odd 34'567 and the
    // older raid's 5000 stay lost.
    EXPECT_EQ(player().Coins(), 2'000'000 - 5000 - 34'567);
    expectSameAsServer();
    expectFreeToPlay();

    closePopups();
    openFromMenu("btnNews");
    EXPECT_FALSE(Object::findShown("btnWatchAd")) << "once for each raid";
}

}  // namespace
