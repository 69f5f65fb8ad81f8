#include "game/core/release_order.h"

#include <array>

namespace {
using Releases = std::array<void (*)(), static_cast<int>(ReleaseStep::Count)>;
Releases& releases() {
    static Releases all{};
    return all;
}
bool releasing = false;
}  // namespace

ReleasedAtRestart::ReleasedAtRestart(ReleaseStep step, void (*release)()) {
    releases()[static_cast<int>(step)] = release;
}

void ReleasedAtRestart::releaseAll() {
    releasing = true;
    for (auto release : releases())
        if (release) release();
    releasing = false;
}

bool ReleasedAtRestart::isReleasing() { return releasing; }
