// Plays every view of the rewards on three shapes of screen. With SCREENSHOTS=FOLDER the pictures are kept there.

#include <fmt/format.h>

#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "game/core/server_clock.h"
#include "game/rewards/boxes/box_get_reward_controller.h"
#include "game/rewards/boxes/gift_box_get_reward_controller.h"
#include "game/rewards/popups/voyage_multi_reward_controller.h"
#include "game/rewards/tips/reward_tip_controller.h"
#include "game/ui/ui_util.h"
#include "tests/rewards/rewards_test.h"

namespace {

// The parameter is the width and height of the screen. The tests check by measuring that texts
// stay inside it, and leave the rest to whoever looks at the pictures.
class RewardLookTest : public RewardsTest, public testing::WithParamInterface<std::pair<int, int>> {
protected:
    RewardLookTest() { Screen::resize(GetParam().first, GetParam().second); }
    // The screen outlives the test, so the tests that follow need their usual size back.
    ~RewardLookTest() override { Screen::resize(640, 1136); }

    // After so many seconds, all that has arrived stands within the screen.
    static void look(double seconds, std::string_view name) {
        play(seconds);
        // World units are 100 pixels and the origin is in the middle, so a width of 640 reaches
        // 3.2 to either side.
        const Vec2 half = ui().object().size() / 200.0f;
        for (Text* text : shelf().allInChildren<Text>(false))
            for (const Vec3& corner : text->object().worldCorners())
                EXPECT_TRUE(std::abs(corner.x) <= half.x && std::abs(corner.y) <= half.y)
                    << name << ": " << text->text.get();
        // The height alone tells the screens apart in the file names, so no two of them may share
        // it.
        picture(fmt::format("{}_{}", name, GetParam().second));
    }
};

TEST_P(RewardLookTest, PopupsFitTheScreen) {
    SubRewardController::createAndPopup(mixed(12), {});
    look(1.5, "sub");
    tapAt();
    VoyageMultiRewardController::createAndPopup(mixed(5), {}, {}, "test");
    look(1.5, "multi");
    ui().CloseUI<VoyageMultiRewardController>();
    // Closing the popup still pays its rewards. Their animations get time to end before the next
    // popup is looked at.
    play(12);

    GiftBoxGetRewardController::createAndpopup(item(ItemType::GiftBox, 1, 1, mixed(4)), Vec3(0), {});
    // The times add up: the pictures are taken about 0.7, 1.32 and 2.52 seconds after the box
    // appeared.
    look(0.7, "gift_a");
    look(0.62, "gift_b");
    look(1.2, "gift_c");
    tapAt();
    play(0.5);

    // Nine items of different kinds: three mixed, five cards and one piece of equipment.
    Items contents = mixed(3);
    for (const auto& card : cards(5)) contents.push_back(card);
    contents.push_back(item(ItemType::Equip, 1, 104));
    BoxGetRewardController::createAndpopup(item(ItemType::Box, 1, 2, contents), Vec3(0), {});
    look(0.6, "box_a");
    tapAt();
    look(2, "box_b");
    look(4.5, "box_c");
}

TEST_P(RewardLookTest, AGiftBoxFliesInAndWaitsForItsTap) {
    auto& gift =
        *Resources::load<Template>("common/GiftBoxStage")->instantiate(&shelf()).get<GiftBoxOpening>();
    // The lambda captures nothing and gets all it needs as arguments. It is gone after this
    // statement while the flow runs on, so a capture would dangle. The items are copied into the
    // flow, and the two references outlive it.
    run(gift, [](GiftBoxOpening& gift, Items items, int& calls) -> Flow<> {
        const GiftBoxStyle style{.pace = 0.7, .tiers = true, .showsCards = true};
        gift.begin(8, style);
        co_await gift.flyIn(Vec3(2, 3, 0));
        co_await gift.tap();
        co_await gift.open(items);
        ++calls;
    }(gift, {coins(), item(ItemType::DynamicCard, 1, 0, cards(1)), coins(), coins()}, calls));
    // This tap comes while the box is still flying in and must not count as the one the flow waits
    // for.
    tapAt();
    look(3, "flown_a");
    EXPECT_EQ(calls, 0);
    tapAt();
    look(3, "flown_b");
    EXPECT_EQ(calls, 1);
}

INSTANTIATE_TEST_SUITE_P(Screens, RewardLookTest,
                         testing::Values(std::pair(640, 1136), std::pair(640, 1400), std::pair(768, 1024)));

TEST_F(RewardsTest, EveryKindThatNamesAnIconHasIt) {
    Object& sheet =
        Template::parse("Sheet",
                        R"(<Image class="LayoutGroup" sprite="common_white" color="#FFF5E0" flow="grid"
        columns="6" spacing="14 12" anchor="stretch"/>)")
            ->instantiate(&shelf());
    // Goes through plain numbers, so a kind added later in this range is checked too. Numbers
    // without an icon name are skipped.
    for (int number = 0; number < 700; ++number) {
        const auto type = static_cast<ItemType>(number);
        if (itemKind(type).sprite.empty()) continue;
        for (bool big : {false, true})
            EXPECT_TRUE(UIUtil::getItemSprite(type, big, 1)) << itemKind(type).name;
        RewardItemController::createRewardItem(sheet, item(type, 1200, 1));
    }
    // States that the loop doesn't produce: a countdown, a running download and a translucent
    // cell, then two tips near opposite corners.
    RewardItemController::createRewardsBoomItem(sheet, coins(), ServerClock::now() + 5'000'000);
    RewardItemController::createRewardItem(sheet, item(ItemType::Box, 1, 777)).setShowLoading();
    RewardItemController::createRewardItem(sheet, coins()).setTranslucent(true);
    RewardTipController::createAndPopup({item(ItemType::WildCard)}, {-2.4f, 3.2f, 0}, 0.5f);
    RewardDetailTipController::createAndPopup(mixed(3), {2.4f, -5.9f, 0}, 0.5f);
    play(4);
    picture("cells");
    // With this tip gone, the second picture shows the cells that it covered.
    ui().CloseUI<RewardTipController>();
    play(1);
    picture("icons");
}

}  // namespace
