/*
 * Measures what open events cost in a logged-in game: the time of a frame with their entrance
 * icons on screen, and the time and memory of logging in again after a lost connection. The
 * fixture puts the list of events on the server before the login and then steps the game until it
 * has settled. The frame benchmark adds its further events on the client alone.
 */
#include <benchmark/benchmark.h>

#include "benchmarks/running.h"
#include "game/activities/activity_manager.h"
#include "game/activities/entrances/activity_entrance_base.h"
#include "game/core/event_manager.h"
#include "game/data/records/activity_data.h"
#include "game/ui/ui_manager.h"
#include "tests/memory.h"
#include "tests/other_threads.h"
#include "tests/running_game.h"

namespace {

constexpr const char* smallEvents =
    "cards_boom,bet_blast,island_master,card_set_boost,lucky_bubble,island_mania,coin_boom,island_rush";

struct GameWithEvents : Running, RunningGame {
    explicit GameWithEvents(const char* events) : RunningGame(3) {
        server.with([&](Realm& realm) { realm.settings["events"] = events; });
        if (logsIn()) settle(100);
    }
    // Game time moves 0.02 s a step, so the 100 steps after a login are 2 seconds.
    static void settle(int steps) {
        while (steps-- > 0) waitForOtherThreads(), App::step(0.02);
    }
};

// Twelve icons may make a frame half as dear again.
void frameWithEntrances(benchmark::State& state) {
    const GameWithEvents game(state.range() > 0 ? "island_rush" : "none");
    ActivityManager& events = ActivityManager::Instance();
    // Starts at 1 because the login has already brought one event: for 12 this adds 11, with ids 1
    // to 11. For 0 nothing is added.
    for (int id = 1; id < state.range(); ++id) {
        // The end time is built from a 64-bit one, since shifting an int by 42 would be undefined.
        const Json entry{{"activityId", id},
                         {"activityType", 22},
                         {"activityName", "island_rush"},
                         {"endTime", std::int64_t{1} << 42},
                         {"activityStatus", 1}};
        events.updateOneActivity(ActivityData::Parse(entry));
        events.updateActivityConfig({{"entry", entry}});
    }
    // Sent once, after all the events are in, and before the timing starts.
    EventManager::Instance().TriggerEvent(EventKeys::CreateNewActivity);
    for (auto _ : state) App::step(1.0 / 60);
    state.counters["icons"] =
        UIManager::Instance().object().allInChildren<ActivityEntranceBase>(false).size();
}
BENCHMARK(frameWithEntrances)->Arg(0)->Arg(12)->Unit(benchmark::kMicrosecond);

// The heap must stay flat.
void reloginWithEvents(benchmark::State& state) {
    GameWithEvents game(smallEvents);
    const auto relogin = [&] {
        // Watches an activity of the old login without keeping it alive. Once the reference turns
        // empty, the old activities have been let go and the new login is under way. The map must
        // hold at least one activity.
        const Ref<ActivityBase> old = ActivityManager::Instance().getActivityMap().begin()->second.get();
        game.server.dropConnections();
        while (old) game.settle(1);
        game.settle(20);
        // The server runs in this process, so the requests it remembers would count as growth of
        // the heap.
        game.server.forgetRequests();
    };
    // Ten rounds first, so that what is allocated once and kept is already in the figure taken
    // next.
    for (int round = 0; round < 10; ++round) relogin();
    const auto before = static_cast<double>(allocatedBytes());
    for (auto _ : state) relogin();
    state.counters["heapGrowth"] = static_cast<double>(allocatedBytes()) - before;
}
BENCHMARK(reloginWithEvents)->Iterations(100)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
