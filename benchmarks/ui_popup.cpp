#include <benchmark/benchmark.h>

#include "engine/app.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_path_helper.h"

namespace {

struct BenchmarkPopup : UIPopupBase {};

// From the call to the first frame, and away again. Memory must stay flat over ten thousand rounds.
void openAndClosePopup(benchmark::State& state) {
}

}  // namespace
