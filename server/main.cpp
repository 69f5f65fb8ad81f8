#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <exception>

#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "game/core/constants.h"
#include "server/content_server.h"
#include "server/game_server.h"

// The local game and content server:
//
//   morwick-server [--port N] [--contentPort N] [--assets DIR] [--data DIR] [--island N] [--attached]
//
// Port 0 is any free one; without the flags it takes the ports of the settings, and 3020 for the content.
// It first writes its two ports as one line of JSON. Attached, it ends with whoever holds the other end of
// its input.
int main(int argc, char** argv) try {
    Options::load(argc, argv);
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
    options.players = std::filesystem::path(Options::text("data")) / "server" / "players.json";
    options.startIsland = std::max(1, number("island"));
    GameServer game(options);
    ContentServer files(content, number("contentPort", 3020),
                        fmt::format("/mor_wick_res/android/v{}/", Constants::AppVersion));
    std::printf("{\"port\":%d,\"contentPort\":%d}\n", game.port(), files.port());
    std::fflush(stdout);

    char byte;
    if (Options::flag("attached"))
        while (read(STDIN_FILENO, &byte, 1) > 0) continue;
    else pause();
} catch (const std::exception& failure) {
    logError("[GameServer] {}", failure.what());
    return 1;
}
