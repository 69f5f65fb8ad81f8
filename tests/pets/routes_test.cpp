/*
 * Plays the server's pet and equipment routes against a realm whose clock and player the tests can
 * change by hand. A request goes through logic() or ask(), and a test then checks the reply's
 * errorCode and fields together with the player's own fields. realm.skip() moves the clock on, so
 * waits and feeding periods run out without real waiting. Pets have an order to keep: an egg must
 * be hatched before it can be fed, and a pet shows its skill in a raid while it is in battle and
 * fed.
 */
#include "server/routes/pets/equipment.h"
#include "server/routes/pets/pet_skill.h"
#include "tests/server/realm_test.h"

namespace {

class PetRoutesTest : public RealmTest {
protected:
    PetRoutesTest() : RealmTest(4) {}

    Json logic(const std::string& route, Json body) {
        return ask("logic.logicHandler." + route, std::move(body));
    }
    static int codeOf(const Json& reply) { return as<int32_t>(member(reply, "errorCode")); }

    // Each test picks the number itself, since repeated and outdated numbers are part of what is
    // tested; feed() counts its own up.
    Json merge(int count, std::vector<EquipInfo> made, int number) {
        Json list = Json::array();
        for (const EquipInfo& piece : made) list.push_back(piece.ToJson());
        return logic("equipMerge", {{"itemId", 1}, {"count", count}, {"equipList", list}, {"seq", number}});
    }
    EquipInfo piece(int64_t guid, int seconds = 60, int id = 2) {
        return {guid, id, 1, realm.now() + seconds * 1000};
    }
    Json feed(ItemType food, int petId = 1) {
        return logic("feedPet", {{"petId", petId}, {"foodType", static_cast<int>(food)}, {"seq", ++seq}});
    }
    // Hatching comes first because an egg can't be fed. ASSERT_EQ needs a function returning void,
    // and on failure it leaves this helper, not the calling test.
    void takesAlongFed(int petId) {
        realm.give(player, Item(ItemType::Pet, 1, petId));
        logic("hatchPet", {{"petId", petId}});
        logic("setPetInBattle", {{"petId", petId}});
        ASSERT_EQ(codeOf(feed(ItemType::PetFoodComm, petId)), 0);
    }
};

TEST_F(PetRoutesTest, RefusesWrongMergesWithTheBagAndBooksARepeatOnce) {
    addReadyPieces(player, 1, 5);
    // The merges run here, in the order of the list, while the array is built; the loop below only
    // reads the replies.
    const std::pair<Json, int> refused[] = {{merge(4, {piece(200'000)}, 1), 700},
                                            {merge(8, {}, 2), 701},
                                            {merge(5, {piece(200'000), piece(200'000)}, 3), 707},
                                            {merge(3, {piece(200'000, 60, 9)}, 4), 707},
                                            {merge(3, {piece(2)}, 5), 707}};
    for (const auto& [reply, code] : refused) {
        EXPECT_EQ(codeOf(reply), code);
        EXPECT_EQ(member(reply, "bagData").size(), 1);
    }
    EXPECT_EQ(player.mergeSeq, 0);

    const std::vector<EquipInfo> made{piece(200'000), piece(200'001)};
    // Number 9 goes out twice and gets code 0 both times, yet the five pieces are spent once and
    // the bag holds just the two made ones.
    for (int sent = 0; sent < 2; ++sent) EXPECT_EQ(codeOf(merge(5, made, 9)), 0);
    EXPECT_EQ(player.bagData.size(), 2);  // the empty stack is gone
    EXPECT_EQ(codeOf(merge(3, {}, 8)), 702);
}

TEST_F(PetRoutesTest, EndsAWaitForGemsForAnAdOrInItsLastMinute) {
    addReadyPieces(player, 1, 8);
    merge(8, {piece(200'000, 1000), piece(200'001, 3000), piece(200'002, 3000)}, 1);
    const auto cut = [&](int64_t guid, int how, int number) {
        return logic("equipMergeCD", {{"guid", guid}, {"opType", how}, {"seq", number}});
    };
    player.gems = 1;
    EXPECT_EQ(codeOf(cut(200'000, 1, 2)), 720);
    player.gems = 5;
    EXPECT_EQ(cut(200'000, 1, 3)["gems"], 3);
    EXPECT_EQ(cut(200'001, 2, 4)["equipInfo"]["guid"], 200'001);  // still waiting

    EXPECT_EQ(codeOf(logic("equipMergeConfirm", {{"guidList", {200'001}}, {"seq", 5}})), 710);
    // 1140 of the 3000 seconds alone would leave 1860, so the confirm succeeds because the ad had
    // already cut the wait. The refusal above did not use up number 5, and guid 7, which is none
    // of the merged pieces, is left out of the answer.
    realm.skip(1'140'000);
    EXPECT_EQ(logic("equipMergeConfirm", {{"guidList", {7, 200'001}}, {"seq", 5}})["guidList"],
              Json({200'001}));
    EXPECT_EQ(readyPieces(player, 2), 2);

    const int stars = player.stars;
    EXPECT_EQ(codeOf(logic("useEquip", {{"itemId", 3}})), 731);
    EXPECT_EQ(logic("useEquip", {{"itemId", 2}})["stars"], stars + 2);
    EXPECT_EQ(player.attackWeapon, 2);
}

TEST_F(PetRoutesTest, DropsTheTutorialsChestOnceAndThenWoodenOnes) {
    std::vector<std::size_t> pieces;
    // The loop counts in the player's own field because chestOfBuild takes the count from the
    // player. Entry i belongs to count i + 1: 8 pieces at 2, then 4 at 7 and at 12.
    for (player.buildingCount = 1; player.buildingCount <= 12; ++player.buildingCount) {
        const auto chest = chestOfBuild(player, realm);
        pieces.push_back(chest ? chest->items.size() : 0);
    }
    EXPECT_EQ(pieces, (std::vector<std::size_t>{0, 8, 0, 0, 0, 0, 4, 0, 0, 0, 0, 4}));
}

TEST_F(PetRoutesTest, FeedsOnlyWhatThereIs) {
    EXPECT_NE(codeOf(feed(ItemType::PetFoodFree)), 0);  // an egg
    EXPECT_EQ(logic("hatchPet", {{"petId", 1}})["petInBattle"], 1);
    EXPECT_EQ(codeOf(feed(ItemType::PetFoodFree)), 0);
    const int64_t freeAgain = player.freeFeedCD;
    EXPECT_NE(codeOf(feed(ItemType::PetFoodFree)), 0);
    EXPECT_EQ(codeOf(feed(ItemType::PetFoodFreeAd)), 0);
    EXPECT_EQ(player.freeFeedCD, freeAgain);

    EXPECT_EQ(feed(ItemType::PetExp)["petExp"], 40);  // 60 were lacking
    EXPECT_EQ(player.pets[1]->level, 2);
    player.pets[1]->level = 10;
    EXPECT_EQ(feed(ItemType::PetExp)["petExp"], 40);
    EXPECT_NE(realm.give(player, Item(ItemType::Pet, 1, 1))->itemType, ItemType::Pet);
}

TEST_F(PetRoutesTest, AFedPetInBattlePaysForEachUnitOfTheBet) {
    takesAlongFed(PetId::Parrot);
    const auto raid = [&] {
        player.raidBet = 3;
        return ask("logic.islandHandler.raid", {{"seq", ++seq}});
    };
    player.spinCount = 0;  // a newcomer finds coins in every hole
    player.pets[1]->curExp = 98;
    const int64_t before = player.coins;
    const Json reply = raid();
    // The reply gives amounts for one unit of the bet, but the coins are booked for all three: a
    // sum of 500 here means 1500 more coins.
    int64_t perUnit = reply["petRaidReward"]["itemCount"];
    EXPECT_GT(perUnit, 0);
    for (const char* list : {"raidRewards", "raidRewardsExtra"})
        for (const Json& hole : reply[list]) perUnit += hole["itemCount"].get<int64_t>();
    EXPECT_EQ(player.coins - before, 3 * perUnit);
    EXPECT_EQ(reply["petSkillRet"]["levelDest"], 2);
    EXPECT_EQ(reply["stars"], player.stars);

    realm.skip(5 * Realm::hourMs);
    EXPECT_FALSE(raid().contains("petSkillRet"));
    takesAlongFed(PetId::Shark);
    EXPECT_FALSE(raid().contains("petSkillRet"));
    EXPECT_EQ(skillPercent(player, realm, PetId::Shark), 10);
}

TEST_F(PetRoutesTest, AFedTurtleBlocksItsShareOfAttacksAndLearnsFromThem) {
    EXPECT_FALSE(turtleDefense(player, realm));
    takesAlongFed(PetId::Turtle);
    int blocked = 0;
    for (int attack = 0; attack < 60; ++attack) blocked += turtleDefense(player, realm) != nullptr;
    EXPECT_TRUE(blocked > 0 && blocked < 20) << blocked;
    // The meal gave 50 and each block adds 5, with a new level at 100: 12 blocks make 110, which
    // leaves 10.
    EXPECT_EQ(player.pets[PetId::Turtle]->curExp, (50 + 5 * blocked) % 100);
}

}  // namespace
