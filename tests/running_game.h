#pragma once

#include <optional>

#include "engine/app.h"
#include "engine/assets/scenes.h"
#include "engine/base/clock.h"
#include "engine/base/settings.h"
#include "engine/platform/drive.h"
#include "game/app/app_loader.h"
#include "game/app/drive_state.h"
#include "game/app/game_manager.h"
#include "game/app/screen_album.h"
#include "game/flow/check_manager.h"
#include "server/link/content_server.h"
#include "server/link/game_server.h"
#include "server/realm.h"
#include "tests/other_threads.h"

// Who starts on a late island has seen what it announces, unless the setting "introductions" is on.
inline const ForNewPlayer pastTheIntroductions{[](Player& player, Realm& realm) {
    if (player.island->id >= 4 && realm.setting("introductions") != "on")
        player.finishedGuides = {"guide_PetUnlockPop", "guide_CardForChestUnlock"};
}};

// The whole game against its two servers, played by the commands of engine/platform/drive.h. The app must have been
// started.
class RunningGame {
public:
    explicit RunningGame(int startIsland = 2, const Files::Path& content = packedContent())
        : server(
              {.content = content, .startIsland = startIsland, .settings = serverSettings(), .byHand = true}),
          files(content, 0, "/mor_wick_res/android/v77/") {
        Options::set("server.host", "127.0.0.1");
        Options::set("server.port", server.port());
        Options::set("content.url", files.url());
        album.lookByItselfIfWanted();
    }
    ~RunningGame() { GameManager::Instance().ReleaseAll(); }

    // Without events, unless a test asks for some: the calendar depends on the day.
    static Json serverSettings() {
        Json settings = Options::get("");
        if (Options::get("events").is_null()) settings["events"] = "none";
        if (Options::get("rivals").is_null()) settings["rivals"] = false;  // nobody takes what a test counts
        if (Options::text("offers").empty())
            settings["offers"] = "none";  // their popups would cover every test
        if (Options::text("raidChests").empty()) settings["raidChests"] = "none";  // they come by chance
        if (Options::text("dailyBonus").empty()) settings["dailyBonus"] = "off";
        return settings;
    }

    // Before the game is made: with all that is left out above, unless the options say otherwise.
    static void beAsShipped() {
        const Json shipped{{"events", ""},       {"rivals", true},     {"offers", "all"},
                           {"raidChests", "on"}, {"dailyBonus", "on"}, {"introductions", "on"}};
        for (const auto& [option, value] : shipped.items())
            if (Options::get(option).is_null()) Options::set(option, value);
    }

    static Files::Path packedContent() {
        return Files::Path(Options::text("assets")).parent_path() / "content";
    }

    // Plays until it holds, for half a minute of the game's time at most. The servers answer at once.
    static bool until(const std::function<bool()>& condition) {
        for (int step = 0; step < 30 / Clock::fixedStep; ++step) {
            waitForOtherThreads();
            App::step(Clock::fixedStep);
            if (condition()) return true;
        }
        return false;
    }
    static void frames(int count) {
        until([&] { return --count <= 0; });
    }

    [[nodiscard]] static bool sees(std::string_view name) {
        return until([&] { return Object::findShown(name); });
    }

    static bool command(const std::string& line, double frameSeconds = 1.0 / 60) {
        std::optional<Json> answer;
        run(nobody, [](std::string line, std::optional<Json>& answer) -> Flow<> {
            answer = co_await Drive::execute(line);
        }(line, answer));
        while (!answer) App::step(frameSeconds);
        return !answer->contains("error");
    }

    static Json state() {
        Json state;
        describeGame(state);
        return state;
    }

    // From the login scene's first frame on. No server is asked before the player's tap.
    [[nodiscard]] static bool tapsGuest() {
        return command("until btnGuestLogin 600") && command("tap btnGuestLogin");
    }
    // Until the game is the player's, or shows its first popup: after a login it still has questions to the server.
    [[nodiscard]] static bool reachesGame() {
        return until([] {
            if (Scenes::active() != "GameScene" || state()["mode"] != "Player") return false;
            return !CheckManager::Instance().isCheckingAfterLogin() || !state()["popups"].empty();
        });
    }
    [[nodiscard]] static bool logsIn() {
        AppLoader::Load();
        return tapsGuest() && reachesGame();
    }

    GameServer server;
    ContentServer files;
    ScreenAlbum album;
};
