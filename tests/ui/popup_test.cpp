/*
 * Tests popups from outside, through UIManager: small screen classes are opened, closed, hidden or
 * destroyed, and the checks look at layers, masks, counts and taps. A test moves time on itself
 * with play or App::step, so the place of each play tells what must happen at once from what may
 * take some frames. Closing has two such halves: the count falls inside Close, while the object
 * lives until a little time has been played. The fixture gives the shared classes their templates
 * and empties PlainPopup::steps, a static log that would otherwise carry over from test to test.
 */
#include <gmock/gmock.h>

#include "engine/platform/input.h"
#include "engine/widgets/animator.h"
#include "engine/world/timer.h"
#include "game/ui/notice_controller.h"
#include "tests/ui/ui_test.h"

namespace {

// Logs its own life in steps. ShowOver and DestroySelf write before they call the base, Open after
// it, so "shown" ahead of the word means that the base's Open had already shown the popup.
struct PlainPopup : UIPopupBase {
    static inline std::vector<std::string> steps;

    void Open(std::string word = {}) {
        UIPopupBase::Open();
        steps.push_back(word);
    }
    void ShowOver() override {
        // The count is 1 only while this is the sole open popup, so a second one would log plain
        // "shown".
        steps.push_back(ShownInOpen() ? "shown, counted" : "shown");
        UIPopupBase::ShowOver();
    }
    void DestroySelf() override {
        steps.push_back("gone");
        UIPopupBase::DestroySelf();
    }
    static bool ShownInOpen() { return UIManager::Instance().PopupCount() == 1; }
};

struct HastyPopup : UIPopupBase {  // finds nothing to show
    void Open() {
        UIPopupBase::Open();
        // Runs inside the manager's own Open, which therefore ends up with a popup that is already
        // closing.
        Close();
    }
};

struct HighPopup : UIHighestPopupBase {};
struct StubbornPopup : UIPopupBase {
    StubbornPopup() { logicCanCloseFlag = false; }
};
struct QuietScene : UISceneBase {
    void Open() {
        UISceneBase::Open();
        // Set once the base has opened it; from then on Close only hides the screen.
        IsPermanent = true;
    }
};

// Takes the sibling just before the popup, under the same parent, as its mask. A popup at index 0
// has none, hence null rather than index -1.
Object* maskOf(const UIBase& popup) {
    auto& below = popup.object().parent()->children();
    int place = popup.object().siblingIndex();
    return place > 0 ? below[place - 1] : nullptr;
}

class PopupTest : public UiTest {
protected:
    PopupTest() {
        useTemplate<PlainPopup>();
        useTemplate<HastyPopup>();
        useTemplate<HighPopup>();
        useTemplate<StubbornPopup>();
        useTemplate<QuietScene>();
        useTemplate<OpenTip>();
        PlainPopup::steps.clear();
    }
    static void pressBack() {
        play(0.1);
        // Injected between two frames; the step that follows lets the app handle the key.
        Input::injectBack();
        App::step(1.0 / 60);
    }
};

TEST_F(PopupTest, OpensAndClosesInOrder) {
    Ref<PlainPopup> popup = ui().Open<PlainPopup>("hello");
    ASSERT_TRUE(popup);
    EXPECT_THAT(PlainPopup::steps, testing::ElementsAre("shown, counted", "hello"));
    EXPECT_EQ(popup->object().name(), "PlainPopup000");
    EXPECT_EQ(popup->object().parent()->name(), "PopupRoot");
    EXPECT_FALSE(ui().canTouchPanel());

    Object* mask = maskOf(*popup);
    ASSERT_TRUE(mask && mask->name() == "PlainPopup000_Mask");
    play(0.6);
    EXPECT_NEAR(mask->inChildren<Image>()->alpha(), 145 / 255.0, 0.001);

    // The second call must do nothing more: "gone" may stand in the log only once.
    popup->Close();
    popup->Close();
    // Mask and count go within Close itself, whereas ExistsUI still finds the popup until 0.05 s
    // have been played.
    EXPECT_FALSE(mask->isAlive());
    EXPECT_EQ(ui().PopupCount(), 0);
    EXPECT_TRUE(ui().ExistsUI<PlainPopup>());
    play(0.05);
    EXPECT_FALSE(ui().ExistsUI<PlainPopup>());
    EXPECT_EQ(std::ranges::count(PlainPopup::steps, "gone"), 1);
    EXPECT_TRUE(ui().canTouchPanel());
}

TEST_F(PopupTest, NoMaskForAPopupThatClosedItselfWhileOpening) {
    ui().Open<HastyPopup>();
    play(0.05);
    // An empty layer proves both halves: the popup has gone and no mask was put up for it
    // afterwards.
    EXPECT_TRUE(ui().Layer(UILayer::Popup).children().empty());
    EXPECT_TRUE(ui().canTouchPanel());
}

TEST_F(PopupTest, HoweverAPopupEndsTouchesWorkAgain) {
    struct AnimatedPopup : UIPopupBase {
        // With clips to play, opening and closing take time, so an ending can fall in the midst of
        // either.
        void Init() override { object().add<Animator>().load("popup"); }
    };
    useTemplate<AnimatedPopup>();
    std::pair<const char*, void (*)(UIPopupBase&)> endings[] = {
        {"closed twice", [](UIPopupBase& p) { p.Close(), p.Close(); }},
        {"destroyed", [](UIPopupBase& p) { p.object().destroy(); }},
        {"closed while hidden", [](UIPopupBase& p) { p.object().setActive(false), p.Close(); }},
        {"closed out of sight", [](UIPopupBase& p) { p.FakeHide(), play(1), p.Close(); }},
        {"without its clips", [](UIPopupBase& p) { p.object().get<Animator>()->load(""), p.Close(); }},
    };
    addButtonBelow();
    // Five endings at three moments make 15 runs over the same button. The count restarts at 0 in
    // each, so exactly 1 means that this run's tap got through.
    for (auto [name, end] : endings)
        for (double openFor : {0.0, 0.1, 1.0}) {
            clicksBelow = 0;
            auto popup = ui().Open<AnimatedPopup>();
            play(openFor);
            end(*popup);
            play(1);
            tapAt({0, 0, 0});
            EXPECT_EQ(clicksBelow, 1) << name << " after " << openFor;
            EXPECT_TRUE(ui().canTouchPanel()) << name << " after " << openFor;
            EXPECT_FALSE(popup) << name << " after " << openFor;
        }
}

TEST_F(PopupTest, APopupGoesThoughItsFarewellFails) {
    struct FailingPopup : UIPopupBase {
        // The exception must neither escape from play nor keep the popup alive.
        void DestroySelf() override { throw std::runtime_error("no farewell"); }
    };
    useTemplate<FailingPopup>();
    ui().Open<FailingPopup>()->Close();
    play(0.05);
    EXPECT_FALSE(ui().ExistsUI<FailingPopup>());
}

TEST_F(PopupTest, MaskLockAndSpinnerTakeTheTouches) {
    addButtonBelow();
    const Vec3 corner{3.1f, 5.5f, 0};
    auto popup = ui().Open<PlainPopup>();
    tapAt(corner);
    popup->Close();
    // Both methods return a Hold that ends with its round of the loop, so each is tried alone.
    // Three taps are swallowed in all, by mask, lock and spinner, and the fourth, with nothing
    // held, is the one that counts.
    for (auto take : {&UIManager::LockTouches, &UIManager::ShowWaiting}) {
        Hold hold = (ui().*take)();
        tapAt(corner);
    }
    EXPECT_EQ(clicksBelow, 0);
    tapAt(corner);
    EXPECT_EQ(clicksBelow, 1);
}

TEST_F(PopupTest, TheDebugButtonGoesOffAndOnAndToItsCell) {
    Object& button = *ui().Layer(UILayer::Debug).find("Button");
    // The call flips the state: the first switches the button off, the second on again.
    ui().showDebugButton();
    EXPECT_FALSE(button.isActive());
    ui().showDebugButton();
    EXPECT_TRUE(button.isActive());
    EXPECT_FALSE(button.isShown());  // never to a player
    ui().setDebugPos(4, 8);
    EXPECT_NEAR(button.position().x, 256, 0.01);
    EXPECT_NEAR(button.position().y, 380.8, 0.01);
}

// A new popup gets the number of the newest living one plus one; gaps lower down are not filled.
// With 000 and 001 open, closing 001 frees that number again. Closing 000 instead leaves 001 as
// the newest, so the next is 002. Once CloseUI has removed them all, counting restarts at 000.
TEST_F(PopupTest, NumbersFollowTheNewestInstance) {
    auto name = [](auto& popup) { return popup->object().name(); };
    auto first = ui().Open<PlainPopup>(), second = ui().Open<PlainPopup>();
    EXPECT_EQ(name(second), "PlainPopup001");
    second->Close();
    // A closed popup still exists until time passes, and would still count for the next number.
    play(0.05);
    second = ui().Open<PlainPopup>();
    EXPECT_EQ(name(second), "PlainPopup001");
    first->Close();
    play(0.05);
    EXPECT_EQ(name(second), "PlainPopup001");
    EXPECT_EQ(ui().Open<PlainPopup>()->object().name(), "PlainPopup002");
    ui().CloseUI<PlainPopup>();
    play(0.05);
    EXPECT_EQ(ui().Open<PlainPopup>()->object().name(), "PlainPopup000");
}

TEST_F(PopupTest, AMissingTemplateOpensNothing) {
    struct Unknown : UIPopupBase {};
    EXPECT_FALSE(ui().Open<Unknown>());
    EXPECT_TRUE(ui().canTouchPanel());
}

TEST_F(PopupTest, EveryScreenOfTheAppHasItsTemplate) {
    int screens = 0;
    for (const std::string_view screenClass : ComponentClass::names()) {
        const std::string path = UIPathHelper::GetUIPath(screenClass);
        // Classes whose path lies elsewhere are no screens with a template of their own and are
        // passed over. The count at the end keeps the test from succeeding on an empty list.
        if (!path.starts_with("UI/")) continue;
        EXPECT_TRUE(ResManager::Instance().LoadUI(path).PrefabObj) << screenClass << " lacks " << path;
        ++screens;
    }
    EXPECT_GT(screens, 100);
}

TEST_F(PopupTest, APermanentScreenComesBack) {
    auto scene = ui().Open<QuietScene>();
    scene->Close();
    play(0.05);
    EXPECT_TRUE(ui().ExistsUI<QuietScene>());
    EXPECT_FALSE(scene->object().isActive());
    // The same object returns, not a second instance, because Close only switched it off.
    EXPECT_EQ(ui().Open<QuietScene>(), scene);
    EXPECT_TRUE(scene->object().isActive());
}

TEST_F(PopupTest, BackClosesWhatLiesOnTopAndOnlyThat) {
    // A braced list is evaluated from left to right, so the array's order is the order of opening,
    // with the topmost screen last.
    const Ref<UIBase> fromBelow[] = {ui().Open<PlainPopup>(), ui().Open<PlainPopup>(), ui().Open<OpenTip>(),
                                     ui().Open<HighPopup>()};
    // Each press may take one screen, the last that is left. With 4 open, the first press leaves 3
    // and must have emptied index 3.
    for (std::size_t left = std::size(fromBelow); left > 0; --left) {
        EXPECT_FALSE(ui().canTouchPanel());
        pressBack();
        play(0.05);
        EXPECT_EQ(std::ranges::count_if(fromBelow, [](const auto& screen) { return bool(screen); }),
                  left - 1);
        EXPECT_FALSE(fromBelow[left - 1]);
    }
    EXPECT_TRUE(ui().canTouchPanel());
}

TEST_F(PopupTest, BackWaitsWhileSomethingElseGoesOn) {
    ui().Open<PlainPopup>();
    {
        Hold lock = ui().LockTouches();
        pressBack();
        // Taken before the lock is released, so no moment is free; the second press meets the
        // spinner alone.
        Hold waiting = ui().ShowWaiting();
        lock.release();
        pressBack();
    }
    EXPECT_EQ(ui().PopupCount(), 1);
    ui().Open<StubbornPopup>();
    // The key must not pass through to the PlainPopup beneath, which could be closed, so both
    // remain.
    pressBack();
    EXPECT_EQ(ui().PopupCount(), 2);
}

TEST_F(PopupTest, AFakeHiddenPopupStaysOpen) {
    auto popup = ui().Open<PlainPopup>();
    Object* mask = maskOf(*popup);
    // Hides popup and mask but closes nothing, so the same mask can be shown again below.
    popup->FakeHide(true);
    EXPECT_FALSE(mask->isActive());
    EXPECT_EQ(ui().PopupCount(), 1);
    popup->popup();
    popup->ShowMask();
    EXPECT_TRUE(mask->isActive());
    EXPECT_EQ(popup->object().scale().x, 1);
}

TEST_F(PopupTest, HoldsAreCounted) {
    auto& spinner = *ui().netWaitController;
    spinner.Show();
    spinner.Show();
    spinner.Hide();
    EXPECT_TRUE(spinner.isNetWaitingShow() && spinner.object().isShown());
    // One of these matches the Show still open, the other two are surplus. They must not push the
    // count below 0: at -2 the Hold that follows would only reach -1 and show nothing.
    for (int i = 0; i < 3; ++i) spinner.Hide();
    EXPECT_FALSE(spinner.object().isShown());
    {
        Hold waiting = ui().ShowWaiting();
        EXPECT_TRUE(spinner.object().isShown());
    }
    EXPECT_FALSE(spinner.isNetWaitingShow());
}

TEST_F(PopupTest, OutOfSightItTakesNoTouchAndItsButtonMayJustSayClose) {
    addButtonBelow();
    auto popup = NoticeController::Show("", "text");
    Object& button = *popup->object().findBelow("btnYes");
    // The click is only the word "close", with no listener added, and still has to close the popup
    // in the end.
    button.get<Button>()->click = "close";
    play(1);
    popup->FakeHide(true);
    play(1);
    // Two points, the button's own place and one nearer the origin. Both taps must reach the
    // button below, which makes 2.
    for (Vec3 at : {button.worldPosition(), button.worldPosition() * 0.7f}) tapAt(at);
    EXPECT_EQ(clicksBelow, 2);
    popup->popup();
    play(1);
    tapAt(button.worldPosition());
    play(1);
    EXPECT_FALSE(popup);
}

TEST_F(PopupTest, APermanentOneShowsAgainEvenWhileItCloses) {
    auto popup = NoticeController::Show("", "text");
    popup->IsPermanent = true;
    // The time between the tap that closes it and the next Show, down to none at all. Each round
    // reuses the one instance, and a mask left over from any round would make more than two
    // children.
    for (double between : {1.0, 0.1, 0.0}) {
        play(1);
        tapAt(popup->object().findBelow("btnYes")->worldPosition());
        EXPECT_TRUE(popup->IsClosing()) << between;
        play(between);
        EXPECT_EQ(NoticeController::Show("", "again"), popup);
        play(1);
        EXPECT_TRUE(popup->IsOpen() && !popup->IsClosing() && popup->object().isShown()) << between;
        EXPECT_EQ(popup->object().parent()->children().size(), 2u) << "itself and one mask";
    }
}

}  // namespace
