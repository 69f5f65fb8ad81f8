// Shows every common view on three shapes of screen, in three languages. With SCREENSHOTS=FOLDER in the
// environment the pictures are kept there, to be looked at.

#include <fmt/format.h>

#include <cstdlib>

#include "engine/drawing/screen.h"
#include "game/ui/guide/guide_views.h"
#include "game/ui/message_notifer.h"
#include "game/ui/notice_controller.h"
#include "game/ui/tips.h"
#include "tests/ui/ui_test.h"

namespace {

// A language's number and three lengths of text to fill the views with, so that a view's room is
// tested whatever the game's own tables say.
struct Words {
    int language;
    std::string title, line, paragraph;
};
// German brings long words, Chinese whole lines without a space to break at. The test's second
// parameter is an index into this array, so a further row also needs a wider Range at the end.
const Words languages[] = {
    {10, "", "Your ID is copied.", "The connection was lost. Let's try again!"},
    {15, "Verbindungsunterbrechung", "Goldene Karten können nur beim goldenen Tausch verschickt werden.",
     "Wir konnten deinen Kauf leider nicht überprüfen. Falls dir dafür bereits Geld abgebucht wurde, wende "
     "dich "
     "bitte an unseren Kundendienst."},
    {41, "連線中斷", "金色卡片只能在黃金交易期間贈送給好友。",
     "我們無法驗證你的購買。如果已經扣款，請聯絡我們的客服人員，我們會盡快為你處理，謝謝你的耐心等候。"},
};

UIGuider& guider() { return UIGuider::Instance(); }
// The result is used unasked, so the name must exist on the scene layer; startAnew() puts star and
// build there.
Object& backdrop(std::string_view name) {
    return *UIManager::Instance().Layer(UILayer::Scene).findBelow(name);
}
// Fills in for the callbacks, as no view is answered here.
void nothing() {}

// Each entry opens one view, or several that can stand together, and its name appears in failure
// messages and picture names. The functions capture nothing, which lets them be kept as plain
// pointers; what they need comes from Words and the singletons.
const std::pair<std::string, void (*)(const Words&)> views[] = {
    {"notice", [](const Words& w) { NoticeController::Show(w.title, w.paragraph, nothing, -1, nothing); }},
    {"relogin", [](const Words& w) { ReLoginNoticeController::Show("", w.paragraph, nothing, 5); }},
    {"netnotice", [](const Words& w) { NetNoticeController::Show(w.line); }},
    {"tips",
     [](const Words& w) {
         CommonTextTipController::createAndPopup(backdrop("star").worldPosition(), w.line);
         TipsController::createAndPopup(w.paragraph);
         SmallTipController::createAndPopup(w.line, {-0.8f, -2.6f, 0});
     }},
    {"waiting",
     [](const Words& w) {
         UIManager::Instance().netWaitController->Show();
         CommonTextTipController::createAndPopup(backdrop("build").worldPosition(), w.line);
         TextTipsController::createAndPopup(w.line, {0, 0, 0});
     }},
    {"messages",
     [](const Words& w) {
         Object& layer = UIManager::Instance().Layer(UILayer::Tips);
         auto& messages =
             *Resources::load<Template>("common/Messages")->instantiate(&layer).get<MessageNotifer>();
         for (int i = 0; i < 5; ++i) messages.ShowMessageBar(w.line);
         messages.ShowMessagePopup(w.line);
     }},
    {"dialog",
     [](const Words& w) {
         guider().GuideCircle(backdrop("star"), {.pointer = GuidePointer::Arrow, .offset = {0, -36}});
         // The dialog view is called directly, because GuideDialog() takes an id and no text of
         // one's own.
         guider().GetOrCreateDialogGuide().Show(w.paragraph, {0, -60}, true, nothing);
     }},
    {"guidetip",
     [](const Words& w) {
         guider().GuideWithTip(backdrop("build"),
                               {.text = w.line, .above = 2, .showPlayerIcon = true},
                               {.pointer = GuidePointer::Hand}, {}, GuideHole::Rect);
     }},
};

// Runs once for each pair of a screen size and an index into languages.
class LookTest : public UiTest, public testing::WithParamInterface<std::tuple<std::pair<int, int>, int>> {
protected:
    // Done here and not at the end of the test, so that the usual size comes back even when an
    // ASSERT leaves the body early.
    ~LookTest() override { Screen::resize(640, 1136); }

    // Throws away what the last view left behind and sets up a new UI with something to point at.
    // The new root has to stand before the backdrop, which goes onto its scene layer.
    static void startAnew() {
        UIGuider::Release();
        UIManager::DestroySelf();
        Resources::load<Template>("common/UIRoot")->instantiate();
        Template::parse("Backdrop", R"(
            <Node anchor="stretch">
              <Use template="Page"/>
              <Image name="star" sprite="common_star" anchor="top-right" at="-90 -70" size="72 72"/>
              <Use template="OrangeButton" name="build" anchor="bottom" at="0 170" label.key="islandshop_buy"/>
            </Node>)")
            ->instantiate(&ui().Layer(UILayer::Scene));
    }

    // Holds one text to three rules: its letters lie on the screen, stay within the height of
    // their own box, and are not too small. A failed ASSERT leaves only this function, so the
    // remaining texts are still checked.
    static void expectReadable(const Text& text, const std::string& view) {
        Rect room = text.object().rect();
        // Half the UI in world units, as the origin is in the middle and 100 units of layout make
        // one: 640 by 1136 gives 3.2 by 5.68.
        Vec2 screen = ui().object().size() / 200.0f;
        auto corners = text.vertices();
        for (Vec3 corner : corners) {
            Vec3 at = text.object().toWorld(corner);
            ASSERT_TRUE(std::abs(at.x) <= screen.x && std::abs(at.y) <= screen.y)
                << view << ": " << text.text.get();
            // Only the height is held against the box; sideways the edge of the screen is the
            // limit.
            ASSERT_TRUE(corner.y <= room.max.y && corner.y >= room.min.y) << view << ": " << text.text.get();
        }
        constexpr float smallestCapital = 14;
        // The difference is the height of the first letter, in the text's own units and before any
        // scaling of its object. It needs at least one letter, which is why the caller passes over
        // empty texts.
        EXPECT_GE(corners[0].y - corners[3].y, smallestCapital) << view << ": " << text.text.get();
    }
};

TEST_P(LookTest, EveryTextIsOnTheScreenAndLargeEnough) {
    auto [size, language] = GetParam();
    const Words& words = languages[language];
    Screen::resize(size.first, size.second);
    // The language is set first, then the list read for the former one is dropped, and only then
    // are the texts reset. All of this comes before the views are built, as they take their labels
    // from these texts.
    LocaleManager::Instance().SetLanguage(words.language);
    TableManager::resetLocaleList();
    LocaleManager::Instance().ResetTexts();

    for (auto& [name, show] : views) {
        startAnew();
        show(words);
        // Gives the views time to open, yet a text tip, which lasts less than 2 seconds, is still
        // there to be measured.
        play(0.9);
        for (Text* text : ui().object().allInChildren<Text>(false))
            if (!text->text->empty()) expectReadable(*text, name);
        // A picture's name joins screen width, language and view, as in 640-de-notice.png.
        if (const char* folder = std::getenv("SCREENSHOTS"))
            Files::write(fmt::format("{}/{}-{}-{}.png", folder, size.first,
                                     LocaleManager::Instance().CurrentLanguageName(), name),
                         readScreen()->encodePng());
    }
}

// Three sizes with three languages make nine runs. Range leaves out its upper end, so the indices
// are 0, 1 and 2.
INSTANTIATE_TEST_SUITE_P(Screens, LookTest,
                         testing::Combine(testing::Values(std::pair(640, 1136), std::pair(1125, 2436),
                                                          std::pair(1536, 2048)),
                                          testing::Range(0, 3)));

}  // namespace
