/*
 * Plays reward animations and checks when the items fly, when they are credited and what the
 * player owns afterwards. The Rewards fixture turns two events into lists: a start time for each
 * RewardFlyEvent and an item type for each ItemChanged. A test calls an effect, lets game time run
 * with secondsTo or play, then reads those lists, the returned Finish and the player's totals.
 */
#include "game/core/event_params.h"
#include "game/pets/merge/merge_manager.h"
#include "tests/effects/effects_test.h"

namespace {

// Writes down when each kind of item began to fly, and in which order the kinds were credited.
struct Rewards : EffectsTest, Entity {
    void SetUp() override {
        EffectsTest::SetUp();
        EventManager::Instance().AddListener(EventKeys::RewardFlyEvent, {this, &Rewards::onFlight});
        EventManager::Instance().AddListener(EventKeys::ItemChanged, {this, &Rewards::onCredit});
        start = Clock::time();
    }
    void onFlight(const ItemFlyEventParam&) { flights.push_back(Clock::time() - start); }
    void onCredit(const ItemChangeEventParam& change) { credits.push_back(change.ItemType); }

    double start = 0;
    std::vector<double> flights;
    std::vector<ItemType> credits;
};

TEST_F(Rewards, CurrenciesFlyFirstAndEachIsCreditedAsItLands) {
    using enum ItemType;
    const int stars = player().Stars(), shields = player().Shields();
    const Finish paid = effects().showRewardAnim(
        {item(Star, 8), item(Coin, 100), item(Shield, 1), item(Gem, 5), item(Token, 3), item(Spins, 10)},
        "test");
    EXPECT_THAT(credits, IsEmpty());
    EXPECT_LT(secondsTo(paid), 10);

    const auto at = [](double seconds) { return testing::DoubleNear(seconds, fewFrames); };
    // Three starts stand against five credits, so the two lists can't be paired entry by entry.
    // The Shield adds no credit and leaves the player's shields as they were.
    EXPECT_THAT(flights, ElementsAre(at(0), at(0.6), at(1.8)));
    EXPECT_THAT(credits, ElementsAre(Spins, Coin, Gem, Token, Star));
    EXPECT_EQ(player().Stars(), stars + 8);
    EXPECT_EQ(player().Shields(), shields);
}

TEST_F(Rewards, AServersTotalThatComesInMidFlightCountsThemOnce) {
    const int64_t coins = player().Coins();
    const int spins = player().Spins();
    const Finish landed = effects().showRewardAnim(
        {std::make_shared<Item>(ItemType::Coin, 500), std::make_shared<Item>(ItemType::Spins, 10)}, "test");
    // Both totals from the server already hold the reward in flight. The player has to keep the
    // flying 500 apart: coins + 500 - 70 reads as coins - 70 until the landing adds the 500, which
    // gives coins + 430.
    player().checkCoins(coins + 500 - 70);  // a building was bought
    player().RefreshSpins(spins + 10 - 1);  // and a spin made
    EXPECT_EQ(player().Coins(), coins - 70);

    secondsTo(landed);
    EXPECT_EQ(player().Coins(), coins + 430);
    EXPECT_EQ(player().Spins(), spins + 9);
    player().SetCoins(1000);
    EXPECT_EQ(player().Coins(), 1000);
}

TEST_F(Rewards, AWholeBagFliesInWithinAFewSeconds) {
    const int64_t coins = player().Coins();
    const int spins = player().Spins();
    Items bag;
    // Even places hold coins and odd ones spins: 17 items of 2 make 34 of either kind, which must
    // arrive as one credit per kind.
    for (int i = 0; i < 34; ++i) bag.push_back(item(i % 2 ? ItemType::Spins : ItemType::Coin, 2));
    EXPECT_LT(secondsTo(effects().showRewardAnim(bag, "test")), 5);
    EXPECT_THAT(credits, ElementsAre(ItemType::Spins, ItemType::Coin));
    EXPECT_EQ(player().Coins(), coins + 34);
    EXPECT_EQ(player().Spins(), spins + 34);
    EXPECT_EQ(bag[0]->itemCount, 2);
}

TEST_F(Rewards, WhatHasNothingToShowEndsAtOnce) {
    using enum ItemType;
    const Items lists[] = {
        {}, {nullptr}, {item(Shield, 1)}, {item(ItemType(999), 1)}, {item(RandomCard, 1)}, {item(Star, 0)}};
    for (const Items& items : lists) {
        int calls = 0;
        // No time is played here, so an effect with nothing to show must have finished by the time
        // then() returns, and must call back exactly once.
        effects().showRewardAnim(items, "test").then(nobody, [&] { calls++; });
        EXPECT_EQ(calls, 1);
    }
}

TEST_F(Rewards, ACallerThatIsGoneLosesItsCallbackButNoItem) {
    const int64_t coins = player().Coins();
    const int gems = player().Gems();
    UIBase& screen = targetScreen(true);
    bool called = false;
    const Finish paid = effects().showRewardAnim({item(ItemType::Coin, 100), item(ItemType::Gem, 5)}, "test");
    paid.then(screen, [&] { called = true; });
    play(0.1);
    screen.Close();
    EXPECT_LT(secondsTo(paid), 10);
    EXPECT_FALSE(called);
    EXPECT_EQ(player().Coins(), coins + 100);
    EXPECT_EQ(player().Gems(), gems + 5);
}

TEST_F(Rewards, ItemsFromSeveralPlacesAreCreditedAsOneAndStayAsTheyAre) {
    const int64_t coins = player().Coins();
    const Items items{item(ItemType::Coin, 100), nullptr, item(ItemType::Coin, 50)};
    EXPECT_LT(secondsTo(effects().showMultiRewardAnim(items, {Vec3(1, 1, 0)}, "test")), 10);
    // Both flights begin within the call itself, before the clock moves, hence the exact zeros.
    // The null item starts none, and 100 + 50 arrive as a single credit.
    EXPECT_THAT(flights, ElementsAre(0, 0));
    EXPECT_THAT(credits, ElementsAre(ItemType::Coin));
    EXPECT_EQ(player().Coins(), coins + 150);
    EXPECT_EQ(items[0]->itemCount, 100);
}

TEST_F(Rewards, BoxesPayAllThatIsInThemOnce) {
    using enum ItemType;
    const int64_t coins = player().Coins();
    const Items boxes{item(Box, 1, 1, {item(Coin, 100), item(Card, 1, 101), item(WildCard, 1)}),
                      item(GiftBox, 1, 2, {item(Coin, 100), nullptr, item(WildCard, 1), item(Equip, 1, 3)}),
                      item(Box, 1, 1)};
    const Finish paid = effects().showRewardAnim(boxes, "test");
    player().checkCoins(coins + 200);  // the server's total holds them already
    // Goes on for at most 100 rounds and taps only while a popup is open, so boxes that don't
    // finish fail the test instead of hanging it.
    for (int taps = 0; taps < 100 && !paid.await_ready(); taps++) {
        play(0.5);
        if (UIManager::Instance().PopupCount() > 0) ASSERT_TRUE(command("tap 320 1000"));
    }
    ASSERT_TRUE(paid.await_ready());
    EXPECT_EQ(flights.size(), 1u);
    EXPECT_EQ(player().Coins(), coins + 200);
    EXPECT_EQ(player().GetCardCount(101), 1);
    EXPECT_EQ(player().getBagItemList()->size(), 2u);
    EXPECT_TRUE(MergeManager::Instance().board().tileOf(3)) << "the weapon lies on its board";
    EXPECT_EQ(boxes[0]->items[0]->itemCount, 100);
}

TEST_F(Rewards, ARestartEndsAllFlightsSilently) {
    bool called = false;
    const auto call = [&] { called = true; };
    effects().showRewardAnim({item(ItemType::Coin, 100), item(ItemType::Gem, 1)}, "test").then(nobody, call);
    effects().showEggGetAnim(item(ItemType::EasterEgg, 1, 1)).then(nobody, call);
    effects().showRaidAnim().then(nobody, call);
    play(0.2);
    game().ReleaseAll();
    // Plays on after the release, so that a callback left over from a flight would have time to
    // show itself.
    play(4);
    EXPECT_FALSE(called);
    EXPECT_FALSE(EffectManager::InstanceExists());
}

}  // namespace
