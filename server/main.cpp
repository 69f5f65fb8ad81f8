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

// The local game and content server:
//
//   morwick-server [--port N] [--contentPort N] [--assets DIR] [--data DIR] [--island N] [--seed N] [--testers]
//
// Port 0 is any free one; without the flags it takes the ports of the settings, and 3020 for the content. It first
// writes its two ports as one line of JSON.
//
// With --attached it belongs to the game that holds the other end of its input, and ends with it. The first line
// there is the game's settings; each further one moves the clock by so many milliseconds, and is answered.
int main(int argc, char** argv) try {
    Options::load(argc, argv);
    const bool attached = Options::flag("attached");
    if (std::string settings; attached && std::getline(std::cin, settings))
        Options::set("", parseJson(settings));
    auto number = [](const char* name, int otherwise = 0) {
        return Options::get(name).is_null() ? otherwise : static_cast<int>(Options::number(name));
    };
    const std::filesystem::path assets = Options::text("assets");
    const std::filesystem::path content = assets.parent_path() / "content";

    GameServer::Options options;
    options.ports = as<List<int32_t>>(Options::get("server.ports"));
    if (!Options::get("port").is_null()) options.ports = {number("port")};
    options.content = content;
    options.tables = content / "Config";
    options.players = std::filesystem::path(Options::text("data")) / "server" / "players.db";
    options.settings = Options::get("");
    options.startIsland = std::max(1, number("island"));
    GameServer game(options);
    const std::string contentPath = fmt::format("/mor_wick_res/android/v{}/", Constants::AppVersion);
    ContentServer files(content, number("contentPort", 3020), contentPath);
    std::printf("{\"port\":%d,\"contentPort\":%d,\"contentPath\":\"%s\"}\n", game.port(), files.port(),
                contentPath.c_str());
    std::fflush(stdout);

    if (!attached) pause();
    for (std::int64_t ms; std::cin >> ms; std::cout << std::endl) Clock::shiftUtc(ms);
} catch (const std::exception& failure) {
    logError("[GameServer] {}", failure.what());
    return 1;
}
