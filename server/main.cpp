/*
 * Starts the game and content servers in one process and tells their ports on standard output. The
 * command line is loaded first, then, when attached, the settings from the first line of input.
 * After that the process either sleeps until a signal or follows its input; when the input ends,
 * `main` returns and both servers are destroyed.
 */
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <exception>
#include <iostream>

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "game/core/constants.h"
#include "server/link/content_server.h"
#include "server/link/game_server.h"

static const char* const help =
    "morwick-server [options]: the local game and content server. It first writes its ports as one line of "
    "JSON.\n"
    "  --port N         of the game; 0 is any free one, and without it those of the settings count\n"
    "  --contentPort N  of the content; 3020 without it\n"
    "  --assets DIR\n"
    "  --data DIR\n"
    "  --island N       where a new player begins\n"
    "  --seed N         fixes the dice\n"
    "  --testers        answers the testers' commands\n";

// With --attached it belongs to the game that holds the other end of its input, and ends with it. The first line
// there is the game's settings; each further one moves the clock by so many milliseconds, and is answered.
int main(int argc, char** argv) try {
    Options::load(argc, argv);
    if (Options::flag("help")) return std::fputs(help, stdout), 0;
    const bool attached = Options::flag("attached");
    if (std::string settings; attached && std::getline(std::cin, settings))
        Options::set("", parseJson(settings));
    auto number = [](const char* name, int otherwise = 0) {
        // The fallback is for a missing option only: a given 0 stays 0, as `--port 0` needs.
        return Options::get(name).is_null() ? otherwise : static_cast<int>(Options::number(name));
    };
    const std::filesystem::path assets = Options::text("assets");
    // Beside the assets: `build/assets` gives `build/content`.
    const std::filesystem::path content = assets.parent_path() / "content";

    GameServer::Options options;
    options.ports = as<List<int32_t>>(Options::get("server.ports"));
    if (!Options::get("port").is_null()) options.ports = {number("port")};
    options.content = content;
    options.tables = content / "Config";
    options.players = std::filesystem::path(Options::text("data")) / "server" / "players.db";
    options.settings = Options::get("");
    options.sys = {{"heartbeat", 10}};  // seconds
    // If the option is missing, `number` gives 0, which becomes 1.
    options.startIsland = std::max(1, number("island"));
    GameServer game(options);
    const std::string contentPath = fmt::format("/mor_wick_res/android/v{}/", Constants::AppVersion);
    ContentServer files(content, number("contentPort", 3020), contentPath);
    std::printf("{\"port\":%d,\"contentPort\":%d,\"contentPath\":\"%s\"}\n", game.port(), files.port(),
                contentPath.c_str());
    // Into a pipe the line would stay in the buffer, and the game that reads it would wait.
    std::fflush(stdout);

    if (!attached) pause();
    // Ends at the end of input or at what is no number. The empty line, flushed by `endl`, tells
    // the game that the clock has moved.
    for (std::int64_t ms; std::cin >> ms; std::cout << std::endl) Clock::shiftUtc(ms);
} catch (const std::exception& failure) {
    logError("[GameServer] {}", failure.what());
    return 1;
}
