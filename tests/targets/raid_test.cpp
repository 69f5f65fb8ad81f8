/*
 * Plays raids on the holes of an island, and closes with a visit to another player. The raid is
 * requested on entry and its reply pays at once, so the digs only reveal the rewards in turn.
 * Tests therefore alter or disturb the reply before entersRaid, then dig holes by number and
 * compare the result's text or the coins.
 */
#include "game/island/view/island_controller.h"
#include "tests/targets/targets_test.h"

class RaidTest : public TargetsTest {
protected:
    // The given keys replace those of the server's own reply and the others stay. This has to be
    // called before the raid is entered.
    void holesHold(Json changes) {
        server.alter([changes](Json& reply) { reply.update(changes); }, "raid");
    }
    // Waits out each dig before the next, because a tap during a running dig is ignored. It stops
    // at the first tap that fails, but true means only that the taps went through, not that a hole
    // was opened.
    [[nodiscard]] static bool digs(std::initializer_list<int> holes) {
        return std::ranges::all_of(holes, [](int hole) {
            return command(fmt::format("tap hole{}/targetButton", hole)) && command("wait 1.6");
        });
    }
    static bool isDug(int hole) { return Object::findFirst<IslandController>()->raidCtrls[hole].Raided; }
};

TEST_F(RaidTest, ThreeDigsShowWhatWasPaidAtTheReply) {
    onServer([](Player& own, Realm&) { own.spinCount = 9; });
    const auto king = game().RaidTarget;
    ASSERT_TRUE(entersRaid(2));
    // The coins already agree before the first dig, and the next raid's target has taken the place
    // of the old one.
    EXPECT_EQ(player().Coins(), serverCoins());
    EXPECT_NE(game().RaidTarget, king);
    picture("raid");

    ASSERT_TRUE(command("tap hole0/targetButton") && command("tap hole1/targetButton") &&
                command("wait 1.6"));
    EXPECT_TRUE(isDug(0) && !isDug(1)) << "one hole at a time";
    ASSERT_TRUE(command("tap hole3/targetButton") && command("wait 1.05"));
    picture("raid_dig");
    ASSERT_TRUE(command("wait 0.6") && digs({1, 2}) && shows("perfectRaidObj"));
    // The three digs were spent on holes 0, 3 and 1, so the last tap did nothing.
    EXPECT_FALSE(isDug(2));
    play(1);
    picture("raid_result");
    ASSERT_TRUE(leavesByOk());
    EXPECT_EQ(player().Coins(), serverCoins());
}

TEST_F(RaidTest, TheSumCountsExtrasAndTheBetButAChestSpoilsTheBadge) {
    holesHold({{"raidRewards", {coins(100), coins(50), item(ItemType::GoldenChest, 1)}},
               {"raidRewardsExtra", Json::array({coins(10)})}});
    ASSERT_TRUE(entersRaid(2) && digs({0, 1}));
    play(3);
    // During the digs the sum leaves out the bet: 100 + 50 + 10 = 160. The final text multiplies
    // by the bet of 2, giving 320 with 20 extra.
    EXPECT_EQ(text("raidedCoinsText"), "You stole <color=#FDDF37>160</color> <color=#23FF52>(+10)</color>");
    ASSERT_TRUE(digs({2}) && shows("titleRaid"));
    // The chest opens over the scene and has to be tapped away before the result appears.
    ASSERT_TRUE(command("wait 1") && command("tap 320 900") && shows("closeText") && command("tap 320 900"));
    ASSERT_TRUE(shows("btnShare"));
    EXPECT_EQ(text("resultDescText1"), "You stole <color=#FDDF37>320</color> <color=#23FF52>(+20)</color>");
    EXPECT_FALSE(Object::findShown("perfectRaidObj"));
    EXPECT_TRUE(command("wait 1") && command("tap btnShare") && isBackAtSlot());
}

TEST_F(RaidTest, ThePetDigsTheHoleThatIsLeft) {
    holesHold({{"raidRewards", {coins(100), coins(0), coins(0)}},
               {"raidRewardsExtra", nullptr},
               {"petRaidReward", coins(50)},
               {"petSkillRet", {{"skillUsed", 1}}}});
    // Of the four holes only number 1 is left for the pet, whose 50 joins the 100 for a total of
    // 150.
    ASSERT_TRUE(entersRaid() && digs({2, 0, 3}) && shows("PetRaid"));
    play(0.9);
    picture("raid_parrot");
    ASSERT_TRUE(shows("btnOk"));
    EXPECT_TRUE(isDug(1));
    EXPECT_THAT(text("resultDescText1"), HasSubstr(">150<"));
}

TEST_F(RaidTest, ItEndsWhenRewardsOrHolesRunOut) {
    holesHold({{"raidRewards", nullptr}});
    ASSERT_TRUE(entersRaid() && leavesByOk());

    // The null is skipped without using up a hole, so four digs bring 1 + 2 + 4 + 8 = 15. The
    // pet's 16 still counts with no hole left, which makes 31.
    holesHold({{"raidRewards", {coins(1), nullptr, coins(2), coins(4), coins(8)}},
               {"raidRewardsExtra", nullptr},
               {"petRaidReward", coins(16)}});
    const int64_t before = player().Coins();
    ASSERT_TRUE(entersRaid() && digs({0, 1, 2, 3}) && shows("btnOk"));
    EXPECT_THAT(text("resultDescText1"), HasSubstr(">31<"));
    EXPECT_EQ(player().Coins() - before, 31);
}

TEST_F(RaidTest, ALostAnswerIsAskedForAgainAndARefusalLetsThePlayerLeave) {
    server.misbehave({Fault::Delay, 3600}, "raid");
    ASSERT_TRUE(entersRaid() && digs({0}));
    // Without an answer there is no reward to reveal, so the tap leaves the hole closed and it can
    // be dug again later.
    EXPECT_FALSE(isDug(0));
    ASSERT_TRUE(answersNotice("btnYes") && comes([&] { return player().Coins() == serverCoins(); }));
    ASSERT_TRUE(digs({0, 1, 2}) && leavesByOk());
    EXPECT_EQ(player().Coins(), serverCoins());

    // A bet of 0 is refused. Unlike an attack, a raid shows the notice at the first refusal.
    EXPECT_TRUE(entersRaid(0) && answersNotice("btnYes") && answersNotice("btnNo") && isBackAtSlot());
}

TEST_F(RaidTest, AConnectionThatClosesStillEndsInOnePayment) {
    server.misbehave({Fault::Close}, "raid");
    const int64_t before = player().Coins();
    ASSERT_TRUE(entersRaid());
    // How many retries are needed is left open, so each round ends with either the payment or
    // another notice, up to five times.
    for (int tries = 0; tries < 5 && player().Coins() == before; ++tries)
        ASSERT_TRUE(answersNotice("btnYes") &&
                    comes([=] { return player().Coins() != before || !notice().empty(); }));
    ASSERT_TRUE(digs({0, 1, 2}) && leavesByOk());
    EXPECT_EQ(player().Coins(), serverCoins());
}

TEST_F(TargetsTest, AVisitShowsWhatTheOtherOwnsAndBringsThePopupBack) {
    const auto host = target("bot3", {5, 4, 3, 12, 1});
    // These changes touch only the client's record. A pet at 0 is shown as an egg, hence two level
    // texts for three entries.
    host->petList = {3, 0, 1};
    host->coins = 1'234'567;
    host->attackEquipId = 7;
    const auto popup = NoticeController::Show("", "Friends");
    // The popup is handed over so that it can reappear once the visit is over.
    game().SwitchToVisit(host, popup);
    ASSERT_TRUE(arrivesAt("Visit"));
    picture("visit");
    EXPECT_THAT(texts(), ElementsAre("Chloe's island", "1,234,567", "lv.3", "lv.1"));
    EXPECT_TRUE(Object::findShown("Pet1") && Object::findShown("PetEgg2") && Object::findShown("Pet3"));
    EXPECT_EQ(Object::findShown("cannonImage")->get<Image>()->sprite.get()->name, "icon_gun_7_big");
    EXPECT_FALSE(Object::findFirst<IslandTargetButton>());

    ASSERT_TRUE(command("tap btnClose") && isBackAtSlot());
    EXPECT_EQ(notice(), "Friends");
}
