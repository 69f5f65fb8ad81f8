/*
 * Plays the events through the real screens against the test server: collecting symbols, hunting
 * for treasure, trading eggs, shooting at targets and laying pictures. Each case puts the records
 * close to an interesting edge, acts by taps or a spin, and then checks the client's state and, in
 * most cases, the totals of both sides. Several cases lose, alter or refuse an answer to see that
 * nothing is counted twice and the screen stays usable. The pauses follow the animations, and a
 * tap that comes too early can miss its target.
 */
#include <numeric>

#include "game/activities/activity_checks.h"
#include "game/activities/collect/collect_activity.h"
#include "game/activities/collect/collect_reward_popups.h"
#include "game/activities/egg_raids/egg_raids_activity.h"
#include "game/activities/egg_raids/egg_raids_screens.h"
#include "game/activities/egg_raids/raid_egg_get_controller.h"
#include "game/activities/jigsaw/jigsaw_activity.h"
#include "game/activities/jigsaw/jigsaw_screens.h"
#include "game/activities/target_shooting/target_shooting_activity.h"
#include "game/activities/target_shooting/target_shooting_main_controller.h"
#include "game/activities/target_shooting/target_shooting_popups.h"
#include "game/activities/treasure_hunt/treasure_hunt_activity.h"
#include "game/activities/treasure_hunt/treasure_main_controller.h"
#include "game/activities/treasure_hunt/treasure_popups.h"
#include "game/data/local_storage.h"
#include "game/slot/spin_layer.h"
#include "game/ui/guide/guide_util.h"
#include "tests/collections/collections_test.h"

namespace {

TEST_F(Collections, OneGainPassesSeveralSectionsAndTheLastOneEndsTheEvent) {
    ASSERT_TRUE(startsWith("triple_collection"));
    event<CollectActivity>().onEntranceClicked();
    pause(1);
    picture("triple_introduction");
    EXPECT_EQ(Object::findShown("background")->size().y, 760);
    ASSERT_TRUE(taps("btnGo"));
    ASSERT_TRUE(comesToRest());

    // The three bolts add 3 to 32, and 35 passes the sections of 10 and 20, which gives two
    // rewards at once and leaves 5.
    setRecord(event<CollectActivity>(), [](ActivityData& record) { record.collectCount = 32; });
    spinThreeBolts();
    ASSERT_TRUE(shows("btnCollect"));
    EXPECT_EQ(event<CollectActivity>().getRewardItems().size(), 2u);
    ASSERT_TRUE(taps("btnCollect"));
    ASSERT_TRUE(comesToRest());
    EXPECT_EQ(event<CollectActivity>().getActivityData()->collectCount, 5);
    EXPECT_EQ(event<CollectActivity>().getChangedValue(), 0);

    setRecord(event<CollectActivity>(), [](ActivityData& record) {
        // Section 11 is the last one. From 599 of 600 the three bolts overshoot the goal, and as
        // no section follows, the progress label disappears with the event.
        record.collectRewardIndex = 11, record.collectMax = 600, record.collectCount = 599;
    });
    spinThreeBolts();
    ASSERT_TRUE(shows("btnCollect"));
    EXPECT_EQ(event<CollectActivity>().getRewardItems().at(0)->itemCount, 150);
    ASSERT_TRUE(taps("btnCollect"));
    ASSERT_TRUE(comesToRest());
    EXPECT_FALSE(Object::findShown("activityProgressLabel"));
    expectTheServersTotals();
}

TEST_F(Collections, TheTrackFollowsTheSectionAndShowsTheBoom) {
    ASSERT_TRUE(startsWith("symbol_collection,treasure_hunt,egg_raids"));
    picture("slot");
    CollectActivity& collection = event<CollectActivity>();
    collection.onEntranceClicked();
    pause(1);
    picture("introduction");
    ASSERT_TRUE(taps("btnGo", 0));
    // Each pair is a section and the fill expected for it. Section 8 comes last so that the
    // picture after the loop shows a track that is partly filled; at 11 the track is full and the
    // cursor is hidden.
    for (const auto& [section, fill] : {std::pair{2, 0.0f}, {11, 1.0f}, {8, 0.32f}}) {
        ui().CloseUI<CollectActivityRewardDetailController>();
        pause(1);
        // Handing the record back starts the index afresh. Otherwise the rounds would add up to 2,
        // 13 and 21 instead of 2, 11 and 8.
        collection.setActivityData(collection.getActivityData());
        for (int passed = 0; passed < section; ++passed) collection.addCollectIndex();
        CollectActivityRewardDetailController::createAndPopup(
            collection, collection.getActivityData()->boomSchedule->itemDic);
        pause(1);
        const Object& track = ui().FindUI<CollectActivityRewardDetailController>()->object();
        EXPECT_FLOAT_EQ(track.findBelow("progressImage")->get<Image>()->fill, fill);
        EXPECT_EQ(track.findBelow("cursorNode")->isActive(), section < 11);
    }
    picture("track");
}

// Levels count from 0. The strip holds four in a row from the one before the current level, and
// then the last: level 3 of 10 gives 2 to 5 and 9. The row starts no later than five before the
// total, so level 6 starts at 5, and with 3 levels it starts at -2, where the negative numbers are
// places without a level.
TEST(TreasureStrip, ShowsTheLevelsAroundTheCurrentOneAndTheLast) {
    EXPECT_THAT(TreasureMainController::levelsShown(3, 10), ElementsAre(2, 3, 4, 5, 9));
    EXPECT_THAT(TreasureMainController::levelsShown(5, 10), ElementsAre(4, 5, 6, 7, 9));
    EXPECT_THAT(TreasureMainController::levelsShown(6, 10), ElementsAre(5, 6, 7, 8, 9));
    EXPECT_THAT(TreasureMainController::levelsShown(0, 3), ElementsAre(-2, -1, 0, 1, 2));
}

TEST_F(Collections, TheHuntGoesThroughItsGuideAndTwoLevelsToTheGrandChest) {
    ASSERT_TRUE(startsWith("treasure_hunt"));
    auto& hunt = event<TreasureHuntActivity>();
    // A hammer is earned for every 30 symbols, so the three bolts carry 29 past the mark and 60
    // hammers become 61.
    setRecord(hunt, [](ActivityData& record) { record.collectCount = 29, record.tokenCount = 60; });
    spinThreeBolts();
    pause(1);
    ASSERT_TRUE(comesToRest());
    EXPECT_EQ(text("countLabel"), "61");

    const auto breakAJar = [] {
        ASSERT_TRUE(comes(isFree));
        // Jars that can no longer be tapped are skipped. The comma keeps the returned expression
        // void, as ASSERT_TRUE needs a function that returns nothing.
        for (const TreasureJarHelper* jar : ui().object().allInChildren<TreasureJarHelper>(false))
            if (jar->jarButton->interactable) return tapPlaceOf(jar->jarButton->object()), pause(0.3);
    };
    const auto findThePrize = [&] {
        // No board has more than 25 jars, so 25 tries must uncover the prize; the popup ends the
        // loop sooner.
        for (int most = 25; most > 0 && !ui().ExistsUI<TreasureSectionRewardPopController>(); --most) {
            breakAJar();
            ASSERT_TRUE(comes(isFree));
        }
        pause(3);
        picture("hunt_prize");
        tapPlace({0, -3.3f, 0});
        pause(1);
    };
    hunt.onEntranceClicked();
    pause(0.7);
    picture("hunt_doors");
    pause(1.5);
    // The guide alternates with real play: one tap leads to the first jar, and after its hammer
    // blow two more taps finish the steps. The order of taps has to match it.
    tapThroughGuide(1);
    pause(1);
    picture("hunt_guide");
    breakAJar();
    pause(0.2);
    picture("hunt_hammer");
    pause(2);
    tapThroughGuide(1);
    pause(1);
    picture("hunt_tip");
    tapThroughGuide(1);
    ASSERT_TRUE(taps("infoNode"));
    pause(1);
    picture("hunt_rules");
    ASSERT_TRUE(taps("btnClose", 0));
    pause(1);

    // This jumps to the level before the last, so that two prizes are enough to reach the chest.
    // The resize leaves 19 zeros on both sides.
    setRecord(hunt, [](ActivityData& record) { record.level = 4, record.usedIndexArray.resize(19); });
    onServer([](Player& booked, Realm& realm) {
        auto& used = joinedEvents(booked, realm).front()->record().usedIndexArray;
        // The server's zeros are replaced by the distinct numbers 1 to 19, since a number stands
        // for a single jar that is used up.
        std::iota(used.begin(), used.end(), 1);
    });
    findThePrize();
    ASSERT_TRUE(comes(isFree));
    EXPECT_EQ(ui().object().allInChildren<TreasureJarHelper>(false).size(), 25u);
    picture("hunt_last_level");
    findThePrize();
    ASSERT_TRUE(tapsInto<TreasureFinalBoxController>());
    pause(2);
    picture("hunt_chest");
    ASSERT_TRUE(taps("btnCollect"));
    ASSERT_TRUE(collectsAll());
    EXPECT_FALSE(hunt.hasPendingReward());
    expectTheServersTotals();
}

TEST_F(Collections, TheBackKeyLeavesTheHuntByItsDoorsAndTheBrokenJarsAreRemembered) {
    ASSERT_TRUE(startsWith("treasure_hunt"));
    GuideUtil::SetGuideFinished(GuideStep::TreasureHuntStart);
    auto& hunt = event<TreasureHuntActivity>();
    setRecord(hunt, [](ActivityData& record) {
        // The number 77 lies outside the board and must do no harm.
        record.usedIndexArray = {1, 77};
        record.pendingRewards = {std::make_shared<Item>(ItemType::Spins, 5)};
    });
    // The remembered board maps a place to a jar's index plus one, negative once the jar is
    // broken; without the added one, index 0 could not carry a sign. Two jars are broken here, as
    // many as the record has used numbers, so this board is kept.
    LocalStorage::SetString(fmt::format("treasure_hunt_{}", hunt.getActivityId()),
                            R"({"0":1,"1":2,"2":-3,"3":4,"4":-5})");
    EXPECT_EQ(hunt.getCurJarInfo().at(2), -3);
    // Three used numbers no longer agree with two broken jars, so the board is laid anew from the
    // record. Places 0 to 4 get 1 to 5, and of the used indexes just 1 falls on the board, which
    // makes place 1 hold -2. The client's record alone is changed.
    hunt.getActivityData()->usedIndexArray = {1, 77, -1};
    EXPECT_EQ(hunt.getCurJarInfo(), (RememberedBoard::Places{{0, 1}, {1, -2}, {2, 3}, {3, 4}, {4, 5}}));

    hunt.onEntranceClicked();
    pause(3);
    // The key takes the same way out as the button, so the bag of five spins has to be offered
    // before the slot returns.
    command("key back");
    ASSERT_TRUE(taps("btnCollect"));
    ASSERT_TRUE(comesToRest());
    expectTheServersTotals();
}

TEST_F(Collections, TheJarAndTheTargetThatWereTappedStayBrokenThroughAReconnect) {
    ASSERT_TRUE(startsWith("treasure_hunt,target_shooting"));
    GuideUtil::SetGuideFinished(GuideStep::TreasureHuntStart);
    setRecord(event<TreasureHuntActivity>(), [](ActivityData& record) { record.tokenCount = 1; });
    // The server's tokens are set while the client's are added to; both reach 1 because a newcomer
    // begins with none.
    onServer([](Player& booked, Realm&) { booked.tokens2 = 1; });
    player().AddTokens2(1, "test");
    // Each route loses its connection once. The client has to confirm a notice, reconnect and
    // still finish the blow or the shot that was under way.
    for (const char* route : {"huntTreasure", "runTokenWheel"})
        server.misbehave({GameServer::Fault::Close}, route);

    event<TreasureHuntActivity>().onEntranceClicked();
    pause(3);
    tapPlaceOf(ui().object().allInChildren<TreasureJarHelper>(false).at(4)->jarButton->object());
    ASSERT_TRUE(confirmsNotice());
    pause(5);
    // A negative number at place 4 means that the jar which was tapped is the broken one, not
    // another that the server's answer might have been drawn on.
    EXPECT_LT(event<TreasureHuntActivity>().getCurJarInfo().at(4), 0);
    ASSERT_TRUE(taps("backNode") && collectsAll());

    event<TargetShootingActivity>().onEntranceClicked();
    pause(1);
    tapPlaceOf("shootBtn");
    pause(2.3);
    // The target is chosen after the shoot button has brought up the board, and its place, 5, must
    // be found in the map after the reconnect.
    tapPlaceOf(Object::findFirst<TargetShootingMainHelper>()->itemList[5].object());
    ASSERT_TRUE(confirmsNotice());
    pause(5);
    EXPECT_TRUE(event<TargetShootingActivity>().getSelectMap().contains(5));
}

TEST_F(Collections, AJarWithoutAHammerOffersThePack) {
    ASSERT_TRUE(startsWith("treasure_hunt"));
    GuideUtil::SetGuideFinished(GuideStep::TreasureHuntStart);
    setRecord(event<TreasureHuntActivity>(), [](ActivityData& record) { record.tokenCount = 0; });
    event<TreasureHuntActivity>().onEntranceClicked();
    pause(3);
    tapPlaceOf(Object::findFirst<TreasureJarHelper>()->jarButton->object());
    pause(1);
    EXPECT_THAT(state()["popups"].dump(), HasSubstr("PackMainController"));
    // The lack of a hammer is noticed by the client, so no request may have gone out.
    EXPECT_THAT(server.requests("huntTreasure"), IsEmpty());
}

TEST_F(Collections, AutoSpinFeedsAllEventsInTurn) {
    ASSERT_TRUE(startsWith("symbol_collection,tournament,treasure_hunt,battle_pass,jigsaw,target_shooting"));
    const auto orderSymbols = [](Player& booked, Realm& realm) {
        // The debug route is called inside the server as the player, with testers switched on
        // first. It orders a line of three event symbols, so the spins feed the events without
        // relying on luck.
        realm.settings["testers"] = true;
        const Json order{{"itemType", "slot3Symbol"}};
        Request request{booked, order, realm};
        Route::answer("gm.gmHandler.debugSpinResult", request);
    };
    const auto tapsOn = [&](const auto& isDone) {
        // One round lasts a second and there are at most 300. The order is renewed each time, and
        // an open popup is collected, or else closed, or else tapped away, so that the automatic
        // spins can go on.
        for (int most = 300; most > 0 && !isDone(); --most, pause(1)) {
            onServer(orderSymbols);
            if (ui().PopupCount() > 0 && !command("tap btnCollect") && !command("tap btnClose"))
                tapPlace({0, -2, 0});
        }
        return isDone();
    };
    onServer(orderSymbols);
    game().slotManager->spinController->AutoSpin();
    ASSERT_TRUE(tapsOn([&] { return server.requests("spin").size() == 6; })) << state();
    game().slotManager->spinController->StopAutoSpin();
    // Stopping does not cut off a spin under way or the popups after it, so the same loop clears
    // them before the totals are compared.
    ASSERT_TRUE(tapsOn(
        [] { return game().slotManager->canLeaveSlotUI(true) && ui().PopupCount() == 0 && isFree(); }));
    // The hunt begins with three hammers, so more than three means that the symbols have earned
    // some.
    EXPECT_GT(event<TreasureHuntActivity>().getTokenCount(), 3);
    EXPECT_THAT(event<JigsawActivity>().getPieces(), Not(IsEmpty()));
    EXPECT_THAT(ActivityManager::Instance().getValueChangedActivityList(), IsEmpty());
    expectTheServersTotals();
}

TEST_F(Collections, EggsAreTradedAfterTheGuide) {
    ASSERT_TRUE(startsWith("egg_raids"));
    auto& eggs = event<EggRaidsActivity>();
    setRecord(eggs, [](ActivityData& record) { record.eggDic = {{1, 8}, {3, 9}, {5, 1}}; });
    // The counts are listed for kinds 1 to 5 with a comma after each, and a kind that is missing
    // from the record counts as 0.
    EXPECT_EQ(eggs.getCurEggs(), "8,0,9,0,1,");
    eggs.onEntranceClicked();
    tapThroughGuide(1);
    pause(1);
    picture("eggs_guide");
    tapThroughGuide(2);
    pause(1.2);
    tapPlaceOf("infoBtn");
    pause(1);
    picture("eggs_rules");
    ASSERT_TRUE(tapsInto<EggRaidsDesController>());
    pause(1);
    picture("eggs");
    tapPlaceOf(*ui().object().findBelow("boxBtn"));
    pause(1);
    picture("eggs_trade");
    // The trade takes 6 eggs of the first kind, so 8 become 2 and the other kinds stay as they
    // were.
    ASSERT_TRUE(taps("exchangeBtn", 0));
    ASSERT_TRUE(comes([] { return ui().PopupCount() == 1; }));
    EXPECT_EQ(eggs.getCurEggs(), "2,0,9,0,1,");
    EXPECT_THAT(texts(), testing::Contains("1/5"));
    expectTheServersTotals();

    // These are exactly the eggs that the fifth trade needs: 12, 10 and 6. It must go through with
    // none to spare.
    setRecord(eggs, [](ActivityData& record) { record.eggDic = {{3, 12}, {4, 10}, {5, 6}}; });
    pause(1);
    tapPlaceOf(Object::findFirst<EggRaidsInfoHelper>()->cellHelperList[4].boxBtn->object());
    ASSERT_TRUE(taps("exchangeBtn") && collectsAll(1));
    EXPECT_EQ(eggs.getExchangeCount(5), 1);
    expectTheServersTotals();
}

TEST_F(Collections, ATradeWhoseAnswerIsLostIsMadeOnce) {
    ASSERT_TRUE(startsWith("egg_raids"));
    GuideUtil::SetGuideFinished(GuideStep::EggRaidStart);
    auto& eggs = event<EggRaidsActivity>();
    setRecord(eggs, [](ActivityData& record) { record.eggDic = {{1, 20}}; });
    eggs.onEntranceClicked();
    pause(1);
    tapPlaceOf(*ui().object().findBelow("boxBtn"));
    // The fault is set after the screen has opened and hits the trade's first answer. Once the
    // notice is confirmed the trade is sent again, and 20 eggs must become 14; a trade made twice
    // would leave 8.
    server.misbehave({GameServer::Fault::Drop}, "exchangeEasterEgg");
    ASSERT_TRUE(taps("exchangeBtn") && confirmsNotice());
    ASSERT_TRUE(comes([] { return ui().PopupCount() == 1; }));
    EXPECT_EQ(eggs.getEggCount(1), 14);
    expectTheServersTotals();
}

TEST_F(Collections, AServerThatDoesNotTellOfTheLatestTradeIsAskedForTheEggs) {
    ASSERT_TRUE(startsWith("egg_raids"));
    GuideUtil::SetGuideFinished(GuideStep::EggRaidStart);
    auto& eggs = event<EggRaidsActivity>();
    setRecord(eggs, [](ActivityData& record) { record.eggDic = {{1, 20}}; });
    eggs.onEntranceClicked();
    pause(1);
    tapPlaceOf(*ui().object().findBelow("boxBtn"));
    server.misbehave({GameServer::Fault::Drop}, "exchangeEasterEgg");
    // The first answer is dropped and the second is replaced by an error that says nothing of the
    // eggs. The client cannot tell from either whether the trade was made.
    server.alter(
        [](Json& reply) {
            reply = {{"type", "S2CExchangeEasterEgg"}, {"errorCode", 5}};
        },
        "exchangeEasterEgg", 2);
    ASSERT_TRUE(taps("exchangeBtn") && confirmsNotice());
    // The right count arrives with a later answer, so it is waited for instead of read at once.
    EXPECT_TRUE(comes([&] { return eggs.getEggCount(1) == 14; }));
    EXPECT_EQ(eggs.getExchangeCount(1), 1);
}

TEST_F(Collections, TheEggsOfAHoleCountWithTheBetAndFlyIntoTheIcon) {
    ASSERT_TRUE(startsWith("egg_raids"));
    const auto egg = std::make_shared<Item>(ItemType::EasterEgg, 2, 4);
    // Two eggs at a bet of 3 are shown as x6. The multiplication belongs to the display, and the
    // item itself must still say 2 afterwards.
    const Routine popup = run(ui(), RaidEggGetController::createAndPopup(egg, 3));
    pause(1.5);
    picture("eggs_found");
    EXPECT_THAT(texts(), testing::Contains("x6"));
    EXPECT_EQ(egg->itemCount, 2);
    ASSERT_TRUE(taps("btnCollect", 0));
    ASSERT_TRUE(comes([&] { return !popup.isRunning(); }));

    // The popup has to be finished before the flight starts. The flight locks touches while it
    // runs, and when it ends the changed value is back at 0, so the same eggs do not fly twice.
    const Routine flight = run(ui(), showChangedValues());
    pause(0.4);
    EXPECT_TRUE(flight.isRunning());
    ASSERT_TRUE(comes([&] { return !flight.isRunning(); }));
    EXPECT_EQ(event<EggRaidsActivity>().getChangedValue(), 0);
    EXPECT_TRUE(isFree());
}

TEST_F(Collections, NineShotsBringANewBoardAndLeavingClaimsThem) {
    ASSERT_TRUE(startsWith("target_shooting"));
    auto& shooting = event<TargetShootingActivity>();
    // Both sides need the same nine tokens, one for each shot; the client's are added and the
    // server's are set.
    onServer([](Player& booked, Realm&) { booked.tokens2 = 9; });
    player().AddTokens2(9, "test");
    shooting.onEntranceClicked();
    pause(1);
    for (int shot = 0; shot < 9; ++shot) {
        tapPlaceOf("shootBtn");
        pause(2.3);
        if (shot == 4) picture("shooting_covered");
        tapPlaceOf(
            Object::findFirst<TargetShootingMainHelper>()->itemList[shot / 3 * 3 + 2 - shot % 3].object());
        pause(1.7);
        if (shot == 2) picture("shooting_hit");
        pause(3);
        if (shot == 0) EXPECT_TRUE(shooting.getSelectMap().contains(2));
        EXPECT_EQ(player().Tokens2(), 8 - shot);
    }
    pause(2);
    // The ninth shot clears the board, so all nine targets are unused again. With no tokens left,
    // the next tap on the button brings a tip instead of a shot.
    EXPECT_EQ(shooting.getUnUsedIndexArray().size(), 9u);
    EXPECT_EQ(shooting.getTargetItemByIndex(0)->itemCount, 40);
    ASSERT_TRUE(taps("shootBtn", 0));
    pause(1);
    picture("shooting_tip");
    ASSERT_TRUE(taps("btnOk", 0));
    ASSERT_TRUE(taps("btnInfo"));
    pause(3);
    picture("shooting_rules");
    ASSERT_TRUE(tapsInto<TargetShootingInfoPopController>());
    ASSERT_TRUE(taps("btnClose"));
    ASSERT_TRUE(taps("btnCollect"));
    ASSERT_TRUE(collectsAll());
    EXPECT_TRUE(shooting.getPendingReward().empty());
    expectTheServersTotals();

    shooting.clearSelectMap();
    // The remembered map names place 9, but the places run from 0 to 8. The whole map is then
    // dropped, including its valid entry, and each used target is put at its own place: 2 at 2 and
    // 7 at 7.
    shooting.getActivityData()->usedIndexArray = {2, 7};
    LocalStorage::SetString(fmt::format("{}_selectMap", shooting.getActivityId()), R"({"4":7,"9":2})");
    EXPECT_THAT(shooting.getSelectMap(), ElementsAre(testing::Pair(2, 2), testing::Pair(7, 7)));
}

TEST_F(Collections, AfterARefusedShotThePlayerShootsAgainAndLeaves) {
    ASSERT_TRUE(startsWith("target_shooting"));
    const auto bookTokens = [&](int tokens) {
        onServer([=](Player& booked, Realm&) { booked.tokens2 = tokens; });
    };
    const auto shoot = [] {
        tapPlaceOf(Object::findFirst<TargetShootingMainHelper>()->itemList[2].object());
        pause(4.7);
    };
    player().AddTokens2(1, "test");
    // The client believes it has a token that the server does not know of, so the server refuses
    // the shot.
    bookTokens(0);
    event<TargetShootingActivity>().onEntranceClicked();
    pause(1);
    tapPlaceOf("shootBtn");
    pause(2.3);
    shoot();
    ASSERT_TRUE(confirmsNotice());
    pause(1);
    bookTokens(1);
    // The refused shot leaves the board waiting for a target, so this one is tapped without
    // pressing the shoot button again. It must cost the single token once.
    shoot();
    EXPECT_EQ(player().Tokens2(), 0);
    ASSERT_TRUE(taps("btnClose") && taps("btnCollect") && collectsAll());
    expectTheServersTotals();
}

TEST_F(Collections, ASectionsPiecesCompleteThePictureAndBeginTheNext) {
    ASSERT_TRUE(startsWith("jigsaw"));
    auto& jigsaw = event<JigsawActivity>();
    // Piece 4 alone is missing. The ten symbols fill a section whose reward brings it, together
    // with one piece more.
    setRecord(jigsaw, [](ActivityData& record) { record.pieces = {0, 1, 2, 3, 5, 6, 7, 8}; });
    setRecord(event<CollectActivity>(), [](ActivityData& record) { record.collectCount = 10; });
    event<CollectActivity>().showRewardPopup({});
    ASSERT_TRUE(taps("btnCollect"));
    ASSERT_TRUE(shows("picture"));
    EXPECT_THAT(jigsaw.getNewPieces(), ElementsAre(4));
    pause(1.6);
    picture("jigsaw_full");
    ASSERT_TRUE(taps("btnCollect", 3));
    ASSERT_TRUE(comes([] { return !ui().ExistsUI<PieceRewardPopController>(); }));
    EXPECT_EQ(jigsaw.getJigsawIndex(), 1);
    // The piece left over after the first picture was completed is already laid in the second.
    EXPECT_EQ(jigsaw.getPieces().size(), 1u);
    ASSERT_TRUE(taps("infoNode", 2));
    pause(1);
    picture("jigsaw_next");
    tapPlace({0, 2.7f, 0});
    ASSERT_TRUE(taps("btnClose"));
    ASSERT_TRUE(comesToRest());
    expectTheServersTotals();
}

}  // namespace
