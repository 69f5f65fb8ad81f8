#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/motion/flow.h"
#include "game/core/singleton.h"

// Runs flows by name for code that is no object itself, such as downloads. They end with it at a restart.
class RoutineProvider : public SingletonPersistent<RoutineProvider> {
public:
    static Routine StartRoutine(std::string_view routineName,
                                Flow<> routine);  // in place of one of that name
    static void StopRoutine(std::string_view routineName);
    static void OnRoutineFinish(std::string_view routineName);  // forgets the name of one that has ended

private:
    std::map<std::string, Routine, std::less<>> _routines;
};
