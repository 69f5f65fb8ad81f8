// Plays the whole game by chance and says what goes wrong: see tools/soak.

#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <random>

#include "engine/base/crash.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "tests/same_day.h"
#include "tools/soaker/soak.h"

namespace {

const char* const help =
    "soak [options]       stops at the first crash, dead end, wrong count or blemish, and then exits with 1\n"
    "  --seconds N          of game time; 1200\n"
    "  --days N             plays so long on each of so many days in a row\n"
    "  --seed N             plays the same again; without it any\n"
    "  --faults             the servers delay, drop, refuse, spoil and close\n"
    "  --wild               its messages have keys missing, lists empty and numbers wild\n"
    "  --go-on              tells each finding once and plays on, after a dead end with a restart\n"
    "  --size WIDTHxHEIGHT  --language de|fr|es|it|pl|pt|id|zh\n"
    "  --screenshot FILE    of a finding; build/soak.png\n"
    "  --verbose            every command, and the game's log\n"
    "  --island N ...       and the other options of the game and its server\n"
    "soak --campaign      months of play on many seeds, and each event alone: see tools/soaker/campaign\n"
    "soak --detours       every message wild, at the place to which a test leads: see tools/soaker/detours\n"
    "With SCREENSHOTS=FOLDER in the environment it writes a picture of each screen that it sees.\n";

const Soak* running = nullptr;

// Taking the pointer out of running first means that a crash inside report, should it lead back
// here, skips the report and still gets to the exit.
void reportCrash(const char* what) {
    Crash::describe(STDERR_FILENO);
    if (const Soak* soak = std::exchange(running, nullptr)) soak->report(what);
    Files::remove(App::options().data);
    _exit(1);
}

// An option counts as given when it isn't null, so this has to run after Options::load.
void setUnlessGiven(std::string_view option, Json value) {
    if (Options::get(option).is_null()) Options::set(option, std::move(value));
}

AppOptions emptyPhone() {
    AppOptions options{.headless = true, .assets = Options::text("assets"), .data = Options::text("data")};
    // What sscanf can't read keeps its default: 800x600 sets both sides, 800x only the width.
    std::sscanf(Options::text("size").c_str(), "%dx%d", &options.width, &options.height);
    return options;
}

}  // namespace

int main(int argc, char** argv) {
    // The process id keeps runs at the same time out of each other's data.
    const std::string data =
        std::filesystem::temp_directory_path() / fmt::format("morwick-soak-{}", getpid());
    std::vector<const char*> flags(argv, argv + argc);
    // The flags hold a pointer into data, which must therefore live as long as they are read.
    flags.insert(flags.end(), {"--data", data.c_str()});
    Options::load(int(flags.size()), flags.data());
    if (Options::flag("help")) return std::fputs(help, stdout), 0;
    // Drawn from 0 to 99,999 and printed below, so that a run can be repeated with --seed.
    setUnlessGiven("seed", std::random_device()() % 100'000);
    setUnlessGiven("seconds", 1200);
    setUnlessGiven("days", 1);
    setUnlessGiven("island", 1);
    setUnlessGiven("language", "en");
    setUnlessGiven("screenshot", "build/soak.png");
    RunningGame::beAsShipped();

    // The 1 overwrites an LC_ALL that the caller has set.
    setenv("LC_ALL", Options::text("language").c_str(), 1);
    setLogLevel(Options::flag("verbose") ? LogLevel::Info : LogLevel::None);
    // This is the game's own chance. The Soak gets the same number below, but draws from dice of
    // its own.
    Random::seed(Options::number("seed"));
    fmt::print(stderr, "Plays with seed {}.\n", Options::number("seed"));  // a crash may not get to it
    // 2 tells a failed start from a finding, which gives 1.
    if (!App::start(emptyPhone())) return 2;
    App::step(0);  // from here on only frames move the wall clock
    SameDay{};

    // Declared outside the block, because the verdict is needed after the game and the Soak are
    // gone, and both must go before App::stop.
    bool sound;
    {
        RunningGame game(int(Options::number("island")));
        // The server is passed the same seconds as the app, frame by frame, so their times advance
        // together.
        const auto step = [&](double seconds) {
            App::step(seconds);
            game.server.pass(seconds);
        };
        Soak soak(game, {.seed = std::uint64_t(Options::number("seed")),
                         .seconds = double(Options::number("seconds")),
                         .days = int(Options::number("days")),
                         .mischief = {Options::flag("faults"), Options::flag("wild")},
                         .goOn = Options::flag("go-on"),
                         .screenshot = Options::text("screenshot"),
                         .step = step});
        // Set before the crash listener can read it, and cleared again before the Soak is
        // destroyed, or a late crash would report through a dangling pointer.
        running = &soak;
        Crash::listen(reportCrash);
        sound = soak.play();
        running = nullptr;
    }
    App::stop();
    Files::remove(data);
    return sound ? 0 : 1;
}
