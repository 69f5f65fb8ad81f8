#include "tests/life/life_test.h"

#include "game/data/records/pet_id.h"
#include "game/pets/pet_manager.h"

TEST_F(LifeTest, FromTheFirstHouseToAPetOnTheFourthIsland) {
    // Monday noon. The tutorial builds a house, and leads through eighteen spins with an attack and a raid.
    ASSERT_TRUE(logsIn());
    ASSERT_TRUE(spinsUntil(GuideUtil::IsNewbieGuideFinished));
    ASSERT_TRUE(rests());
    EXPECT_TRUE(hasAsked("islandHandler.attack") && hasAsked("islandHandler.raid"));

    // The second building drops a chest, whose pieces are merged into a better cannon and shovel.
    ASSERT_TRUE(playsUntil([] { return profile().raidWeapon == 102; }));
    ASSERT_TRUE(rests());
    EXPECT_EQ(profile().attackWeapon, 2);

    ASSERT_TRUE(playsOnTo(2));

    // After a break all is still there, and the daily bonus greets them.
    const int32_t stars = profile().stars;
    ASSERT_TRUE(restartsAfter(1));
    ASSERT_TRUE(rests());
    EXPECT_EQ(profile().stars, stars);
    EXPECT_EQ(server.requests("claimDailyBonus").size(), 1u);

    // On the third island they pay for spins, and spend coins on cards.
    ASSERT_TRUE(playsOnTo(3));
    const int32_t spins = profile().spins, purchases = profile().iapCount;
    ASSERT_TRUE(buysSpins());
    EXPECT_EQ(profile().iapCount, purchases + 1);
    EXPECT_GT(profile().spins, spins);

    ASSERT_TRUE(spinsUntil([] { return profile().coins >= 200'000; }));
    ASSERT_TRUE(rests());
    const int64_t savings = profile().coins;
    ASSERT_TRUE(buysInStore("payButton") && does("until CardGetPopupController 9"));
    ASSERT_TRUE(rests());
    EXPECT_TRUE(hasAsked("buyChest"));
    EXPECT_LT(profile().coins, savings);

    // Tuesday. Rivals have been here overnight, the second daily bonus is due, and friends have sent coins.
    ASSERT_TRUE(restartsAfter(24));
    ASSERT_TRUE(rests());
    EXPECT_EQ(server.requests("claimDailyBonus").size(), 2u);
    const int64_t coins = profile().coins;
    ASSERT_TRUE(taps("menuBtnObj") && taps("btnGifts") && taps("tabCoins") && taps("collectButton"));
    ASSERT_TRUE(rests());
    EXPECT_GT(profile().coins, coins);

    // With a higher bet on to the fourth island, which brings an egg.
    ASSERT_TRUE(
        goesOnUntil([] { return KProfileManager::Instance().Bet() >= 5; }, [] { does("tap betButton"); }));
    ASSERT_TRUE(playsOnTo(4));
    ASSERT_TRUE(taps("petBtn") && does("until lockNode 9") && taps("320 520"));
    ASSERT_TRUE(rests());
    const auto parrot = PetManager::Instance().getPetInfo(PetId::Parrot);
    ASSERT_TRUE(parrot);
    EXPECT_EQ(parrot->status, PetManager::Hatched);
}
