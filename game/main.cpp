/*
 * Starts the game, runs it and stops it again. The options are loaded first, since the log level,
 * the data folder, the seed and the window are all read from them. The data folder is then created
 * and locked, so that one process at a time works in it, and only after that do the local server
 * and the app start. A folder that can't be used, a lock held elsewhere or a failed start ends the
 * process with 1.
 */
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>

#include "engine/app.h"
#include "engine/assets/assets.h"
#include "engine/base/log.h"
#include "engine/base/memory.h"
#include "engine/base/random.h"
#include "engine/base/settings.h"
#include "engine/platform/drive.h"
#include "engine/platform/window.h"
#include "game/app/app_loader.h"
#include "game/app/drive_state.h"
#include "game/core/constants.h"
#include "services/local_server.h"

namespace {

const char* const help =
    "morwick [options]\n"
    "  --server HOST:PORT  --content URL  without them, a server of its own runs on this machine\n"
    "  --island N           where a new player of that server begins\n"
    "  --events A,B:20:80   in place of the calendar: A for a day, B from 20 to 80 s after the start; or "
    "none\n"
    "  --seed N             fixes the dice of game and server\n"
    "  --link ADDRESS       opens the game by an invite or fan-page link\n"
    "  --testers            with the testers' panel\n"
    "  --data DIR\n"
    "  --size WIDTHxHEIGHT  of the window, in pixels\n"
    "  --chip true|false    whether the graphics chip draws it\n"
    "  --headless           without a window\n"
    "  --drive              reads commands: see engine/platform/drive.h\n"
    "  --verbose            logs more than errors\n"
    "  --speed N            runs the clock N times as fast\n";

AppOptions readOptions() {
    AppOptions options{.title = std::string(Constants::displayName),
                       .headless = Options::flag("headless"),
                       .assets = Options::text("assets"),
                       .data = Options::text("data")};
    std::string size = Options::text("size");
    int width, height;
    // Both numbers must be there: "1280x720" sets width and height, while "1280" or an empty text
    // matches fewer than two and leaves the defaults of AppOptions.
    if (std::sscanf(size.c_str(), "%dx%d", &width, &height) == 2)
        options.width = width, options.height = height;
    // Cut down to a whole number, so 2.9 becomes 2; 1 or less leaves the default.
    if (Options::number("speed") > 1) options.speed = int(Options::number("speed"));
    return options;
}

// Until it ends, however it does.
bool isAloneWith(const Files::Path& data) {
    // The descriptor stays open, because closing it would give up the lock. Only a lock held
    // elsewhere counts as not alone; any other failure of flock lets the game start.
    const int held = open(data.c_str(), O_RDONLY | O_CLOEXEC);
    return flock(held, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

}  // namespace

int main(int argc, char** argv) {
    Options::load(argc, argv);
    if (Options::flag("help")) return std::fputs(help, stdout), 0;

    if (!Options::flag("verbose")) setLogLevel(LogLevel::Error);
    const Files::Path data = Options::text("data");
    if (!Files::createFolders(data) || access(data.c_str(), W_OK) != 0)
        return logError("The game can't keep its data in {}", data.string()), 1;
    if (!isAloneWith(data)) return logError("The game runs already, with the data in {}", data.string()), 1;
    // The test is for null, so 0 is a seed too.
    if (!Options::get("seed").is_null()) Random::seed(Options::number("seed"));
    // Lives until main returns, thus beyond App::stop, and the clock listener below refers to it.
    const LocalServer localServer;
    const MemoryAhead memoryAhead;
    if (!App::start(readOptions())) return 1;
    if (const auto icon = Resources::load<Texture>("AppIcon.png")) Window::setIcon(*icon);
    AppLoader::Load();
    Drive::onState.listen(nobody, describeGame);
    Drive::onClockMoved.listen(nobody, [&](double seconds) { localServer.shiftClock(seconds); });
    if (Options::flag("drive")) Drive::start();
    App::run();
    App::stop();
}
