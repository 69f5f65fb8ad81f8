#include "engine/input.h"
#include "game/ui/guide/guide_views.h"
#include "game/ui/guide/ui_guider.h"
#include "tests/ui/ui_test.h"

namespace {

class GuideTest : public UiTest {
protected:
    ~GuideTest() override { UIGuider::Release(); }
    static UIGuider& guider() { return UIGuider::Instance(); }
    static void tap(Component& view, Vec3 world) {
        Pointer finger;
        finger.world = world;
        view.object().findBelow("mask")->get<GuideMask>()->pointerClick(finger);
    }
    const GuideSpot spot{{1, 2, 0}, {2, 1}};
};

TEST_F(GuideTest, OnlyATapIntoTheHoleGoesOn) {
    int taps = 0;
    guider().GuideCircle(spot, {.pointer = GuidePointer::Hand}, [&] { ++taps; });
    EXPECT_TRUE(guider().inGuide);
    EXPECT_FALSE(ui().canTouchPanel());
    auto& mask = guider().GetOrCreateMaskGuide();
    tap(mask, {2.1f, 2, 0});
    tap(mask, {2, 2, 0});  // its very edge
    EXPECT_EQ(taps, 0);
    tap(mask, {1.9f, 2.4f, 0});
    EXPECT_EQ(taps, 1);
    EXPECT_FALSE(guider().GetOrCreateArrowGuide().object().isActive());
    guider().Hide();
    EXPECT_TRUE(ui().canTouchPanel());
}

TEST_F(GuideTest, WithoutAPointerNobodyIsCalled) {
    guider().GuideRect(spot, {}, [] { ADD_FAILURE(); });
    auto& mask = guider().GetOrCreateMaskGuide();
    tap(mask, {1, 2, 0});
    EXPECT_FALSE(mask.object().findBelow("mask")->isActive());
}

TEST_F(GuideTest, ATipEndsAnywhereAfterAMoment) {
    int taps = 0;
    guider().GuideWithTip(spot, {.text = "Look!", .touchAny = true}, {}, [&] { ++taps; });
    auto& view = guider().GetOrCreateMaskGuideWithTip();
    play(0.5);
    tap(view, {-3, -3, 0});
    EXPECT_EQ(taps, 0);
    play(0.3);
    tap(view, {-3, -3, 0});
    tap(view, {-3, -3, 0});
    EXPECT_EQ(taps, 1);
}

TEST_F(GuideTest, ADialogWithoutWordsDoesNotStopTheTutorial) {
    int done = 0;
    guider().GuideDialog(static_cast<GuideDialogId>(999), false, [&] { ++done; });
    EXPECT_EQ(done, 1);
    EXPECT_FALSE(guider().inGuide);
}

TEST_F(GuideTest, AWeakGuideStopsNothing) {
    guider().WeakGuide(ui().Layer(UILayer::Popup));
    EXPECT_TRUE(ui().canTouchPanel());
}

}  // namespace
