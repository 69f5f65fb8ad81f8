/*
 * Checks the parts that show a single reward: the progress of a download, the spacing of a row,
 * the cells and their tips. The first two are plain calculations and need no running game. Cells
 * are put on the popup layer and then changed by setters, events or played time. A tip is a window
 * of its own, so whether one has opened is asked of the UI manager and not of the cell.
 */
#include "game/core/server_clock.h"
#include "game/rewards/boxes/box_manager.h"
#include "game/rewards/cells/creeping_progress.h"
#include "game/rewards/cells/reward_extra.h"
#include "game/rewards/cells/reward_grid.h"
#include "game/rewards/tips/reward_tip_controller.h"
#include "tests/rewards/rewards_test.h"

namespace {

TEST(CreepingProgress, IsHalfWayAfterSixSecondsAndNeverDone) {
    CreepingProgress progress;
    // 376 frames are about 6.27 seconds. The 600 whole seconds after them show that the value
    // stops at 0.99, also with coarse steps.
    for (int frame = 0; frame < 376; ++frame) progress.advance(1.0 / 60);
    EXPECT_EQ(progress.text(), "50%");
    for (int second = 0; second < 600; ++second) progress.advance(1);
    EXPECT_EQ(progress.text(), "99%");
    EXPECT_FLOAT_EQ(progress.shown(), 0.99f);
}

TEST(RewardRow, SpreadsAnyNumberBetweenItsEnds) {
    // A single item stands in the middle and two stand at 120 to either side. From three on the
    // ends are at 200, with steps of 400 / (count - 1). For four that is 133.33, and the fraction
    // of a place is dropped, so -66.67 becomes -66.
    const std::vector<std::vector<float>> rows = {{0},
                                                  {-120, 120},
                                                  {-200, 0, 200},
                                                  {-200, -66, 66, 200},
                                                  {-200, -100, 0, 100, 200},
                                                  {-200, -120, -40, 40, 120, 200}};
    for (const auto& row : rows)
        for (int i = 0, count = int(row.size()); i < count; ++i)
            EXPECT_EQ(RewardGrid::rowX(i, count), row[i]);
}

using CellTest = RewardsTest;

TEST_F(CellTest, OffersItsTipOnlyForAnItemThatNeedsOne) {
    auto& cell = RewardItemController::createRewardItem(shelf(), item(ItemType::Box, 1, 1));
    EXPECT_TRUE(cell.buttonNode->isActive() && cell.infoNode->isActive());
    cell.setItem(coins());
    EXPECT_FALSE(cell.buttonNode->isActive() || cell.infoNode->isActive());
    EXPECT_EQ(cell.rewardLabel->text.get(), "250K");

    cell.setItem(item(ItemType::Box, 1, 1));
    // The cell held a box that offered a tip, so this also checks that the button is taken away
    // again.
    cell.setBoxItem(ItemType::Coin, "5-10\nCoins");
    EXPECT_FALSE(cell.buttonNode->isActive());
    // Called directly, past the hidden button: the handler itself must open nothing, neither for
    // this content nor for a cell without an item.
    cell.onClickInfo();
    cell.setItem(nullptr);
    cell.onClickInfo();
    EXPECT_FALSE(ui().ExistsUI<RewardTipController>());
}

TEST_F(CellTest, WaitsForADownloadOnceAndOpensNothingMeanwhile) {
    auto& cell = RewardBoxItemController::createRewardBoxItem(shelf(), ItemType::Coin, "");
    cell.setItem(item(ItemType::Box, 1, 777));
    cell.setShowLoading();
    play(1.1);
    EXPECT_EQ(textOf(cell.object(), "progressLabel"), "8%");
    // The cell stands at the origin of the layer, so this tap hits it while it is still loading.
    tapAt(Vec3(0));
    EXPECT_FALSE(ui().ExistsUI<RewardTipController>());

    fire(EventKeys::InActivityDownloadOver);
    EXPECT_TRUE(cell.rewardImage->object().isShown());
    tapAt(Vec3(0));
    EXPECT_TRUE(ui().ExistsUI<RewardTipController>());

    // The download is over for this cell. A second event must not bring back a button that has
    // been disabled since.
    cell.disableClick();
    fire(EventKeys::InActivityDownloadOver);
    EXPECT_FALSE(cell.buttonNode->isActive());
}

TEST_F(CellTest, ShowsWhatAFeatureHasRegisteredForItsKind) {
    // Static, so that the handler below can write to it without a capture.
    static int explained = 0;
    // Kept because the registration is shared with the other tests. It is put back before the
    // first assertion that could leave this one early.
    const RewardExtra real = RewardExtra::of(ItemType::DynamicCard);
    RewardExtra::For(ItemType::DynamicCard,
                     {.picture = [](const Item&, Object& icon,
                                    int card) { return &Object::create(std::to_string(card), &icon); },
                      .tip = [](const Item&, Vec3, float, int card) { explained = card; }});
    auto& cell = RewardItemController::createRewardItem(shelf(), item(ItemType::DynamicCard));
    cell.setDynamicCardFixed(109);
    // A card of 0 must not replace the one already set: the picture and the tip both still get
    // 109.
    cell.setDynamicCardFixed(0);
    play(0.1);
    cell.onClickInfo();
    RewardExtra::For(ItemType::DynamicCard, real);

    // A single child shows that setting the card twice has not left two pictures.
    ASSERT_EQ(cell.rewardImage->object().children().size(), 1u);
    EXPECT_FLOAT_EQ(cell.rewardImage->object().find("109")->scale().x, 0.65f);
    EXPECT_EQ(explained, 109);
    EXPECT_FALSE(ui().ExistsUI<RewardTipController>());
}

TEST_F(CellTest, ShowsTheFaceOfAGoldenCard) {
    auto& cell = RewardItemController::createRewardItem(shelf(), item(ItemType::DynamicCard));
    cell.setDynamicCardFixed(109);
    EXPECT_EQ(textOf(cell.object(), "nameText"), "Golden Shell");
    EXPECT_TRUE(cell.object().findBelow("faceNode")->isShown());
}

TEST_F(CellTest, CountsDownToItsEnd) {
    // 7,230,000 ms are two hours and 30 seconds. The spare seconds keep the label at "02:00:"
    // however long the cell takes to appear.
    const int64_t end = ServerClock::now() + 7'230'000;
    auto& cell = RewardItemController::createRewardsBoomItem(shelf(), coins(), end);
    EXPECT_THAT(textOf(cell.object(), "timeLabel"), testing::StartsWith("02:00:"));
    ServerClock::set(end);
    play(1.1);
    EXPECT_EQ(textOf(cell.object(), "timeLabel"), "Finished");
}

class TipTest : public RewardsTest {
protected:
    static Object& open(const Items& items, Vec3 at = Vec3(0)) {
        // An earlier tip goes first, so that the node found below belongs to the new one.
        if (const auto old = ui().FindUI<RewardTipController>()) old->DestroySelf();
        RewardTipController::createAndPopup(items, at, 0.5f);
        return node<RewardTipController>("rootNode");
    }
};

TEST_F(TipTest, HangsBelowAndLeftOfAnIconInTheUpperRightCorner) {
    Object& frame = open({coins(), item(ItemType::Gem, 5)}, {2.4f, 4, 0});
    EXPECT_EQ(frame.size(), Vec2(220, 146));
    // The icon is at 90% of the width, so the arrow is (0.9 - 0.5) * 220 = 88 right of the middle.
    // The pivot at the top makes the frame hang down from 4 - 0.5 = 3.5, with the arrow on its
    // upper edge at 146 / 2 = 73, turned round to point up.
    EXPECT_EQ(frame.layout().pivot, Vec2(0.9f, 1));
    EXPECT_NEAR(frame.worldPosition().y, 3.5, 1e-4);
    const Object& arrow = *frame.find("arrow");
    EXPECT_NEAR(arrow.layout().offset.x, 88, 1e-3);
    EXPECT_EQ(arrow.layout().offset.y, 73);
    EXPECT_EQ(arrow.angles().z, 180);

    // Opened without closing the other first: the new tip has to take its place.
    RewardTipController::createAndPopup({coins()}, Vec3(0), 0.5f);
    EXPECT_EQ(ui().object().allInChildren<RewardTipController>().size(), 1u);
}

TEST_F(TipTest, StaysOnTheScreenHoweverWideItIs) {
    for (int count : {1, 4, 5, 6, 9})
        for (float x : {-2.6f, -0.9f, 0.0f, 0.4f, 2.6f}) {
            Object& frame = open(Items(std::vector(count, coins())), {x, 0, 0});
            // The frame may be pushed aside to stay on the screen, but the arrow must keep
            // pointing at the icon.
            EXPECT_NEAR(frame.find("arrow")->worldPosition().x, x, 1e-3);
            // Half of a screen 640 wide is 3.2 units, which leaves a tolerance of 0.05.
            EXPECT_GE(frame.worldCorners()[0].x, -3.25f) << count << " at " << x;
            EXPECT_LE(frame.worldCorners()[2].x, 3.25f) << count << " at " << x;
        }
}

TEST_F(TipTest, TellsAllOfAListAndWhatTheServerSaysOfABox) {
    // What a box may hold comes from the server's table, so that must have arrived before a tip is
    // measured.
    ASSERT_TRUE(until([] { return BoxManager::Instance().getRewardBox(2) != nullptr; }));
    // The null item takes no room: three entries give the size of two. A box alone is spread out
    // into its possible contents instead.
    EXPECT_EQ(open({coins(), nullptr, item(ItemType::Box, 1, 2)}).size(), Vec2(220, 146)) << "two items";
    EXPECT_EQ(open({item(ItemType::Box, 1, 2)}).size(), Vec2(370, 146)) << "what it may hold";
    EXPECT_EQ(open({item(ItemType::Box, 1, 777)}).size(), Vec2(180, 146));
    EXPECT_EQ(open({item(ItemType::WildCard)}).size(), Vec2(426, 200));

    server.alter(
        [](Json& reply) {
            reply["boxConfig"]["2"]["itemRandom3"] = {{"itemType", 6},
                                                      {"wildCardId", 1},
                                                      {"wildCardInCount", 5},
                                                      {"itemRanges", parseJson(R"([{"itemRange": [4]}])")}};
        },
        "getBoxConfig");
    // A higher island than the 5 of the fixture, because otherwise the altered table would not be
    // asked for.
    BoxManager::Instance().init(6);
    // A new tip is opened at each try, since one opened before the reply would go on showing the
    // old table.
    ASSERT_TRUE(until([] { return open({item(ItemType::Box, 1, 2)}).size() == Vec2(370, 250); }));
    EXPECT_EQ(textOf(ui().FindUI<RewardTipController>()->object(), "percentLabel"), "1 in 5 chance");
    play(0.5);
    picture("tip_box");
}

}  // namespace
