/*
 * Checks the notices that want an answer and the tips that pass by themselves: what they show, how
 * buttons, the back key, taps and time end them, and how many can stand at once. A notice is
 * opened with Show(), whose reference turns false once the view is gone, or awaited inside a flow
 * through Ask() or askRetry(). Views take time to open and close, so play() stands between an
 * action and the check of its outcome.
 */
#include "engine/platform/input.h"
#include "game/content/screen_calls.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/ui/notice_controller.h"
#include "game/ui/tips.h"
#include "tests/ui/ui_test.h"

namespace {

class NoticeTest : public UiTest {
protected:
    // The name must exist below the screen, as the result is used unasked.
    static Object& part(const UIBase& screen, std::string_view name) {
        return *screen.object().findBelow(name);
    }
    static std::string text(const UIBase& screen, std::string_view name) {
        return part(screen, name).get<Text>()->text;
    }
    // Calls the button itself, past the hit test, so it works even under a cover. Tests that care
    // whether a finger gets there use tapAt().
    static void tap(const UIBase& screen, std::string_view name) {
        part(screen, name).get<Button>()->pointerClick({});
    }
    static void pressBack() {
        Input::injectBack();
        play(0.5);
    }
};

TEST_F(NoticeTest, CountsDownBeforeItsButtonsAppear) {
    auto notice = NoticeController::Show(
        "notice", "x", [] {}, 5);
    EXPECT_EQ(text(*notice, "title"), LocaleManager::L(EnumTextKey::common_notice));
    EXPECT_EQ(text(*notice, "countdownText"), "00:05");
    play(5.5);
    EXPECT_EQ(text(*notice, "countdownText"), "00:00");
    EXPECT_FALSE(part(*notice, "btnYes").isShown());
    // The half second in pressBack() carries the clock from 5.5 to 6 seconds, and by then the
    // button has taken the countdown's place. The key itself closes nothing, as the popup count
    // shows.
    pressBack();
    EXPECT_TRUE(part(*notice, "btnYes").isShown());
    EXPECT_FALSE(part(*notice, "btnNo").isShown());
    EXPECT_FALSE(part(*notice, "countdownObj").isShown());
    EXPECT_EQ(ui().PopupCount(), 1);
}

TEST_F(NoticeTest, OnlyOkStandsInTheMiddle) {
    auto notice = NoticeController::Show("Hello", "x");
    EXPECT_EQ(text(*notice, "title"), "Hello");
    EXPECT_EQ(part(*notice, "btnYes").position().x, 0);
    play(1);
    // This notice has no "no" that the back key could stand for, so it has to stay.
    pressBack();
    EXPECT_TRUE(ui().ExistsUI<NoticeController>());
}

TEST_F(NoticeTest, SaysTheSameOnceAtATime) {
    const auto refused = NoticeController::Show("", "refused");
    EXPECT_EQ(NoticeController::Show("", "refused"), refused);
    // With a callback somebody waits for this very answer, so the same words open a second notice.
    EXPECT_NE(NoticeController::Show("", "refused", [] {}), refused);
    EXPECT_EQ(ui().PopupCount(), 2);
}

TEST_F(NoticeTest, AnswersOnce) {
    int yes = 0;
    auto notice = NoticeController::Show(
        "", "x", [&] { ++yes; }, -1, [] {});
    tap(*notice, "btnYes");
    // The notice is still closing at this moment, so its button can be hit again but must not
    // answer twice.
    tap(*notice, "btnYes");
    EXPECT_EQ(yes, 1);
    play(1);
    EXPECT_FALSE(ui().ExistsUI<NoticeController>());
}

TEST_F(NoticeTest, AFailedDownloadCanBeAnsweredOverLockSpinnerAndTutorial) {
    // Writes down each download error as a word, so that one string shows both which events came
    // and in what order.
    struct Ear : Entity {
        std::string heard;
        void onError(const downloadError& error) {
            heard += error.abort ? "abort " : error.resume ? "resume " : "?";
        }
    } ear;
    EventManager::Instance().AddListener(EventKeys::DownloadingError, {&ear, &Ear::onError});
    bool again = false;
    // The flow reaches its captures through this lambda even after a pause, so the lambda is kept
    // in a variable that outlives the flow's run.
    auto download = [&]() -> Flow<> { again = co_await askRetry("Interrupted"); };
    // Lock, spinner and tutorial mask are put up first, as each could keep a finger from the
    // button. The tap below therefore goes through the hit test.
    Hold lock = ui().LockTouches();
    WaitingHold waiting;
    waiting.take();
    EXPECT_TRUE(ui().netWaitController->isNetWaitingShow());
    UIGuider::Instance().GuideRect({ui().GuideNode(), Vec2(100), {0, 300}});
    run(nobody, download());
    play(6.5);
    // The abort is told while the question is still open; the resume follows only after the
    // answer.
    EXPECT_EQ(ear.heard, "abort ");
    tapAt(part(*ui().FindUI<NoticeController>(), "btnYes").worldPosition());
    play(1);
    EXPECT_TRUE(again);
    EXPECT_EQ(ear.heard, "abort resume ");
}

TEST_F(NoticeTest, TheOtherNoticesIgnoreTheBackKey) {
    int yes = 0;
    // The false keeps this notice open after its button was pressed: yes is counted, and yet the
    // reference is still valid at the end, unlike that of the other notice.
    auto stays = NetNoticeController::Show(
        "x", [&] { ++yes; }, false);
    auto reLogin = ReLoginNoticeController::Show("", "x", {}, -1, [] {});
    play(1);
    pressBack();
    EXPECT_EQ(ui().PopupCount(), 2);
    tapAt(part(*reLogin, "btnNo").worldPosition());
    play(1);
    tapAt(part(*stays, "GreenButton").worldPosition());
    play(1);
    EXPECT_EQ(yes, 1);
    EXPECT_TRUE(stays && !reLogin);
}

TEST_F(NoticeTest, CanBeAwaited) {
    std::vector<bool> answers;
    auto askThrice = [&]() -> Flow<> {
        for (int i = 0; i < 3; ++i) answers.push_back(co_await NoticeController::Ask("Sure?"));
    };
    run(nobody, askThrice());
    for (const char* button : {"btnYes", "btnNo"}) {
        play(1);
        tap(*ui().FindUI<NoticeController>(true), button);
    }
    play(1);
    // Here there is a No button, and the back key counts as pressing it, which gives the third
    // answer.
    pressBack();
    play(1);
    EXPECT_EQ(answers, (std::vector<bool>{true, false, false}));
}

TEST_F(NoticeTest, TheBubbleStaysInsideTheScreen) {
    // Near a side edge the pivot shifts, and the arrow moves along to go on pointing at the spot.
    // Between the heights 3.9 and 4 the bubble changes from above the spot, pivot 0, to below it,
    // pivot 1, and its arrow is turned over.
    struct {
        Vec3 spot;
        Vec2 pivot;
        float arrow, side;
    } cases[] = {
        {{1.5f, 0, 0}, {0.9f, 0}, 176, 1},
        {{-1.5f, 0, 0}, {0.1f, 0}, -176, 1},
        {{0.5f, 3.9f, 0}, {0.5f, 0}, 0, 1},
        {{0.5f, 4, 0}, {0.5f, 1}, 0, -1},
    };
    for (auto& c : cases) {
        CommonTextTipController::createAndPopup(c.spot, "x");
        auto tip = ui().FindUI<CommonTextTipController>();
        EXPECT_EQ(part(*tip, "rootNode").layout().pivot, c.pivot);
        EXPECT_EQ(part(*tip, "arrow").layout().offset.x, c.arrow);
        EXPECT_EQ(part(*tip, "arrow").scale().y, c.side);
        tip->Close();
        // The old tip has to be gone before the next case, since a new one is ignored while
        // another stands.
        play(1);
    }
}

TEST_F(NoticeTest, ATipClosesByTapOrTime) {
    CommonTextTipController::createAndPopup({}, "x", 3);
    CommonTextTipController::createAndPopup({}, "y", 3);  // one at a time
    auto tip = ui().FindUI<CommonTextTipController>();
    EXPECT_EQ(text(*tip, "textLabel"), "x");
    play(0.3);
    // A tip with a time does not close by a tap: it is still there after 2.3 seconds and gone
    // after 3.8.
    tap(*tip, "closeButton");
    play(2);
    EXPECT_TRUE(tip);
    play(1.5);
    EXPECT_FALSE(tip);

    CommonTextTipController::createAndPopup({}, "x");
    tip = ui().FindUI<CommonTextTipController>();
    // Without a time the tip stays until it is tapped, here after five seconds.
    play(5);
    tap(*tip, "closeButton");
    play(1);
    EXPECT_FALSE(tip);
}

TEST_F(NoticeTest, ATextTipRisesAndFades) {
    TextTipsController::showBlackTips("first", {0, 1, 0});
    TextTipsController::showBlackTips("second", {0, 1, 0});
    play(1.7);
    EXPECT_TRUE(ui().ExistsUI<TextTipsController>());
    // By 2 seconds both are gone, so a second tip does not make the stay longer.
    play(0.3);
    EXPECT_FALSE(ui().ExistsUI<TextTipsController>());
}

TEST_F(NoticeTest, OneThatAsksForARetryEndsWithItsFlow) {
    Routine download = run(nobody, []() -> Flow<> { co_await askRetry("Interrupted"); }());
    play(1);
    EXPECT_EQ(ui().PopupCount(), 1);
    // The flow still waits for its answer here. Its notice has to go with it, or it would ask a
    // question that nobody listens to.
    download.stop();
    play(1);
    EXPECT_EQ(ui().PopupCount(), 0);
}

}  // namespace
