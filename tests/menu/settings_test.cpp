/*
 * Follows the menu from its button to the settings, and the settings to what they lead to:
 * switches, links, language, reward codes and the deletion of the account. The menu announces its
 * steps as events, which a small listener collects so that their order can be checked. The later
 * tests lose or delay answers, or act twice, and then look at both the game and the server.
 * Changing the language and deleting the account both end in a restart, after which the player
 * comes back as a guest.
 */
#include "engine/platform/clipboard.h"
#include "game/content/audio_manager.h"
#include "game/core/event_params.h"
#include "game/net/net_error_code.h"
#include "game/ui/locale/locale_manager.h"
#include "tests/menu/menu_test.h"

namespace {

// Listens from its construction on. A test that wants a fresh list makes a new watcher.
struct MenuWatcher : Entity {
    MenuWatcher() { EventManager::Instance().AddListener(EventKeys::OnOpenMenu, {this, &MenuWatcher::hear}); }
    void hear(const OpenMenuEventParam& menu) { statuses.push_back(menu.OpenStatus); }
    std::vector<int> statuses;
};

}  // namespace

TEST_F(MenuTest, ADestinationOpensOnceTheMenuIsGone) {
    MenuWatcher watcher;
    tap("menuBtnObj");
    EXPECT_FALSE(Object::findShown("cardBtnObj")) << "cards come with island 3";
    EXPECT_TRUE(Object::findShown("giftsRedPoint")) << "the first gifts of the day";
    // The bare command plays no time afterwards, so the next two lines see the game while the menu
    // is still leaving: touches are locked and the settings are not there yet.
    ASSERT_TRUE(command("tap btnSettings"));
    EXPECT_EQ(state()["touchLock"], true);
    EXPECT_FALSE(Object::findShown("SettingPopup"));
    play(1);
    EXPECT_THAT(watcher.statuses, ElementsAre(1, 2, 3));
    EXPECT_EQ(popups().size(), 1u);
    EXPECT_TRUE(Object::findShown("soundSwitch"));
    EXPECT_EQ(state()["touchLock"], false);
}

// Back key, a tap beside the menu, its own Close, and a closing from outside 0.1 seconds after it
// was opened. The last may not skip a status or leave the touch lock behind.
TEST_F(MenuTest, HoweverItClosesTheGameComesBack) {
    const std::function<void()> ways[] = {
        [] { tap("menuBtnObj"), command("key back"); },
        [] { tap("menuBtnObj"), command("tap 40 600"); },
        [] { ui().Open<MenuController>()->Close(); },
        [] { ui().Open<MenuController>(), play(0.1), ui().CloseUI<MenuController>(); },
    };
    for (const auto& close : ways) {
        MenuWatcher watcher;
        close();
        play(1);
        EXPECT_THAT(watcher.statuses, ElementsAre(1, 2, 3));
        EXPECT_THAT(popups(), IsEmpty());
        EXPECT_EQ(state()["touchLock"], false);
        EXPECT_TRUE(Object::findShown("menuBtnObj"));
    }
}

TEST_F(MenuTest, SettingsSwitchCopyAndOpenPages) {
    openSettings();
    EXPECT_EQ(textOf("versionLabel"), "v1.0.0_77");
    EXPECT_FALSE(Object::findShown("accountNode"));
    // The order matters: firstButton answers what follows btnLike, before btnPrivacy is tapped. Of
    // the two sound settings just the music may change.
    for (const char* button : {"musicSwitch", "btnId", "btnLike", "firstButton", "btnPrivacy"}) tap(button);
    EXPECT_FALSE(AudioManager::Instance().getMusicSwitch());
    EXPECT_TRUE(AudioManager::Instance().getSoundSwitch());
    EXPECT_EQ(Clipboard::get(), "p1");
    EXPECT_TRUE(opened(Options::text("links.fbHomePageUrl")));
    EXPECT_TRUE(opened(Options::text("links.privacyUrl")));
}

TEST_F(MenuTest, AnotherLanguageRestartsTheGameWithTheSamePlayer) {
    openSettings();
    tap("btnLanguage");
    play(0.6);
    // Choosing the language in use closes the choice and leaves the settings open, with no
    // restart.
    tap("englishBtn");
    EXPECT_EQ(popups().size(), 1u);
    tap("btnLanguage");
    tap("germanBtn");
    ASSERT_TRUE(comesBackAsGuest());
    EXPECT_EQ(LocaleManager::L("menu_settings"), "Einstellungen");
    EXPECT_EQ(profile()._id, "p1");
}

TEST_F(MenuTest, ARewardCodePaysOnce) {
    const int32_t spins = profile().spins;
    openSettings();
    write("inputField", "   ");
    tap("claimBtn");
    write("inputField", "  WELCOME ");
    // The delay keeps the first request under way while the second call comes. One request with
    // the trimmed code shows that neither the second call nor the blank code was sent.
    server.misbehave({GameServer::Fault::Delay, 0.3}, "getFanpageReward");
    Object& claim = *Object::findShown("claimBtn");
    callAction(claim, "OnClaim");
    callAction(claim, "OnClaim");
    ASSERT_TRUE(shows("btnCollect"));
    EXPECT_THAT(server.requests("getFanpageReward"), ElementsAre(Json{{"code", "WELCOME"}}));

    // The claim is lost. Two taps make one request, and once the notice is confirmed the button
    // must work again. The 25 spins are then paid a single time.
    server.misbehave({GameServer::Fault::Drop}, "claimRewards");
    tap("btnCollect");
    tap("btnCollect");
    ASSERT_TRUE(until([&] { return server.requests("claimRewards").size() == 1; }));
    play(10);
    ASSERT_TRUE(confirmsNotice());
    play(1);
    tap("btnCollect");
    ASSERT_TRUE(losesSightOf("btnCollect"));
    play(3);
    EXPECT_EQ(profile().spins, spins + 25);
    expectSameAsServer();

    openSettings();
    // Used up, unknown, and far too long. The last is also full of braces, with a quote and an
    // emoji, to upset whatever reads it as JSON.
    const std::pair<std::string, int> refused[] = {
        {"WELCOME", 502}, {"AHOY", 501}, {std::string(10'000, '{') + "\"🦜", 500}};
    for (const auto& [code, error] : refused) {
        write("inputField", code);
        tap("claimBtn");
        ASSERT_TRUE(seesNotice());
        EXPECT_EQ(notice(), NetErrorCode::getDescription(error));
        ASSERT_TRUE(confirmsNotice());
        play(1);
    }
}

// The word in small letters is refused without a request, while blanks around the right one do no
// harm.
TEST_F(MenuTest, TypingTheWordDeletesTheAccountThoughTheAnswerIsLost) {
    Options::set("phone.system", "ios");
    LocalStorage::SetString("AppleToken", "apple-secret", false);
    openSettings();
    tap("accountNode");
    play(0.6);
    tap("btnDeleteAccount");
    write("codeInput", "delete");
    tap("btnDelete");
    EXPECT_TRUE(Object::findShown("tipLabel"));
    EXPECT_THAT(server.requests("deleteAccount"), IsEmpty());

    // The server deletes the account although the game doesn't hear of it. The game has to forget
    // the login all the same, so the guest who comes back is p2 and p1 is gone.
    server.misbehave({GameServer::Fault::Drop}, "deleteAccount");
    write("codeInput", " DELETE ");
    tap("btnDelete");
    ASSERT_TRUE(confirmsNotice() && confirmsNotice() && comesBackAsGuest());
    EXPECT_EQ(server.requests("deleteAccount").at(0)["appleToken"], "apple-secret");
    // The token has to go out with the request but may not appear in the log, and nothing of it
    // stays on the phone.
    EXPECT_THAT(log, Not(Contains(HasSubstr("apple-secret"))));
    EXPECT_FALSE(LocalStorage::HasKey("AppleToken", false));
    EXPECT_EQ(profile()._id, "p2");
    server.with([](Realm& realm) { EXPECT_FALSE(realm.find("p1")); });
}
