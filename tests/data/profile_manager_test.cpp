/*
 * Checks the rules by which a player's coins, spins, shields, cards and other items change. Calls
 * go to the profile manager, and the tests compare its result, the stored amount, the announced
 * events and sometimes the analytics record. `ProfileManager` is just another name for the shared
 * fixture, whose player has 100 coins, 50 spins and 1 shield.
 */
#include "game/data/profile_manager.h"

#include <fmt/format.h>

#include <sstream>

#include "game/analytics/firebase_manager.h"
#include "tests/data/player_test.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using ProfileManager = PlayerTest;

Shared<Item> item(ItemType type, int64_t count, int32_t id = 0) {
    return std::make_shared<Item>(type, count, id);
}

TEST_F(ProfileManager, WhatIsRefusedChangesNothing) {
    // One more than the player owns, as is the 51 for spins below. A refusal returns false and
    // announces nothing.
    EXPECT_FALSE(player().CostCoins(101, "slot"));
    EXPECT_FALSE(player().AddCoins(-1, "slot"));
    EXPECT_FALSE(player().CostSpins(-1, "slot"));
    EXPECT_FALSE(player().CostSpins(51, "slot"));
    EXPECT_FALSE(player().AddShields(-1));
    EXPECT_FALSE(player().CostShields(-1));
    EXPECT_FALSE(player().RefreshSpins(-1));
    EXPECT_THAT(heard(), IsEmpty());
    EXPECT_EQ(player().Coins(), 100);
    EXPECT_EQ(player().Spins(), 50);
}

TEST_F(ProfileManager, EveryChangeIsAnnouncedOnce) {
    // Spending exactly what is there is allowed. Adding 0 is announced too, and both kinds of
    // tokens send a red dot after their own event.
    EXPECT_TRUE(player().CostCoins(100, "slot"));
    EXPECT_TRUE(player().AddCoins(0, "daily"));
    EXPECT_TRUE(player().AddGems(5, ""));
    EXPECT_TRUE(player().AddTokens(2, ""));
    EXPECT_TRUE(player().AddTokens2(2, ""));
    EXPECT_TRUE(player().AddSaveTheDogEnergy(1, ""));
    EXPECT_THAT(heard(), ElementsAre("Coin", "Coin", "Gem", "Token", "RedDot 24", "Token2", "RedDot 28",
                                     "SaveTheDogEnergy"));
    EXPECT_EQ(player().Coins(), 0);

    // The false keeps the change silent. Stars take negative amounts and may fall below zero.
    player().AddStars(-3, false);
    // Equal to the current amount, so there is nothing to correct or announce. The same holds for
    // the gems and spins below, though `RefreshSpins` still returns true.
    player().checkCoins(0);
    player().checkGems(5);
    EXPECT_TRUE(player().RefreshSpins(50));
    EXPECT_THAT(heard(), IsEmpty());
    EXPECT_EQ(player().Stars(), -3);

    player().checkCoins(70);
    player().RefreshSpins(40);
    EXPECT_THAT(heard(), ElementsAre("Coin", "Spins"));
}

TEST_F(ProfileManager, CountersStopAtTheEndOfTheirRange) {
    player().AddGems(2'000'000'000, "");
    // The sum of 4,000,000,000 does not fit into 32 bits, so it stops at the highest value and
    // does not wrap round. Coins do the same at 64 bits.
    player().AddGems(2'000'000'000, "");
    EXPECT_EQ(player().Gems(), 2'147'483'647);
    player().SetCoins(9'000'000'000'000'000'000);
    player().AddCoins(9'000'000'000'000'000'000, "");
    EXPECT_EQ(player().Coins(), 9'223'372'036'854'775'807);
}

TEST_F(ProfileManager, ShieldsBeyondTheCapAreOfferedAsSpins) {
    player().AddShields(1);
    EXPECT_EQ(player().Shields(), 2);
    EXPECT_EQ(lastChange().toSpin, 0);

    // 2 + 3 makes 5, which is 2 over the cap of 3. The surplus is only reported in `toSpin`; the
    // spins stay at 50.
    player().AddShields(3, true, "slot_shield");
    EXPECT_EQ(player().Shields(), 3);
    EXPECT_EQ(player().Spins(), 50);  // whoever shows the shields adds them
    EXPECT_EQ(lastChange().itemNum, 3);
    EXPECT_EQ(lastChange().toSpin, 2);
    EXPECT_TRUE(lastChange().anim);

    // Not checked against what is there, unlike coins and spins: 3 - 5 leaves -2.
    player().CostShields(5);
    EXPECT_EQ(player().Shields(), -2);
}

// What analytics heard of gains and uses: what, how many, why.
std::vector<std::string> recorded() {
    std::vector<std::string> all;
    std::istringstream calls(
        Files::read(Files::Path(App::options().data) / "services/analytics.jsonl").value_or(""));
    for (std::string call; std::getline(calls, call);) {
        const Json json = parseJson(call);
        const Json& event = member(json, "parameters");
        // Passes over calls that concern no item. A gain gives its reason as get_scene, a use as
        // consume_scene.
        if (!event.is_object() || !event.contains("prop_type")) continue;
        all.push_back(
            fmt::format("{} {} {}", as<Str>(event["prop_type"]), as<int32_t>(event["prop_number"]),
                        as<Str>(event[event.contains("get_scene") ? "get_scene" : "consume_scene"])));
    }
    return all;
}

TEST_F(ProfileManager, GainsAndUsesAreRecordedWithTheirReason) {
    Options::set("services.available", true);
    FirebaseManager::Instance().Init();
    play(0.1);
    player().AddShields(2);  // no reason, no record
    // The shields are already full with 1 + 2 = 3, so none of these 2 fits: the record shows 0
    // shields and 2 spins.
    player().AddShields(2, true, "slot_shield");
    player().CostCoins(5, "slot");
    // More than the 95 coins left, so it is refused and leaves no record, while the gain of 0
    // below does.
    player().CostCoins(500, "slot");
    player().AddCoins(0, "daily");
    // Without a reason, spins are recorded as "unknow", whereas shields are not recorded at all.
    player().AddSpins(5);
    player().addOneRewardItem(item(ItemType::Shield, 1), "gifts");
    EXPECT_THAT(recorded(), ElementsAre("shield 0 slot_shield", "spin 2 shield_to_spin", "coin 5 slot",
                                        "coin 0 daily", "spin 5 unknow", "shield 1 gifts"));
    FirebaseManager::Release();
}

TEST_F(ProfileManager, SpinsTellWhenTheyAreNoLongerFull) {
    // 50 spins count as full, so going from 50 to 49 is reported. Later the step from 51 to 50 is
    // not, because 50 is still full.
    player().CostSpins(1, "slot");
    EXPECT_EQ(lastChange().extraParam, "changeToNotFull");
    player().AddSpins(2);
    EXPECT_EQ(lastChange().itemNum, 2);
    player().CostSpins(1, "slot");
    EXPECT_EQ(lastChange().extraParam, "");
}

TEST_F(ProfileManager, RewardsAreCreditedByTheirKind) {
    EXPECT_FALSE(player().addRewardItems({}, "gifts"));
    // The coins need a 64-bit count, the empty entry is skipped, and the count of a pet becomes
    // its level. Stars are not credited on this way.
    EXPECT_TRUE(player().addRewardItems({item(ItemType::Coin, 5'000'000'000), item(ItemType::Star, 9),
                                         nullptr, item(ItemType::PetExp, 7), item(ItemType::Pet, 1, 2)},
                                        "gifts"));
    EXPECT_EQ(player().Coins(), 5'000'000'100);
    EXPECT_EQ(player().Stars(), 0);
    EXPECT_EQ(player().Profile()->petExp, 7);
    EXPECT_EQ(player().Profile()->pets[2]->level, 1);
    heard();

    // A star is announced but not added, and a shield is neither announced nor added, so whoever
    // grants them has to credit them separately.
    for (ItemType type : {ItemType::Star, ItemType::Token, ItemType::Shield, ItemType::Treasure_Token})
        player().addOneRewardItem(item(type, 2), "");
    EXPECT_THAT(heard(), ElementsAre("Star", "Token", "RedDot 24", "Treasure_Token"));
    EXPECT_EQ(player().Shields(), 1);
}

TEST_F(ProfileManager, ItemsThatOpenEventsWaitForThem) {
    auto first = item(ItemType::ItemToActivity, 1, 5), second = item(ItemType::ItemToActivity, 1, 5);
    second->guid = 2;
    player().addOneRewardItem(first, "");
    player().addOneRewardItem(second, "");
    // Both items have id 5, so the guid decides which one goes. The next call finds no guid 3 and
    // removes nothing.
    player().removeItemToActivity(5, 2);
    player().removeItemToActivity(5, 3);
    EXPECT_THAT(*player().getItemToActivitys(), ElementsAre(first));
}

TEST_F(ProfileManager, CardsGoToTheAlbumOfTheirId) {
    // The ids stand at both edges of the season album: 7001 and 440100 belong to it, their
    // neighbours 7000 and 440101 to the ordinary one.
    for (int32_t id : {7000, 7001, 440100, 440101, 101, 101}) player().AddCard(id, 1);
    player().AddCard(7001, 1);
    const KProfile& profile = *player().Profile();
    EXPECT_TRUE(profile.seasonCardData->HasCard(7001) && profile.seasonCardData->HasCard(440100));
    EXPECT_TRUE(profile.cardData->HasCard(7000) && profile.cardData->HasCard(440101));
    // Spare means more than one copy, counted over both albums.
    EXPECT_THAT(player().getSpareCardIdList(), ElementsAre(101, 7001));

    player().CostCard(101, 2);
    // Sets the count and does not add to it: 2 copies become 5, not 7.
    player().UpdateCard(7001, 5);
    EXPECT_FALSE(player().HasCard(101));
    EXPECT_EQ(player().GetCardCount(7001), 5);
}

TEST_F(ProfileManager, EqualEquipmentIsOnePieceInTheBag) {
    player().AddEquip(5, 2);
    player().AddEquip(5, 2);
    ASSERT_EQ(player().getEquipInfoList()->size(), 1u);
    EXPECT_EQ(player().getEquipInfoList()->front()->itemCount, 4);
}

TEST_F(ProfileManager, WithoutAPlayerEverythingReadsAsNothing) {
    // The next call of `player` creates a manager that has no profile.
    KProfileManager::Release();
    EXPECT_EQ(player().UserId(), "null");
    EXPECT_EQ(player().Coins() + player().Spins() + player().IslandId(), 0);
    EXPECT_FALSE(player().AddCoins(5, "daily"));
    EXPECT_FALSE(player().HasCard(101));
    // The bag is a null pointer here and must be checked before use, while the chest info below is
    // still an object that can be read.
    EXPECT_EQ(player().getBagItemList(), nullptr);
    EXPECT_EQ(player().getCardForChestInfo(1)->cd, 0);
    player().AddCard(101, 1);
    player().addItemToActivity(item(ItemType::ItemToActivity, 1));
    EXPECT_THAT(heard(), IsEmpty());
}

}  // namespace
