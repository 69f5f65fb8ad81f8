/*
 * Times one frame of the quest's slot screen while its reels turn. The server is given the event
 * before login, and the scene is entered and run for 150 frames before the reels start, so that
 * getting there stays out of the figure. Each iteration then steps the game and paints the stage
 * in software.
 */
#include <benchmark/benchmark.h>

#include "benchmarks/running.h"
#include "engine/drawing/painter.h"
#include "engine/drawing/stage.h"
#include "game/activities/activity_manager.h"
#include "game/activities/questslot/quest_spin_layer.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"
#include "game/slot/reels/spinning_reels.h"
#include "game/ui/guide/guide_util.h"
#include "tests/running_game.h"

namespace {

// At most 1.2 times `frameWithRunningReels` of the main slot, and no symbol is made.
void frameWithRunningQuestReels(benchmark::State& state) {
    const Running app;
    RunningGame game(3);
    game.server.with([](Realm& realm) { realm.settings["events"] = "skerrin_quest"; });
    const auto quest = [] {
        return ActivityManager::Instance().getActivityByType(ActivityType::ZezizoQuest);
    };
    // The wait ends only with a non-null activity, which matters because quest() is dereferenced
    // below.
    if (!game.logsIn() || !game.until(quest)) return state.SkipWithError("no quest");

    GuideUtil::SetGuideFinished(GuideStep::ZezizoMission);
    quest()->getActivityData()->freeItemsClaimed = 1;
    GameManager::Instance().SwitchToZezizo();
    game.frames(150);
    Object& reels = Object::findFirst<ZezizoSpinLayer>()->object();
    // Taken before Start, so the counter at the end shows how many children the reels have gained.
    const std::size_t symbols = reels.children().size();
    Picture screen(640, 1136, Color());
    reels.get<SpinningReels>()->Start();
    for (auto _ : state) {
        App::step(1.0 / 60);
        Stage::onScreen().draw(screen, true);
    }
    state.counters["objects made"] = static_cast<double>(reels.children().size() - symbols);
}
BENCHMARK(frameWithRunningQuestReels)->Unit(benchmark::kMillisecond);

}  // namespace
