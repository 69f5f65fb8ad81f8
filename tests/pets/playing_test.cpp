/*
 * Plays the pets and the merge board through the game's screens against a test server, with taps
 * and drags at places on the screen. Tests prepare the player in the server's books and restart
 * the game, since the client takes them over at login. Then they play, often with an answer
 * dropped or garbled, and call `expectTheServersFigures` to prove that client and server agree.
 * The merges are sent in order from a stored queue, so several tests stop the game while requests
 * are unanswered and look at what the next login makes of them.
 */
#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "game/core/device_helper.h"
#include "game/core/server_clock.h"
#include "game/data/on_the_way.h"
#include "game/pets/merge/equip_chest_manager.h"
#include "game/pets/merge/merge_manager.h"
#include "game/pets/pet_manager.h"
#include "game/pets/pet_skill_over_controller.h"
#include "game/store/ad_manager.h"
#include "game/ui/guide/ui_guider.h"
#include "server/routes/pets/equipment.h"
#include "server/routes/pets/pet_skill.h"
#include "server/routes/social/friends.h"
#include "server/routes/social/island_news.h"
#include "tests/island/island_test.h"

namespace {

// As if so much of what the player has were a reward that lands only after the action.
void whileInFlight(const Item& reward, const std::function<void()>& action) {
    // The profile goes without the amount while the action runs, and `OnTheWay` is what tells the
    // game that it is still to come.
    ASSERT_TRUE(KProfileManager::Instance().use(reward.itemType, reward.itemCount, ""));
    OnTheWay flight;
    flight.add(reward);
    action();
    KProfileManager::Instance().gain(reward.itemType, reward.itemCount, "");
}

// Starts on the island where the pets are open, with their first guides done and no popup in the
// way.
class PetsTest : public IslandTest {
protected:
    PetsTest() : IslandTest(4) {}

    void SetUp() override {
        ASSERT_TRUE(logsIn());
        for (GuideStep step : {GuideStep::PetUnlockPop, GuideStep::PetClickEntrance})
            GuideUtil::SetGuideFinished(step);
        UIGuider::Instance().Hide();
        for (UIPopupBase* popup : UIManager::Instance().object().allInChildren<UIPopupBase>()) popup->Close();
        play(1);
        // Once more, for a guide that came up while the popups were closing.
        UIGuider::Instance().Hide();
    }

    [[nodiscard]] static bool restarts() {
        DeviceHelper::Instance().RestartApplication();
        play(0.5);
        return tapsGuest() && reachesGame();
    }

    static const MergeBoard& board() { return MergeManager::Instance().board(); }
    static std::string placeOf(const Object& node) {
        const Vec2 at = Canvas::worldToScreen(node.worldPosition());
        // World positions grow upwards, but the commands count from the top, so y is turned over.
        return fmt::format("{:.0f} {:.0f}", at.x, Screen::size().y - at.y);
    }
    static std::string tile(int index) {
        // Index 9 is row 1, column 2: `grid_1_2`.
        return placeOf(*find(fmt::format("grid_{}_{}", index / 7, index % 7)));
    }
    // Waits for the screen to take input first, as a drag during an animation would be lost, and
    // leaves time for the merge to play out afterwards.
    static void drags(int from, int to) {
        ASSERT_TRUE(soon([] { return !isLocked(); }));
        play(0.5);
        command(fmt::format("drag {} {} 0.4", tile(from), tile(to)));
        play(1.5);
    }
    // The place is worked out by the caller, before this wait, so the target must already stand
    // still.
    static void tapsOn(const std::string& place) {
        play(1);
        command("tap " + place);
    }
    [[nodiscard]] static bool usesNewWeapon() {
        // The popup opens by itself after a merge; its stars come first, and the weapon can be
        // taken only after them.
        if (!soon([] { return shows("lvupStarImg"); })) return false;
        play(0.8);
        screenshot("merge_use");
        return soon([] { return shows("tapLabel"); }) && taps("useWeapon") &&
               soon([] { return !shows("useWeapon"); });
    }

    // With these pieces, and past the board's tutorial.
    [[nodiscard]] bool opensBoardWith(int id, int count) {
        for (int step = 201; step <= 207; ++step) GuideUtil::SetGuideFinished(static_cast<GuideStep>(step));
        onServer([&](Player& player) {
            addReadyPieces(player, id, count);
            player.attackWeapon = 12;
            player.gems = 10;
        });
        return restarts() && taps("equipEntrance") && soon([] { return shows("CentralNode"); });
    }

    void expectTheServersFigures() {
        onServer([](Player& booked) {
            EXPECT_EQ(profile().stars, booked.stars);
            EXPECT_EQ(profile().gems, booked.gems);
            EXPECT_EQ(profile().petExp, booked.petExp);
            EXPECT_EQ(profile().petFoodComm, booked.petFoodComm);
            EXPECT_EQ(profile().mergeSeq, booked.mergeSeq);
            // A copy, so the lookups below may add an empty piece for a missing guid, whose count
            // then differs from the server's.
            auto own = board().getClientEquipDic();
            EXPECT_EQ(own.size(), booked.bagData.size());
            for (const auto& stack : booked.bagData) {
                EXPECT_EQ(own[stack->guid].itemCount, stack->itemCount);
                // The time is compared only for pieces that still wait, where it decides when they
                // are done.
                if (MergeBoard::isWaiting(*stack))
                    EXPECT_EQ(own[stack->guid].upgradeTime, stack->upgradeTime);
            }
        });
    }
};

TEST_F(PetsTest, TheFirstChestLeadsThroughTheWholeTutorial) {
    Shared<Item> chest;
    server.with([&, id = KProfileManager::Instance().UserId()](Realm& realm) {
        realm.find(id)->buildingCount = 2;
        // The server makes the chest, so its contents are in the books before the client shows it.
        chest = chestOfBuild(*realm.find(id), realm);
    });
    EquipChestManager::Instance().OnGetEquipChest(chest, Vec3(0), "build", {});
    ASSERT_TRUE(soon([] { return shows("tapToOpenText"); }) && taps("chestTap"));
    ASSERT_TRUE(soon([] { return shows("tapToCollectText"); }));
    screenshot("merge_chest");
    ASSERT_TRUE(taps("chestTap") && taps("okButton"));
    tapsOn(placeOf(*find("equipEntrance")));
    ASSERT_TRUE(soon([] { return shows("CentralNode"); }));
    play(1);
    screenshot("merge_guide");

    drags(0, 1);
    ASSERT_TRUE(taps("okButton"));
    tapsOn(tile(1));
    ASSERT_TRUE(usesNewWeapon() && taps("okButton"));
    drags(7, 3);
    // This merge makes two pieces at once, so the second lies on the next tile and has the next
    // guid.
    EXPECT_EQ(board().pieceOn(4)->guid, board().pieceOn(3)->guid + 1);
    tapsOn(tile(3));
    ASSERT_TRUE(usesNewWeapon());
    tapsOn(placeOf(*find("closeBtnRect")));
    ASSERT_TRUE(soon([] { return !shows("CentralNode"); }));

    EXPECT_FALSE(UIGuider::Instance().inGuide);
    EXPECT_EQ(profile().attackWeapon, 2);
    EXPECT_EQ(profile().raidWeapon, 102);
    expectTheServersFigures();
}

TEST_F(PetsTest, BubblesFillTheRoomOfAMergeAndGemsEndItsWait) {
    // One piece more than the board has tiles, so exactly one goes into a bubble.
    ASSERT_TRUE(opensBoardWith(6, 7 * board().rows() + 1));
    drags(0, 1);
    screenshot("merge_bubbles");
    ASSERT_TRUE(taps("BubbleItem"));
    EXPECT_TRUE(board().getBubbleDic().empty());
    for (const auto& [button, name] :
         {std::pair{"btnInfoTransform", "merge_tip"}, {"btnInfo", "merge_info"}}) {
        ASSERT_TRUE(taps(button));
        play(1);
        screenshot(name);
        // The two popups close in different ways: one by a tap beside it, the other by the back
        // key.
        command(shows("mergeLabel") ? "tap 320 100" : "key back");
        play(0.5);
    }

    tapsOn(tile(1));
    ASSERT_TRUE(soon([] { return shows("gemButton"); }));
    play(0.6);
    screenshot("merge_speed_up");
    // Half of the 10 gems are in flight, so the button has to work with the other 5.
    whileInFlight(Item(ItemType::Gem, 5),
                  [] { ASSERT_TRUE(taps("gemButton") && soon([] { return !shows("gemButton"); })); });
    // The wait is over: the piece has left its own guid and joined the ready pieces of kind 7.
    EXPECT_EQ(board().pieceOn(1)->guid, 7);
    // The speed-up cost 2 of the 10 gems, and the 5 in flight have landed again.
    EXPECT_EQ(profile().gems, 8);
    expectTheServersFigures();
}

TEST_F(PetsTest, AVideoCutsAWaitOnceThoughItsAnswerIsLost) {
    Options::set("ads.answer", "watch");
    ASSERT_TRUE(opensBoardWith(9, 3));
    drags(0, 1);
    // Taken before the video, to measure how much of the wait it cuts.
    const int64_t due = board().pieceOn(1)->upgradeTime;
    tapsOn(tile(1));
    server.misbehave({GameServer::Fault::Drop}, "equipMergeCD");
    ASSERT_TRUE(taps("videoButton") && taps("btnYes") && soon([] { return !shows("videoButton"); }));
    // The configured time is in seconds, the due time in milliseconds. Two requests went out, but
    // the wait is cut once.
    EXPECT_EQ(due - board().pieceOn(1)->upgradeTime, AdManager::Instance().getEquipCDTime() * 1000);
    EXPECT_EQ(server.requests("equipMergeCD").size(), 2u);
    expectTheServersFigures();

    // This time the game restarts instead of asking again, so the login alone has to bring the
    // shortened wait.
    server.misbehave({GameServer::Fault::Drop}, "equipMergeCD");
    tapsOn(tile(1));
    ASSERT_TRUE(taps("videoButton") && until([&] { return server.requests("equipMergeCD").size() == 3; }));
    ASSERT_TRUE(restarts());
    expectTheServersFigures();
}

TEST_F(PetsTest, AVideoFeedsThePetWhileItsFreeFoodIsAway) {
    Options::set("ads.answer", "watch");
    for (int step = 303; step <= 308; ++step) GuideUtil::SetGuideFinished(static_cast<GuideStep>(step));
    onServer([](Player& player) {
        // The assignment inside the brackets puts the parrot in battle and yields its id as the
        // key.
        player.pets[player.petInBattle = PetId::Parrot]->status = PetManager::Hatched;
        player.petFoodComm = 1;
    });
    ASSERT_TRUE(restarts() && taps("petBtn"));
    // The first feeding uses the free food, the second the one that a video pays for.
    for (const ItemType food : {ItemType::PetFoodFree, ItemType::PetFoodFreeAd}) {
        const int64_t fedUntil = profile().pets[PetId::Parrot]->activeExpireTime;
        play(2);
        // The pet's common food is away during the feeding. It is still 1 afterwards, so the free
        // food was used and not this one.
        whileInFlight(Item(ItemType::PetFoodComm, 1), [&] {
            ASSERT_TRUE(taps("btnFoodFree"));
            ASSERT_TRUE(soon([=] { return profile().pets[PetId::Parrot]->activeExpireTime > fedUntil; }));
        });
        EXPECT_EQ(profile().petFoodComm, 1);
        EXPECT_EQ(server.requests("feedPet").back()["foodType"], static_cast<int>(food));
        play(10);
    }
    const int64_t fedUntil = profile().pets[PetId::Parrot]->activeExpireTime;
    // The clock jumps to 3 seconds before the food runs out, and after 1.5 seconds of play the pet
    // is still fed. One second past the end it is hungry.
    for (const auto& [moment, isHungry] : {std::pair{fedUntil - 3000, false}, {fedUntil + 1000, true}}) {
        ServerClock::set(moment);
        play(1.5);
        EXPECT_EQ(shows("hungryNode"), isHungry);
    }
    expectTheServersFigures();
}

TEST_F(PetsTest, AMergeThatTheServerHasNotHeardOfSurvivesARestartAndIsSentOnce) {
    ASSERT_TRUE(opensBoardWith(6, 10));
    play(1);
    MergeManager& merge = MergeManager::Instance();
    // Moves a piece to a tile that no new layout would choose, so the comparison below also covers
    // the player's own arrangement.
    merge.swapMapData(9, 30);
    merge.mergeWeapon({0, 1, 2});
    merge.mergeWeapon({3, 4, 5});  // waits behind the first, which is never answered in this run
    const Json before = board().toJson();
    // Ends the game at once, without waiting for the answers, so both merges are left in the
    // stored queue.
    GameManager::Instance().ReleaseAll();
    ASSERT_TRUE(logsIn());

    ASSERT_TRUE(until([] { return !LocalStorage::HasKey("CacheMergeRequest"); }));
    EXPECT_EQ(board().toJson(), before);
    // Each merge has been booked once, though the first may have been sent in both runs.
    EXPECT_EQ(profile().mergeSeq, 2);
    expectTheServersFigures();

    // A stored request that doesn't fit the server's books. It must not block the login: the board
    // is laid out anew, which empties tile 30.
    LocalStorage::SetString("CacheMergeRequest",
                            R"([{"seq":3,"rType":9,"request":{"seq":3},"equipDic":{}}])");
    ASSERT_TRUE(restarts());
    EXPECT_FALSE(board().pieceOn(30));
    expectTheServersFigures();
}

TEST_F(PetsTest, AFinishedWaitWhoseAnswerIsLostKeepsTheMergesBehindIt) {
    onServer([](Player& player) { addReadyPieces(player, 6, 3); });
    ASSERT_TRUE(opensBoardWith(9, 3));
    // Sorted by kind, because the test doesn't rely on the order in which the board lays out its
    // pieces.
    std::map<int, std::vector<int>> tiles;
    for (int tile = 0; tile < 6; ++tile) tiles[board().pieceOn(tile)->itemId].push_back(tile);
    drags(tiles[9][0], tiles[9][1]);
    // The first merge has to be booked before the next step, or the wait could not be confirmed.
    ASSERT_TRUE(until([] { return !LocalStorage::HasKey("CacheMergeRequest"); }));
    server.misbehave({GameServer::Fault::Drop}, "equipMergeConfirm");
    server.with([](Realm& realm) { realm.skip(Realm::dayMs); });
    // Both clocks move by the same day, so client and server agree that the wait is over.
    ServerClock::set(ServerClock::now() + Realm::dayMs);
    ASSERT_TRUE(until([&] { return server.requests("equipMergeConfirm").size() == 1; }));
    // Joins the queue behind the confirmation, whose answer never comes in this run.
    MergeManager::Instance().mergeWeapon(tiles[6]);
    const auto merged = board().getClientEquipDic().size();
    GameManager::Instance().ReleaseAll();
    ASSERT_TRUE(logsIn());

    ASSERT_TRUE(until([] { return !LocalStorage::HasKey("CacheMergeRequest"); }));
    EXPECT_EQ(board().getClientEquipDic().size(), merged);
    expectTheServersFigures();
}

TEST_F(PetsTest, ARefusedMergeBuildsTheBoardFromTheServersBag) {
    ASSERT_TRUE(opensBoardWith(6, 3));
    // Takes one of the three pieces from the books behind the client's back, so the server refuses
    // the merge that the client still shows.
    onServer([](Player& player) { addReadyPieces(player, 6, -1); });
    drags(0, 1);
    ASSERT_TRUE(confirmsNotice());
    play(1);
    EXPECT_EQ(board().getClientEquipDic().at(6).itemCount, 2);
    // One node for each remaining piece: those of the refused merge must be gone from the screen
    // as well.
    EXPECT_EQ(find("dragLayer")->children().size(), 2);
}

TEST_F(PetsTest, TheEggHatchesAndItsTutorialReachesALevel) {
    // The guide shows its hand only when a step is ready, so this waits for it before each tap.
    const auto followsHand = [](const std::string& target) {
        if (!soon([] { return shows("tipNode"); })) return false;
        tapsOn(placeOf(*find(target)));
        return true;
    };
    screenshot("pet_entrance");
    ASSERT_TRUE(taps("petBtn") && soon([] { return shows("lockNode"); }));
    play(1.5);
    screenshot("pet_egg");
    tapsOn("320 520");
    ASSERT_TRUE(soon([] { return shows("collectNode"); }));
    play(0.5);
    screenshot("pet_hatched");
    Screen::resize(640, 1400);
    ASSERT_TRUE(taps("collectNode"));
    play(0.1);
    // The change of size in the middle of the slide must leave the buttons where the guide and the
    // taps below can find them.
    Screen::resize(640, 1136);  // while the buttons slide in
    ASSERT_TRUE(soon([] { return shows("tipNode"); }));
    play(1);
    screenshot("pet_hungry");
    for (const char* target : {"btnFood", "skillIcon", "skillInfoLabel", "btnExp"})
        ASSERT_TRUE(followsHand(target)) << target;
    ASSERT_TRUE(soon([] { return shows("lvupStarImg"); }));
    play(0.7);
    screenshot("pet_level");
    ASSERT_TRUE(followsHand("skillInfoLabel") && followsHand("btnInfoNode"));
    play(1);
    screenshot("pet_tip");
    tapsOn("320 1000");
    ASSERT_TRUE(soon([] { return !shows("activeLabel"); }));
    screenshot("pet_full");
    EXPECT_EQ(textOf("expBar/levelLabel"), "2");

    // A swipe to the left leads to the next pet, which the player doesn't have yet.
    command("drag 500 500 200 500 0.2");
    play(1);
    screenshot("pet_locked");
    EXPECT_TRUE(shows("lockNode"));
    ASSERT_TRUE(taps("btnBack") && soon([] { return state()["showing"] == "slot"; }));
    expectTheServersFigures();
    ASSERT_TRUE(restarts());
    // The hatching has reached the server, as the pet comes back hatched with the next login.
    EXPECT_EQ(PetManager::Instance().getPetInfo(1)->status, PetManager::Hatched);
}

TEST_F(PetsTest, AnotherPetComesAlongOnceTheServerHasAgreed) {
    server.with([id = std::string(profile()._id)](Realm& realm) {
        Player& player = *realm.find(id);
        realm.give(player, Item(ItemType::Pet, 1, PetId::Shark));
        for (auto& [petId, pet] : player.pets) pet->status = PetManager::Hatched;
        player.petInBattle = PetId::Shark;
    });
    for (int step = int(GuideStep::PetClickEntrance); step <= int(GuideStep::PetClickInfo); ++step)
        GuideUtil::SetGuideFinished(static_cast<GuideStep>(step));
    ASSERT_TRUE(restarts() && taps("petBtn") && taps("leftNode"));

    // A garbled answer must leave the old pet in battle: the profile changes only when a proper
    // one arrives.
    server.misbehave({GameServer::Fault::Garble}, "setPetInBattle");
    ASSERT_TRUE(taps("selectNode") && confirmsNotice());
    EXPECT_EQ(profile().petInBattle, PetId::Shark);
    ASSERT_TRUE(taps("selectNode") && soon([] { return !shows("selectNode"); }));
    EXPECT_EQ(profile().petInBattle, PetId::Parrot);
    onServer([](Player& booked) { EXPECT_EQ(booked.petInBattle, PetId::Parrot); });
}

TEST_F(PetsTest, TheSkillPopupReplaysEachLevel) {
    for (const int petId : {PetId::Shark, PetId::Turtle}) {
        PetManager::Instance().addPetFromItem(Item(ItemType::Pet, 1, petId));
        PetManager::Instance().getPetInfo(petId)->curExp = 90;
        // 90 + 230 points make 320. The two levels use up 300 of them, which leaves the 20
        // expected below.
        const auto skill = PetSkillRet::Parse(Json{{"skillExp", 230}, {"levelSrc", 1}, {"levelDest", 3}});
        const Routine popup =
            run(nobody, PetSkillOverController::createAndPopup(*PetManager::Instance().getPetInfo(petId),
                                                               125'000, skill, Vec3(0)));
        play(1.9);
        screenshot(fmt::format("pet_skill_{}", petId));

        std::set<std::string> levels;
        // Collects each text that the label shows while the popup runs. The comma drops the result
        // of the insertion, so only the end of the popup stops the wait. The empty text is what is
        // found while no level is shown.
        ASSERT_TRUE(soon([&] { return levels.insert(textOf("lvupLabel")), !popup.isRunning(); }));
        EXPECT_THAT(levels, ElementsAre("", "Level 2", "Level 3"));
        EXPECT_EQ(PetManager::Instance().getPetInfo(petId)->level, 3);
        EXPECT_EQ(PetManager::Instance().getPetInfo(petId)->curExp, 20);
    }
}

TEST_F(PetsTest, AnAttackThatTheTurtleBlocksShowsItsGainOnce) {
    const auto onRealm = [&](const std::function<void(Player&, Realm&)>& action) {
        server.with([&, id = std::string(profile()._id)](Realm& realm) { action(*realm.find(id), realm); });
    };
    onRealm([](Player& player, Realm& realm) {
        realm.give(player, Item(ItemType::Pet, 1, PetId::Turtle));
        player.pets[PetId::Turtle]->status = PetManager::Hatched;
        // Close enough to the next level that a single block reaches it.
        player.pets[PetId::Turtle]->curExp = 98;
    });
    ASSERT_TRUE(restarts());
    play(3);
    onRealm([](Player& player, Realm& realm) {
        IslandMessage attack;
        attack.type = IslandMessage::MessageType::Attack;
        // The server books the experience here, before the news goes out, and the client must add
        // the same gain only once.
        attack.petSkillRet = usePetSkill(player, realm, PetId::Turtle);
        tellIslandNews(player, realm, realm.anotherPlayer(player), attack);
    });
    ASSERT_TRUE(soon([] { return shows("desLabel"); })) << state();
    play(1);
    screenshot("turtle_blocked");
    ASSERT_TRUE(soon([] { return !shows("desLabel"); }));
    // A second report of the same attack would show the label again within these seconds.
    EXPECT_FALSE(holdsWithin(5, [] { return shows("desLabel"); }));
    EXPECT_EQ(PetManager::Instance().getPetInfo(PetId::Turtle)->level, 2);
    expectTheServersFigures();
}

TEST_F(PetsTest, TheTurtlesBlocksWhileAwayAreReplayedUpToWhatTheServerHas) {
    Json news = Json::array();
    PetInfo booked;
    server.with([&, id = std::string(profile()._id)](Realm& realm) {
        Player& player = *realm.find(id);
        realm.give(player, Item(ItemType::Pet, 1, PetId::Turtle));
        player.pets[PetId::Turtle]->status = PetManager::Hatched;
        player.pets[PetId::Turtle]->curExp = 98;
        // The blocks are booked in the order in which they happened, but each goes to the front of
        // the list, so the latest news stands first.
        for (const int64_t ago : {20'000, 10'000}) {
            IslandMessage attack;
            attack.player = asKnown(realm.anotherPlayer(player));
            attack.time = realm.now() - ago;
            attack.petSkillRet = usePetSkill(player, realm, PetId::Turtle);
            news.insert(news.begin(), attack.ToJson());
        }
        // Copied after both blocks: this is the state that the replay has to arrive at, neither
        // short of it nor beyond.
        booked = *player.pets[PetId::Turtle];
    });
    server.alter([=](Json& reply) { reply["islandMessages"] = news; }, "getIslandMessages");
    ASSERT_TRUE(restarts() && soon([] { return shows("listNode"); }) && taps("btnClose")) << state();
    ASSERT_TRUE(soon([] { return shows("lvupStarImg"); }) && soon([] { return !shows("desLabel"); }));
    EXPECT_EQ(PetManager::Instance().getPetInfo(PetId::Turtle)->ToJson(), booked.ToJson());
    expectTheServersFigures();
}

TEST_F(PetsTest, AWeaponWhoseAnswerIsLostCanBeTakenAgainAndPaysItsStarsOnce) {
    // Set before the board opens, because the weapon is offered as soon as it does.
    server.misbehave({GameServer::Fault::Drop}, "useEquip");
    ASSERT_TRUE(opensBoardWith(102, 1));
    ASSERT_TRUE(soon([] { return shows("tapLabel"); }) && taps("useWeapon"));
    // Long enough for the client to give up on the lost answer and ask whether to try again.
    play(20);
    ASSERT_TRUE(taps("btnYes") && soon([] { return !shows("btnYes"); }) && taps("useWeapon"));
    ASSERT_TRUE(soon([] { return !shows("useWeapon"); }));
    EXPECT_EQ(KProfileManager::Instance().RaidWeapon(), 102);
    // The stars are among these figures, so paying them for both requests would show here.
    expectTheServersFigures();
}

// Begins one island earlier than `PetsTest`, so the pets have yet to be unlocked by play.
struct ReachingThePets : IslandTest {
    ReachingThePets() : IslandTest(3) {}
};

TEST_F(ReachingThePets, TheFourthIslandLeadsToTheEgg) {
    // One building is a step behind the others, so a single build completes the island.
    ASSERT_TRUE(arrivesWith({4, 5, 5, 5, 5}) && taps("house/quickBuildButton") && taps("btnNext"));
    ASSERT_TRUE(soon([] { return shows("bigWheel"); }) && taps("buttonNode"));
    ASSERT_TRUE(soon([] { return shows("PetUnlockController000"); })) << state();
    ASSERT_TRUE(taps("btnOk"));
    play(2);
    screenshot("pet_entrance_guide");
    const Json circle = state()["touchable"].at(0);  // all else lies under the guide's mask
    ASSERT_TRUE(command(fmt::format("tap {} {}", circle["x"].dump(), circle["y"].dump())));
    ASSERT_TRUE(soon([] { return shows("lockNode"); })) << state();
    play(2);
    screenshot("pet_first_egg");
    EXPECT_TRUE(GuideUtil::IsGuideFinished(GuideStep::PetClickEntrance));
    // The parrot comes with the unlocking; no test code has given it to the player.
    EXPECT_TRUE(profile().pets.contains(PetId::Parrot));
}

}  // namespace
