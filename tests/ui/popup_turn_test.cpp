/*
 * Checks when openInTurn lets a popup open: not while a popup, a tip, the tutorial or another turn
 * is in the way, and one at a time. Requests go through ask, whose callback adds to opened, so the
 * size of that list tells how many turns have come. The last test is about an advert, which takes
 * the back key before the popup beneath it.
 */
#include "game/flow/popup_turn.h"

#include "engine/assets/scenes.h"
#include "engine/base/settings.h"
#include "services/ad_mediation.h"
#include "tests/ui/ui_test.h"

namespace {

struct UnaskedPopup : UIPopupBase {};

struct PopupTurnTest : UiTest {
    PopupTurnTest() {
        useTemplate<UnaskedPopup>();
        useTemplate<OpenTip>();
    }

    // Opens a popup in its turn.
    void ask(const Owner& asker = nobody, Moment moment = Moment::AtHome) {
        openInTurn(
            asker, [this] { opened.emplace_back(ui().Open<UnaskedPopup>()); }, moment);
    }
    std::vector<Ref<UnaskedPopup>> opened;
};

TEST_F(PopupTurnTest, WaitsUntilNothingIsInTheWay) {
    using End = std::function<void()>;
    // Each entry puts an obstacle up and returns the function that takes it away. The Turn sits in
    // a shared_ptr so that copies of the std::function hold the same one, and reset ends it.
    const std::pair<const char*, End (*)()> obstacles[] = {
        {"a popup", [] { return End([popup = ui().Open<UnaskedPopup>()] { popup->Close(); }); }},
        {"a tip", [] { return End([tip = ui().Open<OpenTip>()] { tip->Close(); }); }},
        {"the tutorial",
         [] {
             UIGuider::Instance().GuideRect(ui().object());
             return End([] { UIGuider::Instance().Hide(); });
         }},
        {"another's turn", [] { return End([turn = std::make_shared<Turn>()]() mutable { turn.reset(); }); }},
    };
    for (const auto& [name, begin] : obstacles) {
        const End end = begin();
        ask();
        play(1);
        EXPECT_TRUE(opened.empty()) << name;
        end();
        play(0.1);
        ASSERT_EQ(opened.size(), 1u) << name;
        // Left open, this popup would itself block the next round.
        opened.front()->Close();
        opened.clear();
        play(0.1);
    }
}

TEST_F(PopupTurnTest, OneComesAfterTheOther) {
    for (int i = 0; i < 3; ++i) ask();
    for (std::size_t count = 1; count <= 3; ++count) {
        play(1);
        ASSERT_EQ(opened.size(), count);
        opened.back()->Close();
    }
}

TEST_F(PopupTurnTest, APopupWaitsOnlyForWhatLiesAboveIt) {
    // Held for the whole test, yet it does not hold up a request made by album, a popup that is
    // open already. Only prize, opened above album, does.
    const Turn ofTheQueueThatShowsIt;
    const Ref<UnaskedPopup> album = ui().Open<UnaskedPopup>(), prize = ui().Open<UnaskedPopup>();
    ask(album);
    play(1);
    EXPECT_TRUE(opened.empty());
    prize->Close();
    play(0.1);
    ASSERT_EQ(opened.size(), 1u);

    ask(album);
    // The asker goes before its turn has come, so the request lapses.
    album->Close();
    opened.front()->Close();
    play(1);
    EXPECT_EQ(opened.size(), 1u) << "an album that has gone opens nothing more";
}

TEST_F(PopupTurnTest, AnAdvertHasTheBackKeyAndOutlivesItsScene) {
    Options::set("ads.answer", "ask");
    const Ref<UnaskedPopup> below = ui().Open<UnaskedPopup>();
    int closed = 0;
    Object& listener = Object::create("listener");
    // Otherwise the load of the next scene would take the listener along and the closing would go
    // uncounted.
    listener.keepAcrossScenes();
    AdMediation::onNotice.listen(listener, [&](AdMediation::Notice notice, const std::string&) {
        closed += notice == AdMediation::Notice::RewardedClosed;
    });
    AdMediation::showRewardedVideo("");
    Scenes::load("Elsewhere");
    play(1);
    EXPECT_EQ(closed, 0);
    // The first press closes the advert only; the popup below needs the second.
    Input::injectBack();
    play(0.1);
    EXPECT_EQ(closed, 1);
    EXPECT_TRUE(below && !below->IsClosing());
    Input::injectBack();
    play(0.1);
    EXPECT_FALSE(below);
}

}  // namespace
