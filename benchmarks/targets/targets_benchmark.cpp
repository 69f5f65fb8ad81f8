/*
 * Sends a player to the islands of six computer players and back, by attack and raid in turn.
 * setOut prepares a victim and travels there, and plunderAndReturn plays until the player is free
 * again. hasSeenAllIslands makes every such trip once beforehand, so that first-time loading isn't
 * measured. One benchmark then times painted trips and their slowest frame, the other repeats many
 * unpainted ones to see whether memory grows.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <chrono>

#include "benchmarks/running.h"
#include "engine/drawing/camera.h"
#include "game/data/profile_manager.h"
#include "game/data/records/target_info.h"
#include "game/ui/ui_manager.h"
#include "server/routes/targets.h"
#include "tests/other_threads.h"
#include "tests/running_game.h"

namespace {

// A player who attacks and raids the computer players in turn.
struct Pirate : Running, RunningGame {
    static constexpr int victims = 6;
    double longestFrameMs = 0;  // on the way to an island

    void setOut(int turn, bool drawn = false) {
        Shared<TargetInfo> target;
        const std::string own = KProfileManager::Instance().UserId();
        server.with([&](Realm& realm) {
            realm.find(own)->attackBet = realm.find(own)->raidBet = 1;
            // Two turns in a row share a victim: 0 and 1 go to bot1, 2 and 3 to bot2, and 12 is
            // back at bot1.
            Player& victim = *realm.find(fmt::format("bot{}", turn / 2 % victims + 1));
            // Restored before every trip, so that earlier attacks don't change what there is to
            // load and hit.
            victim.island->buildings = {3, 3, 3, 3, 3};
            target = TargetInfo::Parse(targetInfo(victim));
        });
        GameManager& game = GameManager::Instance();
        game.RaidTarget = target;
        // Even turns attack, odd ones raid.
        turn % 2 ? game.SwitchToRaid() : game.SwitchToAttack(target);
        do {
            const auto start = std::chrono::steady_clock::now();
            // Unpainted trips take longer steps to arrive in fewer frames.
            App::step(drawn ? 1.0 / 60 : 0.1);
            if (drawn) benchmark::DoNotOptimize(readScreen());
            const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - start;
            longestFrameMs = std::max(longestFrameMs, took.count());
            // Comes after the frame's time has been taken, so the wait for other threads isn't
            // part of longestFrameMs, though it does count in the benchmark's own time.
            waitForOtherThreads();
        } while (!Object::findShown("TargetHead") || UIManager::Instance().interactMask->IsHeld());
    }

    static void plunderAndReturn() {
        UIManager& ui = UIManager::Instance();
        // The trip is over only when the target is gone, input is free again and no popup is left.
        // Until then each round taps whatever target or button is shown.
        while (Object::findShown("TargetHead") || ui.interactMask->IsHeld() || ui.PopupCount() > 0) {
            for (const char* name : {"attack_house", "targetButton", "btnOk"})
                if (Object::findShown(name)) command(fmt::format("tap {}", name));
            for (UIPopupBase* popup : ui.object().allInChildren<UIPopupBase>(false)) popup->Close();
            App::step(0.1);
            waitForOtherThreads();
        }
    }

    bool hasSeenAllIslands() {
        if (!logsIn()) return false;
        command("wait 2");
        // Twelve turns: an attack and a raid for each of the six victims.
        for (int turn = 0; turn < 2 * victims; ++turn) {
            setOut(turn);
            plunderAndReturn();
        }
        return true;
    }
};

void reachAnotherIsland(benchmark::State& state) {
    Pirate pirate;
    if (!pirate.hasSeenAllIslands()) return state.SkipWithError("The game doesn't start.");
    // Forgets the slow first visits, whose frames were measured as well.
    pirate.longestFrameMs = 0;
    int turn = 0;
    for (auto _ : state) {
        pirate.setOut(turn++, true);
        pirate.plunderAndReturn();
    }
    state.counters["longestFrameMs"] = pirate.longestFrameMs;
}
BENCHMARK(reachAnotherIsland)->Iterations(4)->Unit(benchmark::kMillisecond);

// Textures and open bundles lie on the heap too.
void attackAndRaid(benchmark::State& state) {
    Pirate pirate;
    if (!pirate.hasSeenAllIslands()) return state.SkipWithError("The game doesn't start.");
    // uordblks counts what is in use in the ordinary heap, hblkhd the large blocks that malloc
    // maps separately. Large textures would be missed without the second.
    const auto bytesInUse = [] { return static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd); };
    const double before = bytesInUse();
    int turn = 0;
    for (auto _ : state) {
        pirate.setOut(turn++);
        pirate.plunderAndReturn();
    }
    state.counters["bytesGrown"] = bytesInUse() - before;
}
// 204 turns are 17 full rounds of twelve, so the run ends at the same point of the cycle at which
// the first reading was taken.
BENCHMARK(attackAndRaid)->Iterations(204)->Unit(benchmark::kMillisecond);

}  // namespace
