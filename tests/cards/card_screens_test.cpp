/*
 * Plays the card screens in the running game against a test server: chests, album, wild cards,
 * trades, seasons and gifts to friends. A test starts its events first, then fills the collection,
 * opens a screen, and taps by node name or calls a button's action. Game time moves by pass(), so
 * the seconds after a tap must cover the animations and answers that follow. Client and server
 * keep separate counts of the cards, which is why the helpers change both and many tests end by
 * comparing them. Lost or altered answers are arranged just before the tap that sends the request.
 */
#include "game/cards/album/card_help_popups.h"
#include "game/cards/album/card_item_popup_controller.h"
#include "game/cards/card_manager.h"
#include "game/cards/card_pack_popup_controller.h"
#include "game/cards/season/season_card_activity.h"
#include "game/cards/season/season_card_packs.h"
#include "game/cards/season/season_notices.h"
#include "game/cards/sending/card_choose_controller.h"
#include "game/cards/sending/card_send_controller.h"
#include "game/cards/sending/golden_card_trade_activity.h"
#include "game/cards/trade/card_for_chest_buy_controller.h"
#include "game/cards/views/card_tips.h"
#include "game/cards/wild/wild_card_controller.h"
#include "game/data/table_manager.h"
#include "game/hud/effects/effect_manager.h"
#include "game/rewards/popups/reward_grid_popup.h"
#include "game/social/gifts_manager.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/ui_guider.h"
#include "server/routes/cards/albums.h"
#include "tests/events/event_test.h"
#include "tests/watching_test.h"

namespace {

struct CardPlay : EventTest {
    static CardManager& cards() { return CardManager::Instance(); }

    // The server gives it, as a reward would.
    Shared<Item> won(const Item& item) {
        // This changes the server's player alone. The caller must hand the item to the client as
        // well, or the two sides differ in expectSameAsServer().
        Shared<Item> delivered;
        onServer([&](Player& player, Realm& realm) { delivered = realm.give(player, item); });
        return delivered;
    }
    void hold(std::vector<int> cardIds, int copies = 1) {
        // won() adds the copies on the server and OnAddOneCard on the client, so a collection
        // built here passes the comparison at the end.
        for (int id : cardIds) cards().OnAddOneCard(won(Item(ItemType::Card, copies, id)), {}, {}, "test");
    }
    void moveToIsland(int id) {
        // Both sides must move, as each has its own idea of the island.
        onServer([&](Player& player, Realm&) { player.island->id = id; });
        KProfileManager::Instance().SetIslandId(id);
    }
    void expectSameAsServer() {
        expectTotalsOfServer();
        const KProfile mine = profile();
        onServer([&](Player& player, Realm& realm) {
            EXPECT_EQ(mine.stars, player.stars);
            for (const Album& album : openAlbums(player, realm))
                for (const auto& card : album.cards) {
                    // Cards of the running season are kept apart from the permanent ones. Before
                    // the first card there may be no collection at all, which counts as 0 copies.
                    const Shared<CardData> held = album.season.empty() ? mine.cardData : mine.seasonCardData;
                    EXPECT_EQ(held ? held->GetCardCount(card->id) : 0, copiesHeld(player, realm, card->id))
                        << card->id;
                }
        });
    }

    // Taps, and gives the screen time to answer.
    static void press(const std::string& name, double seconds = 1) {
        EXPECT_TRUE(tap(name)) << name << " in " << state()["popups"];
        pass(seconds);
    }
    // A bare position instead of a node's name, for screens that go on wherever they are tapped.
    static void pressAnywhere(double seconds = 1) { press("320 900", seconds); }
    template <class T>
    static std::vector<T*> shown() {
        return ui().object().allInChildren<T>(false);
    }
    static void tapCard(int cardId) {
        // The same card can be shown by several popups at once. The last match wins, being the one
        // in front.
        CardItem* topmost = nullptr;
        for (CardItem* card : shown<CardItem>())
            if (card->getCardId() == cardId) topmost = card;
        // This ends tapCard() but not the test that called it, so later steps still run and may
        // fail as well.
        ASSERT_TRUE(topmost) << cardId;
        callAction(topmost->object(), "onClickCard");
        pass(1);
    }
    // Borrows the screenshot helper without deriving from WatchingTest.
    static constexpr auto picture = WatchingTest::picture;
};

TEST_F(CardPlay, AChestDealsItsCardsAndTheBoomsExtraOnes) {
    ASSERT_TRUE(startsWith("cards_boom,season_voyage"));
    for (const Item& chest : {Item(ItemType::MagicalChest, 1), Item(ItemType::SeasonalCardPack, 1, 3)}) {
        const Finish paid = EffectManager::Instance().showRewardAnim({won(chest)}, "test");
        pass(1.5);
        picture(fmt::format("chest{}_waits", chest.itemId));
        pressAnywhere(2);
        // MagicalChest has item id 0 here and gets four extra cards, 12 in all; the pack of id 3
        // gets two and deals six.
        EXPECT_EQ(textOf("moreCardsLabel"), chest.itemId == 0 ? "+4" : "+2");
        pass(7);
        picture(fmt::format("chest{}_dealt", chest.itemId));
        EXPECT_EQ(shown<CardItemGain>().size(), chest.itemId == 0 ? 12u : 6u);
        pressAnywhere();
        // The reward animation may not finish before the dealt cards have been dismissed; whoever
        // awaits it relies on that.
        EXPECT_TRUE(paid.await_ready());
    }
    expectSameAsServer();
}

TEST_F(CardPlay, WhateverAChestHoldsItClosesAndCallsBackOnce) {
    ASSERT_TRUE(startsWith("none"));
    const auto card = [](int id) { return std::make_shared<Item>(ItemType::Card, 1, id); };
    // An empty chest, then one with a null entry and cards such as 7101, whose season isn't
    // running. Neither may leave a popup open or keep the callback from coming.
    for (const Items& contents : {Items{}, Items{nullptr, card(99999), card(7101), card(4242), card(1001)}}) {
        const auto chest = std::make_shared<Item>(ItemType{177}, 1);
        chest->items = contents;
        int calls = 0;
        cards().OnGetCardChest(chest, {nullptr}, "raid", Vec3(0), [&] { ++calls; });
        pass(1);
        pressAnywhere(5);
        pressAnywhere();
        EXPECT_EQ(calls, 1);
        EXPECT_EQ(ui().PopupCount(), 0);
    }
}

TEST_F(CardPlay, ANewCardCountsOnceAndSpareOnesAreWorthTheirStars) {
    ASSERT_TRUE(startsWith("none"));
    const int stars = profile().stars;
    hold({106}, 3), hold({101}, 1), hold({101}, 1);
    // Card 106 has 3 stars and 101 has 1, and first copies count: 3 + 1 = 4. The spare copies, two
    // of 106 and one of 101, make the 2 * 3 + 1 = 7 below.
    EXPECT_EQ(profile().stars, stars + 4);
    EXPECT_EQ(cards().getCardPackNew(1), 2);
    KProfileManager::Instance().AddCard(7101, 5);  // of no running season
    EXPECT_EQ(cards().getSpareCardStar(), 7);

    EXPECT_EQ(cards().getFirstGoldCardId(), 109);
    hold({201, 202, 203, 204, 205, 206, 207, 208});
    // With 201 to 208 held, 209 is the last card its set lacks and goes before 109.
    EXPECT_EQ(cards().getFirstGoldCardId(), 209);
    hold({109, 209, 309}, 2);
    EXPECT_EQ(cards().getFirstGoldCardId(), 309);
    // Counts kinds of cards, not copies: 101 and 106 can be sent. For a chest the golden 109, 209
    // and 309 count too, which makes five.
    EXPECT_EQ(cards().getSpareCards().size(), 2u);
    EXPECT_EQ(cards().getForChestSpareCards().size(), 5u);
    EXPECT_EQ(SeasonCardActivity::expiresIn(86'400'000), "Expires in 1d 0h");
    // One millisecond under a day switches from days and hours to a clock.
    EXPECT_EQ(SeasonCardActivity::expiresIn(86'399'999), "Expires in 23:59:59");
}

TEST_F(CardPlay, TheAlbumLeadsToSetsWhichSwipeOnlyWhileOnTop) {
    ASSERT_TRUE(startsWith("season_voyage,golden_trade,card_set_boost"));
    // Gives some cards one copy and others three, and fills the second set, so that the album
    // shows sets in different states.
    hold({101, 103, 106, 109, 7101, 7104}), hold({102, 105}, 3),
        hold({201, 202, 203, 204, 205, 206, 207, 208, 209});
    CardPackPopupController::createAndPopup();
    pass(1);
    picture("album");
    press("btnInfo");
    picture("help");
    press("btnClose");
    callAction(shown<CardPackItem>().front()->object(), "onClick");
    pass(1);
    picture("set");
    EXPECT_EQ(textOf("titleText"), "Beach Day");

    tapCard(109);
    // The trade lets 109 be sent, but the player has one copy, so the button explains itself
    // instead of opening the list of friends.
    press("sendNode", 0.6);
    EXPECT_EQ(textOf("contentLabel"), "You need a second one before you can send it.");
    picture("card");
    pressAnywhere();
    // The card popup lies on top, so the swipe must not reach the set beneath it.
    ASSERT_TRUE(command("drag 100 500 500 500 0.2"));
    EXPECT_EQ(textOf("titleText"), "Beach Day");
    press("btnClose");
    // The same swipe now turns the page. Going back from the first set wraps round to the last.
    ASSERT_TRUE(command("drag 100 500 500 500 0.2"));
    pass(1);
    EXPECT_EQ(textOf("titleText"), "Fruit Market") << "the last open set";
    press("btnClose");
    // Looking at the first set took the mark off its cards, while 201 keeps its own.
    EXPECT_FALSE(cards().isCardNew(101));
    EXPECT_TRUE(cards().isCardNew(201));
}

TEST_F(CardPlay, AWildCardCompletesASetEvenWhenItsConfirmationIsCancelled) {
    ASSERT_TRUE(startsWith("card_set_boost"));
    // Eight cards of the first set are held, so 109 is the one that completes it.
    hold({101, 102, 103, 104, 105, 106, 107, 108, 201, 205});
    EffectManager::Instance().showRewardAnim({won(Item(ItemType::WildCard, 1, 1))}, "test");
    pass(1.5);
    picture("wild_get");
    pressAnywhere();
    CardPackPopupController::createAndPopup();
    pass(1.5);
    tapCard(109);
    picture("wild_choose");
    // Closing the choice without choosing brings up a tip first, and btnBack returns from there to
    // the choice.
    press("btnClose");
    picture("wild_tip");
    press("btnBack");
    press("selectButton");
    picture("wild_confirm");
    // Replaces the reply with a bare error, so the first confirmation ends in a notice and the
    // wild card must still be usable.
    server.alter(
        [](Json& reply) {
            reply = {{"type", reply["type"]}, {"errorCode", 3}};
        },
        "exchangeWildCard");
    press("btnConfirm");
    ASSERT_TRUE(confirmsNotice());
    pass(1);
    Object& confirmation = shown<UIPopupBase>().back()->object();
    callAction(confirmation, "onConfirm");
    // Closes the popup right after its request went out. The exchange has to finish without it,
    // down to the prize for the set.
    confirmation.get<UIPopupBase>()->Close();
    pass(2);
    pressAnywhere(3);
    EXPECT_TRUE(shows("CardPopupController"));
    picture("set_complete");
    EXPECT_EQ(textOf("cardSetOrigin"), "50 spins");
    press("btnCollect", 6);
    EXPECT_FALSE(shows("CardPackComplete"));
    EXPECT_TRUE(cards().getWildCardList().empty());
    expectSameAsServer();
}

TEST_F(CardPlay, TheAlbumOffersTheWildCardAndThenExplainsItsTrade) {
    ASSERT_TRUE(startsWith("none"));
    cards().addWildCard(won(Item(ItemType::WildCard, 1, 1)));
    // Marks the unlocking step of the trade's guide as finished, so that the album can go on to
    // explain the trade.
    GuideUtil::SetGuideFinished(GuideStep::CardForChestUnlock);
    CardPackPopupController::createAndPopup();
    pass(2);
    // The guide waits while the wild card popup is open and starts within a second of its closing.
    EXPECT_TRUE(shows("WildCardController") && !UIGuider::Instance().inGuide);
    ui().CloseUI<WildCardController>();
    pass(1);
    EXPECT_TRUE(UIGuider::Instance().inGuide);
}

TEST_F(CardPlay, TheSecondSetPaysAnEgg) {
    ASSERT_TRUE(startsWith("none"));
    hold({201, 202, 203, 204, 205, 206, 207, 208, 209});
    // The waiting rewards are received first; the next login step then shows those of card sets.
    runStep(LoginCheck::ReceiveReward);
    pass(1);
    const Routine queue = runStep(LoginCheck::CardPackCompleteReward);
    pass(2);
    picture("set_with_egg");
    press("btnCollect", 9);
    // The login queue must not hang on the popup: once the prize is collected and its egg has
    // played, the routine is over.
    EXPECT_FALSE(queue.isRunning()) << state()["popups"];
    EXPECT_TRUE(profile().pets.contains(2));
    expectSameAsServer();
}

TEST_F(CardPlay, UnclaimedPrizesOfSetsAndSeasonComeAtTheNextLogin) {
    ASSERT_TRUE(startsWith("season_harvest"));
    for (int id = 8101; id <= 8309; ++id)
        if (id % 100 >= 1 && id % 100 <= 9) hold({id});
    runStep(LoginCheck::ReceiveReward);
    pass(1);
    const Routine queue = runStep(LoginCheck::CardPackCompleteReward);
    pass(1);
    // One popup for each set comes first, then the album's grand prize; each must be collected
    // before the next appears.
    for (int set = 0; set < 3; ++set) press("btnCollect", 6);
    picture("season_complete");
    EXPECT_TRUE(shows("SeasonAlbumComplete"));
    press("btnCollect", 6);
    EXPECT_FALSE(queue.isRunning());
    expectSameAsServer();
}

TEST_F(CardPlay, SpareCardsBuyABoxAndCoinsSkipItsWaitOnceThoughTheAnswersAreLost) {
    server.with([](Realm& realm) { realm.settings["offers"] = "all"; });
    ASSERT_TRUE(startsWith("none"));
    moveToIsland(4);
    // Eight copies leave seven spare of each card, enough to fill the box's price.
    hold({101, 102, 104, 106, 107, 108, 109}, 8);
    runStep(NewIslandCheck::CardForChestUnlock);
    pass(1);
    picture("trade_intro");
    press("btnGo");
    press("220 1056");  // through the tutorial's hole
    picture("trade_boxes");
    callAction(shown<CardForChestBuyCellController>().front()->object(), "onClick");
    pass(1);
    picture("trade");
    EXPECT_EQ(textOf("numberLabel"), "7/7");
    // The server carries out the trade but its answer is lost. Confirming the notice sends the
    // same cards, which the server must take as a repeat and not as a second trade.
    server.misbehave({GameServer::Fault::Drop}, "recycleCards");
    press("buttonTrade");
    command("key back");
    ASSERT_TRUE(confirmsNotice()) << "the same cards are offered again";
    pass(1);
    // The number of taps depends on what the box deals, so it taps on until the list of boxes is
    // back, at most 40 times.
    for (int taps = 0; taps < 40 && !shows("CardForChestBuyController"); ++taps) {
        if (!tap("btnCollect")) command("tap 320 900");
        pass(1);
    }
    pass(1);
    picture("trade_waits");
    const auto& box = *TableManager::getCardForChestCfg()[0];
    EXPECT_EQ(CardManager::stateOf(box), CardManager::BoxState::Waiting);
    // Empties the client's purse alone, so that the skip leads to the coin shop. The amount is put
    // back afterwards, or the final totals would not match the server's.
    const int64_t coins = std::exchange(profile().coins, 0);
    callAction(shown<CardForChestBuyCellController>().front()->object(), "onClick");
    pass(1);
    EXPECT_TRUE(shows("ReplenishController"));
    command("key back"), pass(1);
    profile().coins = coins;
    KProfileManager::Instance().addOneRewardItem(won(Item(ItemType::Coin, 10'000'000)), "test");
    server.misbehave({GameServer::Fault::Drop}, "skipCDForChest");
    // Two taps, a lost answer and a closed screen must still end in one skip, paid once; the
    // comparison at the end would show a second charge.
    for (int taps = 0; taps < 2; ++taps)
        callAction(shown<CardForChestBuyCellController>().front()->object(), "onClick");
    ui().CloseUI<CardForChestBuyController>();
    ASSERT_TRUE(confirmsNotice());
    pass(1);
    EXPECT_EQ(CardManager::stateOf(box), CardManager::BoxState::Ready);
    expectSameAsServer();
}

TEST_F(CardPlay, ASeasonIsIntroducedAndAPastOneOpensWithItsOwnCards) {
    ASSERT_TRUE(startsWith("season_voyage"));
    // Writes the past season on the server alone, so the client can learn of it only by asking for
    // the expired albums.
    onServer([](Player& player, Realm&) {
        const auto past = player.state<PlayerCards>().seasons["season_harvest"] =
            SeasonCardData::defaultData();
        past->AddCard(8101, 2);
    });
    hold({7601, 7605, 7608, 7609});
    SeasonIntroducePopController::createAndPopup(
        SeasonCardActivity::getCurSeasonCardActivity()->getIntroducePath());
    pass(1);
    picture("season_intro");
    press("btnGo");
    press("seasonPanel");
    picture("season_album");
    press("btnSeasonInfo");
    ASSERT_TRUE(command("drag 500 650 200 650 0.2"));
    pass(1);
    picture("season_info");
    EXPECT_TRUE(Object::findShown("leftNode"));
    press("btnClose");
    press("setCell");
    picture("season_set");
    press("btnClose");
    press("btnClose");

    // Adds a past season to the answer without adding cards for it. The list shows failedNode, yet
    // the banner of season_harvest has to appear in the end.
    server.alter(
        [](Json& reply) {
            reply["seasonalAlbums"].push_back({{"activityName", "season_lost"}, {"activityType", 31}});
        },
        "getExpiredSeasonalAlbums");
    press("albumNode");
    ASSERT_TRUE(sees("failedNode"));
    press("failedNode");
    ASSERT_TRUE(sees("failedNode")) << "a second try ends too";
    ASSERT_TRUE(sees("ExpiredBanner"));
    pass(1);
    picture("season_past");
    press("ExpiredBanner");
    press("setCell");
    press("btnRight");
    EXPECT_EQ(textOf("titleText"), "Farmyard");
    // The two copies are those written on the server above, so the past album shows its own cards
    // and not the running season's.
    EXPECT_EQ(shown<CardItem>().front()->getOwnCount(), 2);
}

TEST_F(CardPlay, ASeasonThatEndsInTheOpenAlbumGivesWayToTheNext) {
    ASSERT_TRUE(startsWith("season_voyage:0:200,season_harvest:200:4000"));
    hold({7101}, 3);
    // Three copies of one card count as one kind of spare card.
    EXPECT_EQ(cards().getSpareCards().size(), 1);
    CardPackPopupController::createAndPopup();
    pass(1);
    ASSERT_TRUE(Object::findShown("seasonPanel"));
    // 190 s in the background and 25 s in play carry the clock past the 200 s at which the first
    // season ends, with the album still open.
    ASSERT_TRUE(command("minimise 190"));
    pass(25);

    const auto* season = SeasonCardActivity::getCurSeasonCardActivity();
    ASSERT_TRUE(season);
    EXPECT_EQ(season->getActivityName(), "season_harvest");
    EXPECT_THAT(cards().getSpareCards(), IsEmpty());
    picture("season_changed");
    press("seasonPanel");
    const Object* album = ui().object().findBelow("SeasonCardPackPopController000");
    ASSERT_TRUE(album);
    // Season cards of the old run must not count towards the new one, so its bar starts at 0 of
    // 27.
    EXPECT_EQ(album->findBelow("bar")->inChildren<Text>()->text.get(), "0/27");
    hold({8101});
    expectSameAsServer();
}

TEST_F(CardPlay, AGoldenTradeFreesItsCardsForSending) {
    ASSERT_TRUE(startsWith("golden_trade"));
    hold({101, 102, 104, 106, 109, 309}, 2);
    // Golden cards stay barred unless the running trade lists them; 309 is not listed, even with a
    // spare copy.
    EXPECT_EQ(CardItemPopupController::refusal(*TableManager::GetCardById(309), 2), "cardsend_tips2");
    GoldenCardTradeActivity::current()->onEntranceClicked();
    pass(1);
    picture("golden_trade");
    callAction(*Object::findShown("cardButton"), "onClick1");
    pass(2);
    picture("send_friends");
    ASSERT_TRUE(shows("CardSendController"));

    // With 3 cards already sent, 109 and 102 reach the day's limit of five, so 104 finds no room.
    GiftsManager::Instance().CardSentCount = 3;
    CardChooseController::createAndPopup("bot3", 109, 3);
    pass(1);
    tapCard(102);
    tapCard(104);
    picture("send_cards");
    EXPECT_EQ(textOf("contentLabel"), "You can't pick any more cards today.");
}

TEST_F(CardPlay, ASpareCardGoesToAFriend) {
    ASSERT_TRUE(startsWith("none"));
    hold({101, 102}, 2);
    CardSendController::createAndPopup(101);
    pass(2);
    const std::string name = textOf("nameLabel");
    press("nameInput");
    // Searching for the full name of a friend has to leave a single row, which the next tap opens.
    command("type " + name), command("key enter"), pass(1);
    EXPECT_EQ(shown<CardSendCellController>().size(), 1u) << name;
    press("friendRow");
    picture("send_to");
    press("selectBtn");
    tapCard(102);
    press("selectBtn", 2);
    picture("sent");
    EXPECT_TRUE(shows("CardSendSuccessController"));
    EXPECT_EQ(ui().PopupCount(), 1) << state()["popups"];
    // Card 101 came along from the opening call and 102 was added here. Both had one spare copy,
    // so none is left.
    EXPECT_EQ(GiftsManager::Instance().CardSentCount, 2);
    EXPECT_TRUE(cards().getSpareCards().empty());
    expectSameAsServer();
}

TEST_F(CardPlay, ACardWhoseAnswerIsLostHasGoneOnce) {
    ASSERT_TRUE(startsWith("none"));
    hold({101}, 3);
    CardSendController::createAndPopup(101);
    pass(2);
    press("friendRow");
    press("selectBtn");
    server.misbehave({GameServer::Fault::Drop}, "sendGifts");
    // Twelve seconds leave time for the request to be repeated after the lost answer.
    press("selectBtn", 12);
    EXPECT_TRUE(shows("CardSendSuccessController")) << state();
    // 3 - 1 = 2 copies still leave a spare one. Had the card gone twice, one copy would remain and
    // this list would be empty.
    EXPECT_EQ(cards().getSpareCards().size(), 1);
    expectSameAsServer();
}

TEST_F(CardPlay, AGuestWhoAsksForACardIsOfferedFacebook) {
    ASSERT_TRUE(startsWith("none"));
    hold({101});
    CardPackPopupController::createAndPopup();
    pass(1);
    callAction(shown<CardPackItem>().front()->object(), "onClick");
    pass(1);
    tapCard(102);
    press("askNode");
    picture("ask");
    // A guest has no Facebook to post to, so asking leads to the popup for binding it.
    EXPECT_TRUE(shows("BindFBController")) << state()["popups"];
}

TEST_F(CardPlay, TheNoticeOfASeasonsEndCallsBackWhenClosed) {
    ASSERT_TRUE(startsWith("season_voyage"));
    int calls = 0;
    SeasonExpiredPopController::createAndPopup("Activity/season_voyage/ExpiredPopup", [&] { ++calls; });
    pass(1);
    picture("season_over");
    EXPECT_EQ(calls, 0);
    press("btnGo");
    EXPECT_EQ(calls, 1);
}

TEST_F(CardPlay, SingleCardsCantBeClosedUnseen) {
    ASSERT_TRUE(startsWith("season_voyage"));
    int calls = 0;
    cards().OnGetOneCardAsGift(won(Item(ItemType::Card, 1, 7609)), {}, [&] { ++calls; });
    pass(0.5);
    // The tap comes half a second in, before the card has been shown. It may not dismiss the gift,
    // so the callback is still due.
    press("btnClose", 2);
    picture("gift");
    EXPECT_EQ(calls, 0);
    press("btnClose");
    EXPECT_EQ(calls, 1);

    EffectManager::Instance().showRewardAnim({won(Item(ItemType::RandomCard, 1))}, "test");
    pass(2);
    press("btnClose");
    expectSameAsServer();

    runStep(NewIslandCheck::CardTip);
    pass(1);
    picture("card_tip");
    press("btnClose");
    EXPECT_FALSE(runStep(NewIslandCheck::CardTip).isRunning()) << "it shows once";

    Items packs{std::make_shared<Item>(ItemType::DynamicCard, 1)};
    for (int id : {1, 5, 6, 7, 99})
        packs.push_back(std::make_shared<Item>(ItemType::SeasonalCardPack, 1, id));
    // The DynamicCard is at index 0, so index 4 is the pack of id 7. Its guid carries a card's id
    // here.
    packs[4]->guid = 7104;
    SubRewardController::createAndPopup(packs, {});
    pass(2);
    picture("packs");
    callAction(shown<SeasonCardDynamicCard>().front()->object(), "onClick");
    pass(1.5);
    picture("known_card");
    EXPECT_THAT(textOf("cardLabel"), HasSubstr("0/9"));
}

}  // namespace
