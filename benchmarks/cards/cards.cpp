/*
 * Times three pieces of work on cards: opening the album, scrolling the wild card list, and
 * picking spare cards for a trade. The first two need a logged-in game, and they lengthen the
 * shared table of card packs before the UI is opened, so that the UI is built from the longer
 * table. The third needs no game at all, since its helper works on a plain vector.
 */
#include <benchmark/benchmark.h>

#include "benchmarks/running.h"
#include "game/cards/card_pack_popup_controller.h"
#include "game/cards/trade/card_data_helper.h"
#include "game/cards/wild/wild_card_controller.h"
#include "game/data/table_manager.h"
#include "game/ui/ui_manager.h"
#include "tests/running_game.h"

namespace {

struct GameWithCards : Running, RunningGame {
    GameWithCards() : RunningGame(10) {}

    // The ten sets, over and over.
    static void repeatSets(std::size_t count) {
        // The table is handed out as const, so the cast changes the one that the UI reads. With 13
        // rows the next is a copy of row 3, which keeps the order of the first ten. The first ten
        // rows must exist.
        auto& sets = const_cast<Rows<TableCardPack>&>(TableManager::GetCardPacks());
        while (sets.size() < count) sets.push_back(sets[sets.size() % 10]);
    }
};

void openAlbum(benchmark::State& state) {
    GameWithCards game;
    if (!game.logsIn()) return state.SkipWithError("The game doesn't start.");
    game.repeatSets(state.range());
    for (auto _ : state) UIManager::Instance().Open<CardPackPopupController>()->object().destroyNow();
}
BENCHMARK(openAlbum)->Arg(10)->Arg(300)->Iterations(50)->Unit(benchmark::kMillisecond);

void flingWildCardList(benchmark::State& state) {
    GameWithCards game;
    if (!game.logsIn()) return state.SkipWithError("The game doesn't start.");
    game.repeatSets(60);
    const auto chooser = UIManager::Instance().Open<WildCardController>(std::make_shared<Item>());
    auto& list = *chooser->object().inChildren<SimpleLoopScrollView>();
    for (auto _ : state) {
        list.scrollTo(list.offset() + Vec2(0, 100));
        App::step(1.0 / 60);
    }
}
BENCHMARK(flingWildCardList)->Iterations(300)->Unit(benchmark::kMillisecond);

void selectSpareCards(benchmark::State& state) {
    std::vector<ItemCardData> spare;
    // Kinds 0 to 99 get a 1, kinds 400 to 499 a 5, and each has 3 spare. Multiplied out that is 3
    // * 100 * 15 = 4500, a little above the 4001 asked for.
    for (int kind = 0; kind < 500; ++kind) spare.push_back({kind, 1 + kind / 100, 3});
    for (auto _ : state) {
        CardDataHelper selection(spare, 4001);
        selection.autoSelect();
        benchmark::DoNotOptimize(selection.getTotalStar());
    }
}
BENCHMARK(selectSpareCards)->Unit(benchmark::kMicrosecond);

}  // namespace
