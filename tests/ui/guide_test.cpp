/*
 * Drives the tutorial's masks, pointer, tips and dialogs with simulated taps and drags, and checks
 * what reaches the guide's callback and what a button lying below. The fixture puts one widget on
 * the popup layer, and the tests aim at it in world units, each worth 100 units of layout. Guides
 * are shown through the UIGuider singleton, whose inGuide, together with the UI's canTouchPanel(),
 * tells whether the game is held up. Where a guide moves or fades, play() has to let time pass
 * before the next tap.
 */
#include "engine/drawing/screen.h"
#include "game/core/release_order.h"
#include "game/ui/guide/guide_views.h"
#include "game/ui/guide/ui_guider.h"
#include "tests/ui/ui_test.h"

namespace {

class GuideTest : public UiTest {
protected:
    static UIGuider& guider() { return UIGuider::Instance(); }
    // At (1, 2) in the world, 2 by 1 large.
    Object& target = []() -> Object& {
        Object& widget = Object::create("target", &ui().Layer(UILayer::Popup));
        widget.setPosition({100, 200, 0});
        widget.setSize({200, 100});
        return widget;
    }();
    // Must stand after target: members are initialised in the order of their declaration, and this
    // one is made from it.
    const GuideSpot spot = target;
};

TEST_F(GuideTest, OnlyATapIntoTheHoleGoesOn) {
    int taps = 0;
    addButtonBelow();
    guider().GuideCircle(spot, {.pointer = GuidePointer::Hand}, [&] { ++taps; });
    EXPECT_TRUE(guider().inGuide);
    EXPECT_FALSE(ui().canTouchPanel());
    tapAt({2.01f, 2, 0});  // in the circle, but not in the spot
    tapAt({-2, -2, 0});
    EXPECT_EQ(taps, 0);
    // The target reaches from 0 to 2 across and from 1.5 to 2.5 upwards, so this point lies just
    // within its corner, as 2.01 lay just beyond its side.
    tapAt({1.9f, 2.4f, 0});
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(clicksBelow, 0);
    EXPECT_FALSE(guider().GetOrCreateArrowGuide().object().isActive());
    guider().Hide();
    EXPECT_TRUE(ui().canTouchPanel());
}

TEST_F(GuideTest, HoleHandAndTipFollowTheirWidgetToAnotherScreen) {
    int taps = 0;
    // Hung from the bottom edge, the widget changes its place in the world when the screen changes
    // its shape. In the middle it would stay where it is, and the test would show nothing.
    target.setLayout(
        {.anchorMin = {0.5f, 0}, .anchorMax = {0.5f, 0}, .offset = {0, 200}, .size = {200, 100}});
    guider().GuideWithTip(target, {.text = "Look!", .above = 2}, {.pointer = GuidePointer::Hand},
                          [&] { ++taps; });
    const Vec3 before = target.worldPosition();
    Screen::resize(768, 1024);
    play(0.1);
    // Guards the checks below: had the target hardly moved, a hole left behind at the old place
    // would still pass them.
    ASSERT_GT(target.worldPosition().y, before.y + 1);
    EXPECT_NEAR(guider().GetOrCreateArrowGuide().hand->worldPosition().y, target.worldPosition().y, 0.001);
    const Object& tip = *guider().GetOrCreateMaskGuideWithTip().object().findBelow("tipNode");
    EXPECT_NEAR(tip.worldPosition().y, target.worldPosition().y + 2, 0.001);
    // The old place must be dead now, since the hole has moved on with the widget.
    tapAt(before);
    EXPECT_EQ(taps, 0);
    tapAt(target.worldPosition());
    EXPECT_EQ(taps, 1);
    // Gives the other tests back the screen they reckon with.
    Screen::resize(640, 1136);
}

TEST_F(GuideTest, WithoutAPointerNobodyIsCalled) {
    // The callback fails the test if it runs at all. The tap must still leave the mask inactive.
    guider().GuideRect(spot, {}, [] { ADD_FAILURE(); });
    auto& mask = guider().GetOrCreateMaskGuide();
    tapAt({1, 2, 0});
    EXPECT_FALSE(mask.object().findBelow("mask")->isActive());
}

TEST_F(GuideTest, ATipEndsAnywhereAfterAMoment) {
    int taps = 0;
    guider().GuideWithTip(spot, {.text = "Look!", .touchAny = true}, {}, [&] { ++taps; });
    // Half a second is too early for a tap to count and 0.8 seconds is enough. Of the two taps
    // made then, the second finds the tip answered already, so the total stays at 1.
    play(0.5);
    tapAt({-3, -3, 0});
    EXPECT_EQ(taps, 0);
    play(0.3);
    tapAt({-3, -3, 0});
    tapAt({-3, -3, 0});
    EXPECT_EQ(taps, 1);
}

TEST_F(GuideTest, ADialogWithoutWordsDoesNotStopTheTutorial) {
    int done = 0;
    // No words belong to this id, so the callback runs before GuideDialog() returns; a chain of
    // steps waiting for it would otherwise stand still.
    guider().GuideDialog(static_cast<GuideDialogId>(999), false, [&] { ++done; });
    EXPECT_EQ(done, 1);
    EXPECT_FALSE(guider().inGuide);
}

TEST_F(GuideTest, AWeakGuideStopsNothing) {
    guider().WeakGuide(ui().Layer(UILayer::Popup));
    EXPECT_TRUE(ui().canTouchPanel());
}

TEST_F(GuideTest, TheHandShowsAlsoAfterADrag) {
    auto& pointer = guider().GetOrCreateArrowGuide();
    pointer.ShowDrag({target, Vec2(0), {-100, -200}}, target, 0.5f);
    play(1.7);  // faded
    // Drag and tap share one hand, so Show() has to undo what the drag left on it: scale,
    // transparency and place are checked in turn.
    pointer.Show(target, true);
    play(1);
    EXPECT_EQ(pointer.hand->scale().x, 1);
    EXPECT_EQ(pointer.hand->inChildren<Image>()->alpha(), 1);
    EXPECT_NEAR(pointer.hand->worldPosition().y, 2, 0.001);
}

// Counts the drags handed to it and keeps a plain pointer to what the finger last lay over, valid
// only as long as that object lives.
struct Piece : Component {
    int begun = 0, ended = 0;
    Object* below = nullptr;  // the finger
    void dragBegin(const Pointer&) override { ++begun; }
    void drag(const Pointer& pointer) override { below = pointer.hit.get(); }
    void dragEnd(const Pointer&) override { ++ended; }
};

TEST_F(GuideTest, OnlyADragFromTheHoleBeginsAndFindsWhatLiesBelow) {
    Object& board = addButtonBelow();
    Piece& piece = Object::create("piece").add<Piece>();
    piece.object().setActive(false);  // nothing reaches it but through the mask
    guider().GuideRectDrag(spot, piece);
    // Puts the finger down at the given point, moves it out of the hole to (-2, -2) and lifts it
    // there, so only the start decides whether the piece is dragged.
    auto dragFrom = [](Vec3 from) {
        touch(from, true);
        touch({-2, -2, 0}, true);
        touch({-2, -2, 0}, false);
    };
    dragFrom({-2, 2, 0});
    EXPECT_EQ(piece.begun, 0);
    dragFrom({1, 2, 0});
    EXPECT_EQ(piece.begun, 1);
    EXPECT_EQ(piece.below, &board);
    // A drag may look through the mask at the board, but a plain tap beside the hole is still kept
    // from it.
    tapAt({-2, -2, 0});
    EXPECT_EQ(clicksBelow, 0);
}

TEST_F(GuideTest, ADialogBlocksOnlyWhileItWaitsForAnAnswer) {
    addButtonBelow();
    int confirmed = 0;
    // The first tap confirms this dialog, and its callback opens the next one from within. That
    // one waits for no answer, so the second tap passes through to the button while the dialog
    // stays on show.
    guider().GuideDialog(GuideDialogId::Welcome, false, [&] {
        ++confirmed;
        guider().GuideDialog(GuideDialogId::Spin, true);
    });
    tapAt({0, -1.8f, 0});
    EXPECT_EQ(clicksBelow, 0);
    tapAt({0, -1.8f, 0});
    EXPECT_EQ(confirmed, 1);
    EXPECT_EQ(clicksBelow, 1);
    EXPECT_TRUE(guider().GetOrCreateDialogGuide().object().isShown());
}

TEST_F(GuideTest, TheFirstSpinIsAllThatCanBeTouched) {
    addButtonBelow();
    int spins = 0;
    Object& mask = Resources::load<Template>("Guide/GuideSpinMask")->instantiate();
    auto& opening = *mask.get<CustomGuideMaskController>();
    opening.OnClickSpin = [&] { ++spins; };
    guider().SetCustomMask(&mask);
    tapAt({0, 3, 0});
    tapAt({0, -4, 0});
    EXPECT_EQ(spins, 1);

    // The opening is moved while the mask is up, and the short play() lets the mask take over the
    // new place before the tap.
    opening.spot = target;  // as on a tablet, where the button stands elsewhere
    play(0.1);
    tapAt(target.worldPosition());
    EXPECT_EQ(spins, 2);
    EXPECT_EQ(clicksBelow, 0);
    guider().Hide();
    // The same tap was swallowed further up. That it arrives now shows that the mask had held it
    // back and that Hide() takes away a custom mask too.
    tapAt({0, 3, 0});
    EXPECT_EQ(clicksBelow, 1);
}

TEST_F(GuideTest, AnArrowMaskTellsOfTheFirstTouchAndPassesAllOn) {
    addButtonBelow();
    int told = 0;
    // This mask only watches: the callback runs for the first touch alone, while both taps reach
    // the button.
    Object::create("mask", &ui().GuideNode()).add<GuideArrowMask>().SetTouchCallback([&] { ++told; });
    tapAt({0, 0, 0});
    tapAt({0, 0, 0});
    EXPECT_EQ(told, 1);
    EXPECT_EQ(clicksBelow, 2);
}

TEST_F(GuideTest, ARestartEndsTheStep) {
    guider().GuideRect(spot);
    // The step is left open on purpose: the release has to clear inGuide without a Hide() before
    // it.
    ReleasedAtRestart::releaseAll();
    EXPECT_FALSE(UIManager::InstanceExists());
    EXPECT_FALSE(guider().inGuide);
}

TEST_F(GuideTest, WithoutATargetTheWholeMaskIsTheHole) {
    int taps = 0;
    guider().GuideRect(GuideSpot(), {.pointer = GuidePointer::Hand}, [&] { ++taps; });
    tapAt({-3, 5, 0});
    EXPECT_EQ(taps, 1);
}

}  // namespace
