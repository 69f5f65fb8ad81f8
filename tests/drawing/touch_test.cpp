/*
 * Checks how touches travel from injected input to components, buttons, text fields and lists.
 * Input is queued by the inject calls and handed out by the next App::step(), so each state of the
 * finger needs a frame of its own; finger() does both steps, and tap() is a press and a release in
 * two frames. Small listeners write down what they hear, which turns the order of events into a
 * string to compare. The later tests use the real widgets on the same path.
 */
#include "engine/platform/input.h"
#include "tests/drawing/drawing_test.h"

namespace {

struct Listener : Component {
    std::string heard;
    Pointer last;
    bool destroysItself = false;
    void hear(const char* what, const Pointer& pointer) {
        heard += what;
        last = pointer;
    }
    void pointerDown(const Pointer& p) override { hear("down ", p); }
    void pointerUp(const Pointer& p) override { hear("up ", p); }
    void pointerClick(const Pointer& p) override {
        hear("click ", p);
        // Comes after the hearing, since the component may not be used once its object is on its
        // way out.
        if (destroysItself) object().destroy();
    }
};

struct Dragged : Component {
    std::string heard;
    Vec2 moved{0};
    void dragBegin(const Pointer&) override { heard += "begin "; }
    // Summed up rather than kept as the last one, so that a movement lost between two events shows
    // in the total.
    void drag(const Pointer& p) override { moved += p.delta; }
    void dragEnd(const Pointer&) override { heard += "end "; }
};

class Touches : public DrawingTest {
protected:
    // The middle of the canvas is pixel (320, 320), and one unit is one pixel on this screen.
    static Vec2 pixel(Vec2 at) { return at + Vec2(320); }
    static void finger(Vec2 at, bool down) {
        Input::injectPointer(pixel(at), down);
        App::step(0.02);
    }
    static void tap(Vec2 at) {
        finger(at, true);
        finger(at, false);
    }
};

TEST_F(Touches, ReachTheTopmostAndNoneBelow) {
    auto& lower = box({0, 0}, {100, 100}).add<Listener>();
    auto& upper = box({40, 0}, {100, 100}).add<Listener>();
    tap({0, 0});
    // The boxes reach from -50 to 50 and from -10 to 90. The middle is in both and belongs to the
    // upper one, while -40 is in the lower one alone.
    EXPECT_EQ(lower.heard, "");
    EXPECT_EQ(upper.heard, "down up click ");
    tap({-40, 0});
    EXPECT_EQ(lower.heard, "down up click ");
    EXPECT_EQ(lower.last.hit, &lower.object());
    // A hundred units of the canvas are one of the world.
    EXPECT_NEAR(lower.last.world.x, -0.4f, 1e-4);

    upper.object().setActive(false);
    tap({0, 0});
    EXPECT_EQ(lower.heard, "down up click down up click ");
}

TEST_F(Touches, PassWhatIsNotThereForThem) {
    auto& button = box({0, 0}, {100, 100}).add<Listener>();
    Image& cover = rectangle({0, 0}, {640, 640}, Color{0, 0, 0, 0});
    // An image lets touches through unless its touch flag is set.
    tap({0, 0});
    EXPECT_EQ(button.heard, "down up click ");

    button.heard.clear();
    cover.touch = true;  // clear, and yet it stops them
    tap({0, 0});
    EXPECT_EQ(button.heard, "");
    cover.setHole({{0, 0}, {30, 30}, true});
    // The hole is a circle of 30 around the middle, so 40 is still on the cover and 10 goes
    // through to the button.
    tap({40, 0});
    EXPECT_EQ(button.heard, "");
    tap({10, 0});
    EXPECT_EQ(button.heard, "down up click ");

    cover.object().destroy();
    auto& group = button.object().add<Group>();
    group.touchable = false;
    tap({0, 0});
    // Unchanged since the tap before: a group that isn't touchable takes its own object out as
    // well.
    EXPECT_EQ(button.heard, "down up click ");
}

TEST_F(Touches, EndAtTheEdgeOfAMask) {
    Object& window = box({0, 0}, {50, 50});
    window.add<Mask>();
    auto& inside = box({0, 0}, {300, 300}, &window).add<Listener>();
    // The mask ends at 25, although the box in it reaches to 150.
    tap({30, 0});
    EXPECT_EQ(inside.heard, "");
    tap({20, 0});
    EXPECT_EQ(inside.heard, "down up click ");
}

TEST_F(Touches, OfAPartGoToTheWhole) {
    auto& cell = box({0, 0}, {100, 100}).add<Listener>();
    rectangle({0, 0}, {40, 40}, red, &cell.object()).touch = true;
    tap({0, 0});
    EXPECT_EQ(cell.heard, "down up click ");
    // The event climbs to the nearest parent that listens, but the pointer still names the part
    // that was touched.
    EXPECT_NE(cell.last.hit, &cell.object());
}

TEST_F(Touches, LeftElsewhereAreNoClick) {
    auto& button = box({0, 0}, {100, 100}).add<Listener>();
    finger({0, 0}, true);
    finger({200, 0}, true);
    finger({200, 0}, false);
    // The press belongs to the button until the finger is lifted, so it hears the end even from
    // outside, just without a click.
    EXPECT_EQ(button.heard, "down up ");
}

TEST_F(Touches, BecomeADragOfWhatLiesAround) {
    auto& list = box({0, 0}, {300, 300}).add<Dragged>();
    auto& row = box({0, 0}, {100, 100}, &list.object()).add<Listener>();
    finger({0, 0}, true);
    finger({3, 0}, true);  // a finger never stands quite still
    finger({3, 0}, false);
    EXPECT_EQ(row.heard, "down up click ");
    EXPECT_EQ(list.heard, "");

    row.heard.clear();
    finger({0, 0}, true);
    finger({0, 30}, true);
    finger({0, 45}, true);
    finger({0, 45}, false);
    // The finger is still on the row at 45, whose edge is at 50, so it is the drag and not the
    // leaving that takes the click away.
    EXPECT_EQ(row.heard, "down up ");
    EXPECT_EQ(list.heard, "begin end ");
    // The way before the drag was recognised is not lost: the whole 45 arrive.
    EXPECT_EQ(list.moved, Vec2(0, 45));
}

TEST_F(Touches, SurviveTheEndOfWhatTheyTouch) {
    auto& button = box({0, 0}, {100, 100}).add<Listener>();
    button.destroysItself = true;
    Ref<Listener> held = button;
    tap({0, 0});
    // The button goes away inside its own click, and a Ref has to notice that.
    EXPECT_FALSE(held);

    auto& next = box({0, 0}, {100, 100}).add<Listener>();
    finger({0, 0}, true);
    // Destroyed between press and release: the release and the tap after it find nothing to tell.
    // There is nothing to compare here; the test passes if these calls return.
    next.object().destroy();
    finger({0, 0}, false);
    tap({0, 0});
}

TEST_F(Touches, CanBeSentOn) {
    auto& lower = box({0, 0}, {100, 100}).add<Listener>();
    Image& cover = rectangle({0, 0}, {640, 640}, white);
    cover.touch = true;
    auto hits = Input::hits(pixel({0, 0}));
    ASSERT_EQ(hits.size(), 2u);
    // The topmost object comes first, so the cover can send a touch on to the next one.
    EXPECT_EQ(hits[0], &cover.object());
    EXPECT_TRUE(Input::send(*hits[1], Input::PointerEvent::Click, {.screen = {7, 8}}));
    EXPECT_EQ(lower.heard, "click ");
    EXPECT_EQ(lower.last.screen, Vec2(7, 8));
    // The result tells whether somebody handles this kind of event; the listener has no method for
    // dragging.
    EXPECT_FALSE(Input::send(*hits[1], Input::PointerEvent::Drag, {}));
}

TEST_F(Touches, AreSeenForOneFrame) {
    rectangle({0, 0}, {50, 50}, white).touch = true;
    Input::injectPointer(pixel({0, 0}), true);
    Input::injectBack();
    // Not yet, because injected input waits for the next frame.
    EXPECT_FALSE(Input::pointerWentDown());
    App::step(0.02);
    EXPECT_TRUE(Input::pointerWentDown() && Input::pointerIsDown() && Input::backWentDown());
    EXPECT_TRUE(Input::pointerIsOverUi());
    App::step(0.02);
    // Going down is an event of one frame, being down a state that lasts until the finger is
    // lifted.
    EXPECT_FALSE(Input::pointerWentDown() || Input::backWentDown());
    EXPECT_TRUE(Input::pointerIsDown());
    finger({100, 0}, false);
    EXPECT_TRUE(Input::pointerWentUp());
    EXPECT_FALSE(Input::pointerIsDown() || Input::pointerIsOverUi());
}

TEST_F(Touches, OfAButtonCallItsActionAndThenItsListeners) {
    // Static because the local struct below can't use ordinary variables of this function. It
    // outlives a run, so it is cleared first.
    static std::string calls;
    calls.clear();
    struct Popup : Component {
        Action yes{this, "onYes", [] { calls += "action "; }};
    };
    canvas.add<Popup>();
    auto& button = box({0, 0}, {100, 100}).add<Button>();
    // The button knows the action just by its name and finds it on a parent, here on the canvas.
    button.click = "onYes";
    button.onClick.listen(button, [] { calls += "listener "; });
    tap({0, 0});
    EXPECT_EQ(calls, "action listener ");
    button.interactable = false;
    tap({0, 0});
    EXPECT_EQ(calls, "action listener ");
}

TEST_F(Touches, AreNoClicksWhenTheFingerGoesUpWhileTheGameIsAway) {
    auto& button = box({0, 0}, {100, 100}).add<Listener>();
    finger({0, 0}, true);
    App::setPaused(true);
    App::step(1);
    App::setPaused(false);
    finger({5, 0}, false);
    // The pause ends the press without a click, and the late release near the same place must not
    // make up for it.
    EXPECT_EQ(button.heard, "down up ");
    EXPECT_FALSE(Input::pointerIsDown());
    tap({0, 0});
    EXPECT_EQ(button.heard, "down up down up click ");
}

TEST_F(Touches, WriteIntoATextInput) {
    Object& field = box({0, 0}, {200, 40});
    auto& label = Object::create("label", &field).add<Text>();
    auto& input = field.add<TextInput>();
    input.label = label;
    input.maxLength = 4;
    std::string ended;
    input.onEnd.listen(input, [&](const std::string& text) { ended = text; });

    Input::injectText("not yet");
    App::step(0.02);
    EXPECT_EQ(input.text(), "");
    tap({0, 0});
    Input::injectText("Zoë\b\bé!xyz");
    App::step(0.02);
    // Typing before the tap went nowhere. Here two backspaces take away ë and o as whole
    // characters, not bytes, which leaves Z; then é, ! and x fill the four places, and the rest is
    // dropped.
    EXPECT_EQ(input.text(), "Zé!x");
    // The four characters are five bytes, as é takes two; whatever the label may show behind them
    // is left out.
    EXPECT_EQ(label.text->substr(0, 5), "Zé!x");
    Input::injectText("\n");
    App::step(0.02);
    EXPECT_EQ(ended, "Zé!x");

    tap({0, 0});
    input.setText("half a word");
    field.destroy();  // a popup that closes is no enter key
    App::step(0.02);
    EXPECT_EQ(ended, "Zé!x");
}

TEST_F(Touches, OnlyStopAFlyingListWhichSpringsBackWhenItShrinks) {
    Object& node = Resources::load<Template>("common/List")->instantiate(&canvas);
    auto& list = *node.get<ScrollView>();
    int clicks = 0;
    for (int row = 0; row < 60; row++)
        box({0, 0}, {400, 100}, list.content.get()).add<Button>().onClick.listen(canvas, [&] { ++clicks; });
    play(0.1);
    // Four samples, 100 units and one frame apart, leave the list with speed when the finger
    // lifts.
    for (float y : {-200, -100, 0, 100}) finger({0, y}, true);
    finger({0, 100}, false);
    play(0.1);
    // Rows repeat every 110 units, 100 for the row and 10 between them. The rest of the offset
    // moves the point along with them: at an offset of 250 it is 30, so the tap goes to 50.
    const Vec2 onARow(0, std::fmod(list.offset().y, 110.0f) + 20);
    tap(onARow);
    EXPECT_FALSE(list.isFlying());
    // The first tap is used up by stopping the list, and just the second one reaches a button.
    EXPECT_EQ(clicks, 0);
    tap(onARow);
    EXPECT_EQ(clicks, 1);
    EXPECT_GT(list.offset().y, 200);

    list.content->destroyChildren();
    box({0, 0}, {400, 100}, list.content.get());
    play(1.5);
    // One row is too little to scroll, so the old offset is out of range and the list has to
    // return by itself.
    EXPECT_NEAR(list.offset().y, 0, 0.5);
}

TEST_F(Touches, ChooseFromADropdown) {
    Object& node = Resources::load<Template>("common/Dropdown")->instantiate(&canvas);
    auto& dropdown = *node.get<Dropdown>();
    dropdown.options = "Coins|Shields|Spins";
    tap({0, 0});
    tap({-300, 300});
    EXPECT_FALSE(Object::findShown("DropdownList")) << "a tap beside it closes it";
    tap({0, 0});
    tap({0, -190});
    // The options count from 0, so the third has the value 2.
    EXPECT_EQ(dropdown.value, 2);
    EXPECT_EQ(node.find("label")->get<Text>()->text.get(), "Spins");
    EXPECT_FALSE(Object::findShown("DropdownList"));
}

}  // namespace
