/*
 * Gathers release functions from static objects in other source files and runs them step by step
 * at a restart.
 */
#include "game/core/release_order.h"

#include <array>
#include <vector>

namespace {
using Releases = std::array<std::vector<void (*)()>, static_cast<int>(ReleaseStep::Count)>;
// Built at the first registration: static objects elsewhere may register before the statics of
// this source file are set up.
Releases& releases() {
    static Releases all{};
    return all;
}
bool releasing = false;
}  // namespace

ReleasedAtRestart::ReleasedAtRestart(ReleaseStep step, void (*release)()) {
    releases()[static_cast<int>(step)].push_back(release);
}

void ReleasedAtRestart::releaseAll() {
    releasing = true;
    for (auto& step : releases())
        for (auto release : step) release();
    releasing = false;
}

bool ReleasedAtRestart::isReleasing() { return releasing; }
