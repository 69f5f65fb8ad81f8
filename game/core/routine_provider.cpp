/*
 * Starts flows under a name, by which they are later replaced, stopped or forgotten.
 */
#include "game/core/routine_provider.h"

#include "game/core/release_order.h"

static const ReleasedAtRestart routinesAtRestart{ReleaseStep::Routines, RoutineProvider::DestroySelf};

Routine RoutineProvider::StartRoutine(std::string_view routineName, Flow<> routine) {
    StopRoutine(routineName);
    RoutineProvider& provider = Instance();
    const Routine started = run(provider, std::move(routine));
    // A flow that is already over when run returns is left out, as its entry would only go stale.
    if (started.isRunning()) provider._routines[std::string(routineName)] = started;
    return started;
}

void RoutineProvider::StopRoutine(std::string_view routineName) {
    auto& routines = Instance()._routines;
    const auto known = routines.find(routineName);
    if (known == routines.end()) return;
    // Taken off the map before it is stopped, so that whatever its end sets off finds the name
    // free.
    Routine running = known->second;
    routines.erase(known);
    running.stop();
}

void RoutineProvider::OnRoutineFinish(std::string_view routineName) {
    auto& routines = Instance()._routines;
    if (const auto known = routines.find(routineName); known != routines.end()) routines.erase(known);
}
