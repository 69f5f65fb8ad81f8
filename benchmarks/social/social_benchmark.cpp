/*
 * Measures what a long list of friends costs, on the screen and on the server. OpenFriends runs
 * the whole game and opens the screen again and again once the list has arrived. SpinAmongFriends
 * needs neither app nor connection: it builds a Realm and hands its requests straight to the
 * routes.
 */
#include <benchmark/benchmark.h>

#include "benchmarks/running.h"
#include "game/data/profile_manager.h"
#include "game/social/friends/friend_controller.h"
#include "game/ui/ui_manager.h"
#include "server/route.h"
#include "server/routes/social/friends.h"
#include "tests/running_game.h"

namespace {

struct Popular : Running, RunningGame {};

// From the call until its rows stand, with so many friends.
void OpenFriends(benchmark::State& state) {
    Popular game;
    if (!game.logsIn()) return state.SkipWithError("no login");
    game.server.with([&](Realm& realm) {
        List<Str>& ids = realm.find(KProfileManager::Instance().UserId())->state<Friends>().native;
        ids.clear();
        // The ids start again after bot60, so 180 friends are three entries for each of 60
        // players.
        for (int i = 0; i < state.range(0); ++i) ids.push_back(fmt::format("bot{}", i % 60 + 1));
    });
    game.command("wait 2");
    FacebookManager& facebook = FacebookManager::Instance();
    facebook.needUpdateFriend();
    UIManager::Instance().Open<FriendController>();
    // The first opening and the wait for the list stay outside the timed loop, which then works
    // with friends already loaded.
    if (!game.until([&] { return std::ssize(facebook.getFriends()) == state.range(0); }))
        return state.SkipWithError("no friends");

    for (auto _ : state) {
        UIManager::Instance().Open<FriendController>()->DestroySelf();
        App::step(0);
    }
}
BENCHMARK(OpenFriends)->Arg(10)->Arg(180)->Unit(benchmark::kMillisecond);

// The server's answer to a spin, for a player with so many friends whose gifts wait.
void SpinAmongFriends(benchmark::State& state) {
    Realm realm("", "assets/tables");
    realm.startIsland = 3;
    realm.settings = {{"events", "none"}, {"rivals", false}};
    Player& player = realm.login({{"udid", "phone"}});
    // The request refers to the same player and realm each time, so what one answer changes is
    // there for the next.
    const auto ask = [&](std::string_view route, const Json& body) {
        Request request{player, body, realm};
        return Route::answer(route, request);
    };
    List<Str>& ids = player.state<Friends>().native = List<Str>();
    for (int i = 1; i <= state.range(0); ++i) ids.push_back(fmt::format("bot{}", i));
    // Asked once, before the timing starts, so that its work isn't counted with the first spin.
    ask("logic.socialHandler.getGifts", Json::object());

    int seq = 0;
    for (auto _ : state) {
        // Refilled each time, so that the player can't run out however many iterations are made.
        player.spins = 50;
        // Each spin carries a new number, starting with 1.
        benchmark::DoNotOptimize(ask("logic.slotsHandler.spin", {{"bet", 1}, {"seq", ++seq}}));
    }
}
BENCHMARK(SpinAmongFriends)->Arg(2)->Arg(60)->Unit(benchmark::kMicrosecond);

}  // namespace
