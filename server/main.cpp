#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <exception>

#include "engine/log.h"
#include "engine/settings.h"
#include "game/core/constants.h"
#include "server/content_server.h"
#include "server/game_server.h"

// The local game and content server:
//
//   morwick-server [--port N] [--contentPort N] [--content DIR] [--data DIR] [--island N] [--attached]
//
// It first writes its two ports as one line of JSON. Attached, it ends with whoever holds the other end of
// its input.
int main(int argc, char** argv) try {
    Options::load(argc, argv);
    auto port = [](const char* name) { return static_cast<int>(Options::number(name)); };
    const std::filesystem::path assets = Options::text("assets");
    const std::filesystem::path content = assets.parent_path() / "content";

    GameServer::Options options;
    options.ports = {port("port")};
    options.tables = content / "Config";
    options.players = std::filesystem::path(Options::text("data")) / "server" / "players.json";
    if (int island = port("island")) options.startIsland = island;
    GameServer game(options);
    ContentServer files(content, port("contentPort"),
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
