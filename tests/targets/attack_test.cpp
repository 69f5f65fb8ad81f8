/*
 * Plays attacks on another player's island from the shot to the return to the slot, checking
 * timing, payment, retries, the tutorial and the change of target. A test usually enters through
 * entersAttack, which prepares the server's player and the target, then taps a building's button
 * and waits for its own coins to change or for the result's button. Replies are altered or delayed
 * beforehand, because a shot sends its request at once. At the end the client's coins or the
 * recorded requests are compared with what the server holds.
 */
#include "game/activities/activity_manager.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"
#include "game/island/attack/attack_island_manager.h"
#include "game/island/view/island_controller.h"
#include "game/social/facebook_manager.h"
#include "game/ui/guide/guide_util.h"
#include "server/routes/social/friends.h"
#include "tests/targets/targets_test.h"

class AttackTest : public TargetsTest {
protected:
    // Needs the attack scene to be up, since the result of the search is dereferenced unchecked.
    static AttackIslandManager& mode() { return *Object::findFirst<AttackIslandManager>(); }
    static bool isDamaged(BuildingType type) { return mode().GetBuildingCtrl(type)->Data().Damaged; }
    // Both steps must be finished before the list of other targets can be opened; until then a tap
    // on the revenge button opens no popup.
    static void finishTutorial() {
        GuideUtil::SetGuideFinished(GuideStep::Attack);
        GuideUtil::SetGuideFinished(GuideStep::Attack2);
    }
    // Counts from the moment the coins change, so the wait for the server is left out. The shot
    // must therefore pay something, or the first wait runs out.
    double secondsOfShot(const std::string& button) {
        const int64_t before = player().Coins();
        EXPECT_TRUE(command("tap " + button) && comes([=] { return player().Coins() != before; }));
        return secondsUntil([] { return Object::findShown("btnOk"); });
    }
};

TEST_F(AttackTest, AHitBreaksTheBuildingAtTheImpactAndPaysWhatTheServerBooked) {
    finishTutorial();
    ASSERT_TRUE(entersAttack(3, 0, {3, 2, 14, 0, 11}));
    // Of the five levels passed in, 0 and 11 leave nothing to aim at, which is why two of the
    // buttons are absent.
    EXPECT_FALSE(Object::findShown("attack_pet") || Object::findShown("attack_vehicle"));
    EXPECT_FALSE(Object::findShown("currencyController"));
    picture("attack");

    const int64_t before = player().Coins();
    ASSERT_TRUE(command("tap attack_house") && comes([=] { return player().Coins() != before; }));
    // A second shot while the first is in flight must be ignored; the count of one request further
    // down proves it.
    mode().OnAttack(BuildingType::Statue);
    play(1.1);
    picture("attack_flight");
    // The 1.1 seconds already played are added to the rest. Payment comes first, and the house
    // breaks about 1.69 seconds later.
    EXPECT_NEAR(1.1 + secondsUntil([] { return isDamaged(BuildingType::House); }), 1.69, fewFrames);
    play(0.2);
    picture("attack_hit");
    ASSERT_TRUE(shows("btnShare"));
    play(2);
    picture("attack_result");

    EXPECT_EQ(text("betText"), "Win x3") << "the reply's bet, not the profile's";
    ASSERT_TRUE(leavesByOk());
    EXPECT_EQ(server.requests("attack").size(), 1u);
    EXPECT_EQ(player().Coins(), serverCoins());
}

TEST_F(AttackTest, TheCannonStandsAtTheFootOfEveryScreen) {
    ASSERT_TRUE(entersAttack());
    // The scene stays open while the screen changes shape, so the cannon has to be placed anew
    // each time. Its height plus half the camera's height is its distance from the lower edge,
    // which must stay at 0.75.
    for (const auto& [width, height] : {std::pair{540, 1260}, {768, 1024}, {640, 1136}}) {
        Screen::resize(width, height);
        play(0.1);
        EXPECT_NEAR(Object::findShown("cannon")->worldPosition().y + Camera::main()->halfHeight, 0.75, 0.01);
    }
}

TEST_F(AttackTest, ABlockLeavesTheBuildingAndOffersNoShare) {
    // The reply names a building level even though the target's one shield blocks the shot; the
    // view must not turn that level into damage.
    server.alter([](Json& reply) { reply["buildingLevel"] = 12; }, "attack");
    ASSERT_TRUE(entersAttack(1, 1) && command("tap attack_statue") && shows("baozha"));
    play(0.25);
    picture("attack_block");
    ASSERT_TRUE(shows("btnOk"));
    EXPECT_FALSE(isDamaged(BuildingType::Statue));
    EXPECT_FALSE(Object::findShown("btnShare"));
    EXPECT_EQ(text("resultDescText1"), "<color=#C16BB6>Bruno</color> blocked you");
}

TEST_F(AttackTest, AShotTakesItsTime) {
    ASSERT_TRUE(entersAttack());
    EXPECT_NEAR(secondsOfShot("attack_vehicle"), 2.29, fewFrames);
    ASSERT_TRUE(leavesByOk());

    // With a shield that comes from the pet, the same measurement grows by 1.4 seconds, from 2.29
    // to 3.69.
    server.alter([](Json& reply) { reply["shieldByPet"] = 1; }, "attack");
    ASSERT_TRUE(entersAttack(1, 1));
    EXPECT_NEAR(secondsOfShot("attack_house"), 3.69, fewFrames);
}

TEST_F(AttackTest, PetAndBoomArePaidAndOkCutsTheCountShort) {
    const auto boom = ActivityManager::createActivity(
        {{"activityId", 900}, {"activityType", ActivityType::COIN_BOOM}, {"endTime", -1}});
    const auto open = std::make_shared<ActivityData>();
    open->isOpen = true;
    boom->setActivityData(open);
    // With a bet of 3 the coins grow by (100 + 5 + 20 + 10) x 3 = 405. The boom's 20 appears in
    // the text only while its activity is in the map, so the first result reads (100 + 5 + 10) x 3
    // = 345, of which 5 x 3 = 15 is shown as extra.
    server.alter(
        [](Json& reply) {
            reply.update({{"attackReward", coins(100)},
                          {"attackRewardExtra", coins(5)},
                          {"boomReward", coins(20)},
                          {"petSkillRet", {{"skillUsed", 1}}},
                          {"petAttackReward", coins(10)}});
        },
        "attack", 2);

    const int64_t before = player().Coins();
    ASSERT_TRUE(entersAttack(3) && command("tap attack_house") && shows("PetAttack"));
    play(0.8);
    picture("attack_shark");
    // The first tap ends the running count and the second leaves, so the text read next must
    // already hold the full sum.
    ASSERT_TRUE(shows("btnOk") && command("wait 0.7") && command("tap btnOk") && command("tap btnOk"));
    EXPECT_EQ(text("resultDescText2"), "and won <color=#FDDF37>345</color> <color=#23FF52>(+15)</color>!");
    ASSERT_TRUE(isBackAtSlot());
    EXPECT_EQ(player().Coins() - before, 405);

    ASSERT_TRUE(entersAttack(3));
    // Added only after the first attack, so that the same altered reply can be seen without the
    // boom and then with it.
    ActivityManager::Instance().getActivityMap()[900] = boom;
    ASSERT_TRUE(command("tap attack_house") && shows("CoinBoomIcon"));
    play(1);
    picture("attack_boom");
    play(0.7);
    EXPECT_THAT(text("resultDescText2"), HasSubstr("<color=#FFA30E>405</color>"));
}

TEST_F(AttackTest, AnAnswerThatWasLostIsPaidOnceAndBreaksNoOtherBuilding) {
    // The reply is held back so long that the client gives up and shows a notice. The shot at the
    // statue afterwards must deliver the result of the first shot, on the house, without a second
    // payment.
    server.misbehave({Fault::Delay, 3600}, "attack");
    ASSERT_TRUE(entersAttack() && command("tap attack_house") && answersNotice("btnYes"));
    ASSERT_TRUE(command("tap attack_statue") && shows("btnOk"));
    EXPECT_FALSE(isDamaged(BuildingType::Statue));
    ASSERT_TRUE(leavesByOk());
    EXPECT_EQ(player().Coins(), serverCoins());
}

TEST_F(AttackTest, FromTheSecondRefusalOnThePlayerMayLeave) {
    // A bet of 0 makes the server refuse. The first refusal only frees the touch lock, the second
    // brings the notice, and Yes sends a third request whose refusal brings it again, so No can
    // lead back. That makes the three requests counted at the end.
    ASSERT_TRUE(entersAttack(0) && command("tap attack_house"));
    ASSERT_TRUE(comes([] { return state()["touchLock"] == false; }) && command("wait 0.6"));
    EXPECT_EQ(notice(), "");
    ASSERT_TRUE(command("tap attack_house") && answersNotice("btnYes") && answersNotice("btnNo"));
    EXPECT_TRUE(isBackAtSlot());
    EXPECT_EQ(server.requests("attack").size(), 3u);
}

TEST_F(AttackTest, AnIslandInRuinsLeadsBack) {
    // Each level is 0 or 11, so no building is left to shoot at and the scene offers only a
    // notice.
    EXPECT_TRUE(entersAttack(1, 0, {0, 11, 0, 11, 0}) && answersNotice("btnYes") && isBackAtSlot());
}

TEST_F(AttackTest, ANewcomerGetsTheHandAndKeepsTheirTarget) {
    // With no step finished the tutorial is active, unlike in the tests that call finishTutorial.
    GuideUtil::InitFinishedGuides({});
    profile().island->id = 1;
    ASSERT_TRUE(entersAttack() && command("tap btnRevenge") && command("wait 1"));
    EXPECT_THAT(state()["popups"], IsEmpty());
    ASSERT_TRUE(Object::findShown("handNode"));
    EXPECT_LT(glm::distance(Vec2(Object::findShown("handNode")->worldPosition()),
                            Vec2(Object::findShown("attack_nature")->worldPosition())),
              0.1)
        << "the damaged one";
    // The shot completes only the first of the two steps; the second stays open for a later
    // attack.
    ASSERT_TRUE(command("tap attack_nature"));
    EXPECT_TRUE(GuideUtil::IsGuideFinished(GuideStep::Attack) &&
                !GuideUtil::IsGuideFinished(GuideStep::Attack2));
}

TEST_F(AttackTest, ARevengeChangesTheIslandAndStrikesTheEnemyOff) {
    // The server's list is emptied first and the client then told to fetch it anew, so that no
    // friends mix with the rows checked below.
    onServer([](Player& own, Realm&) { own.state<Friends>() = {}; });
    FacebookManager::Instance().needUpdateFriend();
    finishTutorial();
    onServer([](Player& own, Realm&) { own.state<Enemies>().ids = {"bot2", "bot4"}; });
    target("bot4", {0, 0, 11, 0, 0});
    ASSERT_TRUE(entersAttack() && command("tap btnRevenge") && shows("AttackChangeItem"));
    play(0.5);
    picture("attack_list");
    // Bot2 is both the present target and an enemy, yet appears once, as the random player. Only
    // bot4 gets a button for revenge.
    EXPECT_THAT(texts(*Object::findShown("List")),
                ElementsAre("Bruno", testing::_, "Random player", "Diego", testing::_, "Revenge"));

    ASSERT_TRUE(command("tap List/btnRevenge") && comes([] { return text("nameText") == "Diego's island"; }));
    ASSERT_TRUE(command("wait 1") && command("tap attack_house") && leavesByOk());
    EXPECT_EQ(server.requests("attack").back()["targetId"], "bot4");
    onServer([](Player& own, Realm&) { EXPECT_THAT(own.state<Enemies>().ids, ElementsAre("bot2")); });
}

TEST_F(AttackTest, ATargetThatCannotBeHadLeavesTheOldOne) {
    ASSERT_TRUE(entersAttack());
    const auto nowhere = target("bot4", {1, 1, 1, 1, 1});
    // This renames the island in the client's record alone, since target has already read the
    // server's data. The island's files cannot be found, so this case fails on loading, while the
    // other two fail for want of anything to attack.
    nowhere->island->name = "atlantis";
    const auto none = std::make_shared<TargetInfo>(), inRuins = target("bot5", {0, 0, 0, 0, 11});
    for (const auto& [chosen, button] :
         {std::pair{nowhere, "btnNo"}, {inRuins, "btnYes"}, {none, "btnYes"}}) {
        mode().OnSwitchTarget(chosen, AttackIslandManager::TargetType::Revenge);
        ASSERT_TRUE(answersNotice(button));
        EXPECT_EQ(state()["spinner"], false);
    }
    ASSERT_TRUE(command("tap attack_house") && leavesByOk());
    EXPECT_EQ(server.requests("attack").back()["targetId"], "bot2");
    // After three failed switches the shot must still go to bot2 and count as an ordinary attack,
    // not as revenge.
    EXPECT_EQ(server.requests("attack").back()["revenge"], 0);
}

TEST_F(AttackTest, TheListOfFriendsEndsWithoutThemAndReplacesAFriendAsTheRandomTarget) {
    finishTutorial();
    FacebookManager::Release();  // and with it the friends that the top bar has asked for
    server.misbehave({Fault::Drop}, "getFriends");
    ASSERT_TRUE(entersAttack() && command("tap btnFriends") && shows("nobodyNode"));
    ASSERT_TRUE(answersNotice("btnYes"));
    picture("attack_no_friends");
    EXPECT_EQ(state()["spinner"], false);

    // The present target, bot2, now turns out to be a friend, so it can no longer serve as the
    // random target and another has to be requested with bot2 excluded.
    server.alter([](Json& reply) { reply["friends"] = Json::array({{{"_id", "bot2"}}}); }, "getFriends");
    // The list is opened twice to show that the replacement is kept: only one request may have
    // been sent by the end.
    for (int opening = 0; opening < 2; ++opening)
        ASSERT_TRUE(command("wait 0.5") && command("tap CloseButton") && command("wait 0.5") &&
                    command("tap btnRevenge") && shows("btnRandom"));
    ASSERT_EQ(server.requests("randomAttackTargetInfo").size(), 1u);
    EXPECT_EQ(server.requests("randomAttackTargetInfo")[0]["excludeIds"], Json::array({"bot2"}));
}
