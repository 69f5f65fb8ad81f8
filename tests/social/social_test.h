/*
 * Test fixture that logs a player in, lets the game settle and clears greeting popups before each
 * test, then gives tests short verbs for tapping, reading lists and restarting. Time moves only as
 * a helper steps the game, so actions end in rest() and the next check sees a settled screen. The
 * client's profile and the server's player are two separate copies; helpers that change one must
 * change the other, or expectSameAsServer() fails.
 */
#pragma once

#include "game/core/device_helper.h"
#include "game/data/local_storage.h"
#include "game/hud/widgets/avatar_name_controller.h"
#include "game/social/facebook_manager.h"
#include "game/ui/simple_loop_scroll_view.h"
#include "server/routes/social/friends.h"
#include "services/alert.h"
#include "tests/watching_test.h"

// A player with five friends and two requests, at rest before the slot.
class SocialTest : public WatchingTest {
protected:
    using Fault = GameServer::Fault;

    // The Facebook answer is set before the login, so its dialog waits for Alert::press() in
    // bindsFacebook().
    void SetUp() override {
        Options::set("facebook.answer", "ask");
        ASSERT_TRUE(logsIn());
        rest(2);
        closePopups();
    }

    void TearDown() override { LocalStorage::DeleteAll(); }

    static UIManager& ui() { return UIManager::Instance(); }
    // Runs until the real-time clock reaches the end, however many 0.05 s steps that takes, and
    // lets other threads catch up after each step.
    static void rest(double seconds = 1) {
        for (const double end = Clock::realTime() + seconds; Clock::realTime() < end; waitForOtherThreads())
            App::step(0.05);
    }
    // A failed ASSERT leaves only this helper, and the calling test runs on.
    static void tap(const std::string& name) {
        ASSERT_TRUE(command("tap " + name)) << name;
        rest();
    }
    static void openFromMenu(const std::string& button) {
        tap("menuBtnObj");
        tap(button);
        rest();
    }
    // Those of other features, which greet the player.
    static void closePopups() {
        // Closing one popup may let the next appear, so it goes round again after a rest; 20
        // rounds keep a popup that reopens from hanging the test.
        for (int left = 20; left > 0 && ui().PopupCount() > 0; --left, rest())
            for (UIPopupBase* popup : ui().object().allInChildren<UIPopupBase>(false)) popup->Close();
    }
    static void expectFreeToPlay() {
        EXPECT_EQ(state()["spinner"], false);
        EXPECT_EQ(state()["touchLock"], false);
        EXPECT_EQ(Clock::scale(), 1);
    }

    // The rows that a list shows, from the top, and a tap on one.
    static std::vector<Object*> rowsOf(std::string_view list) {
        std::vector<Object*> rows;
        for (auto* item : Object::findShown(list)->allInChildren<SimpleLoopScrollItem>(false))
            rows.push_back(&item->object());
        // The order of the children isn't taken for the order on screen, so rows are sorted by
        // their Index.
        std::ranges::sort(rows, {}, [](Object* row) { return row->get<SimpleLoopScrollItem>()->Index; });
        return rows;
    }
    static Texts namesIn(std::string_view list) {
        Texts names;
        for (Object* row : rowsOf(list)) {
            const auto* view = row->inChildren<AvatarNameController>(false);
            // A row without a name view gives "", which keeps positions equal to those in
            // rowsOf().
            names.push_back(view ? view->nameText->text.get() : "");
        }
        return names;
    }
    // Commands find objects by name and rows may share one, so the row is renamed for the length
    // of the tap. EXPECT is used so that the name is put back even when the tap fails; an index
    // beyond the list throws.
    static void tapInRow(std::string_view list, std::size_t index, const std::string& button = "") {
        Object& row = *rowsOf(list).at(index);
        const std::string name(row.name());
        row.setName("chosenRow");
        EXPECT_TRUE(command("tap chosenRow" + (button.empty() ? "" : "/" + button))) << button;
        row.setName(name);
        rest();
    }

    void expectSameAsServer() {
        onServer([](Player& own, Realm&) {
            EXPECT_EQ(profile().coins, own.coins);
            EXPECT_EQ(profile().spins, own.spins);
            EXPECT_EQ(profile().shields, own.shields);
            EXPECT_EQ(profile().stars, own.stars);
        });
    }
    void setSpins(int spins) {
        onServer([=](Player& own, Realm&) { own.spins = spins; });
        player().RefreshSpins(spins, true);
    }
    // Logins are counted before the restart, so an earlier login can't pass for the new one. The
    // && chain stops at the first step that fails.
    [[nodiscard]] bool restartsAs(const std::function<void()>& restart, bool guest) {
        const std::size_t before = logins().size();
        restart();
        return (!guest || tapsGuest()) && hearsLogins(before + 1) && reachesGame() && (rest(2), true);
    }
    [[nodiscard]] bool restarts() {
        return restartsAs([] { DeviceHelper::Instance().RestartApplication(); }, true);
    }
    [[nodiscard]] bool bindsFacebook() {
        Options::set("facebook.graphUrl", files.url() + "/mor_wick_res/android/v77/Facebook/");
        const auto bind = [] {
            FacebookManager::Instance().bindFb();
            Alert::press("Continue");
        };
        return restartsAs(bind, false) && (closePopups(), true);
    }
};
