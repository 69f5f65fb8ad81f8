/*
 * Hooks a running test up to what DETOUR asks for. With a colon, the first message of the named
 * type without an error code is made wild and raises a flag; when the app has next stepped, a Soak
 * takes over the game and the process ends. Without a colon, the messages are only printed.
 */
#include "tools/soaker/detour.h"

#include <unistd.h>

#include <atomic>
#include <cstdlib>

#include "engine/app.h"
#include "tools/soaker/soak.h"
#include "tools/soaker/wild.h"

namespace {

void sayAtOnce(const std::string& line) {
    fmt::print("{}\n", line);
    std::fflush(stdout);  // a crash may follow
}

void scout(GameServer& server, const std::string& test) {
    const std::string program = std::filesystem::read_symlink("/proc/self/exe");
    server.alterAll([=, heard = std::set<std::string>()](Json& message) mutable {
        const std::string type = as<Str>(member(message, "type"));
        // The error check comes before the insert, so a refused message doesn't use up its type.
        if (as<int32_t>(member(message, "errorCode")) == 0 && heard.insert(type).second)
            sayAtOnce(fmt::format("Heard: {} {} {}", type, program, test));
    });
}

// The test never gets its turn again: it would trip over what it doesn't expect.
[[noreturn]] void playOn(RunningGame& game, std::uint64_t seed) {
    Soak soak(game,
              {.seed = seed, .seconds = 40, .mischief = {.wild = true}, .screenshot = "build/soak.png"});
    Options::set("verbose", true);
    const bool sound = soak.takeOver();
    sayAtOnce(sound ? "The detour: nothing found." : "The detour: with findings.");
    // _exit runs no destructors, so the data has to go before it.
    Files::remove(App::options().data);
    _exit(sound ? 0 : 1);
}

}  // namespace

void takeDetourIfWanted(RunningGame& game, const std::string& test) {
    const char* wish = std::getenv("DETOUR");
    if (!wish) return;
    const std::string_view words = wish;
    const std::size_t colon = words.find(':');
    if (colon == words.npos) return scout(game.server, test);

    // Static, because both listeners outlive this call and share it.
    static std::atomic<bool> isDue = false;
    const std::uint64_t seed = std::strtoull(wish + colon + 1, nullptr, 10);
    game.server.alterAll([type = words.substr(0, colon), dice = Dice(seed)](Json& message) mutable {
        if (isDue || as<Str>(member(message, "type")) != type ||
            as<int32_t>(member(message, "errorCode")) != 0)
            return;
        sayAtOnce("Made wild: " + makeWild(message, dice));
        isDue = true;
    });
    App::onStepped.listen(nobody, [&game, seed, hasBegun = false]() mutable {
        // hasBegun is set before playOn starts, because the Soak steps the app itself and may come
        // back here.
        if (isDue && !std::exchange(hasBegun, true)) playOn(game, seed);
    });
}
