/*
 * Drives one loading bar, built from its template, and reads it back through its labels after time
 * has passed with play.
 */
#include <gmock/gmock.h>

#include <set>

#include "game/login/skerrin_progress_bar.h"
#include "tests/ui/ui_test.h"

namespace {

struct ProgressBarTest : UiTest {
    SkerrinProgressBar& bar =
        *Resources::load<Template>("common/LoadingBar")->instantiate().get<SkerrinProgressBar>();
    std::string text(std::string_view label) { return bar.object().findBelow(label)->get<Text>()->text; }
};

TEST_F(ProgressBarTest, ShowsWholePercentsAndNever100BeforeTheEnd) {
    // 0.29f is stored a little below 0.29, so plain cutting could show 28%, while rounding would
    // turn 0.999 into 100%.
    for (const auto& [progress, shown] : {std::pair{0.29f, "29%"}, {0.999f, "99%"}, {1.0f, "100%"}}) {
        bar.setProgress(progress);
        EXPECT_EQ(text("progress"), shown);
    }
}

TEST_F(ProgressBarTest, TipsChangeAtOnePaceHoweverOftenItBegins) {
    bar.setShowTips(true);
    for (int retry = 0; retry < 3; ++retry) bar.Begin(), play(1);
    bar.Begin();
    int changes = 0;
    std::string last = text("tipsLabel");
    // Sixty seconds in steps of a tenth; a step counts when the tip before it differs from the
    // present one. Ten changes make one tip every six seconds, with nothing added by the earlier
    // calls of Begin.
    for (int tenth = 0; tenth < 600; ++tenth, play(0.1))
        changes += std::exchange(last, text("tipsLabel")) != text("tipsLabel");
    EXPECT_EQ(changes, 10);
}

TEST_F(ProgressBarTest, DotsRunUntilTheEnd) {
    bar.Begin();
    std::set<std::string> captions;
    // The set drops repeats and sorts a space before a dot, which gives the order expected below.
    for (int step = 0; step < 8; ++step) play(0.62), captions.insert(text("tipsLabel"));
    EXPECT_THAT(captions, testing::ElementsAre("Loading   ", "Loading.  ", "Loading.. ", "Loading..."));
    bar.End();
    play(1);
    EXPECT_EQ(text("tipsLabel"), "");
}

TEST_F(ProgressBarTest, OnlyTheLastRunReportsItsEnd) {
    std::string ends;
    bar.autoProgress(0, 90, 1, [&] { ends += "first"; });
    play(0.1);
    bar.setProgress(0.5f);
    bar.quickAutoProgress([&] { ends += "quick"; });
    play(0.9);
    EXPECT_EQ(ends, "");
    play(0.2);
    EXPECT_EQ(ends, "quick");
    EXPECT_EQ(text("progress"), "100%");
}

}  // namespace
