#include "game/flow/check_manager.h"

#include "game/core/release_order.h"

static const ReleasedAtRestart checksAtRestart{ReleaseStep::Checks, CheckManager::Release};

void CheckManager::showReturnMainScenePop(SceneType prevSceneType) { returnChecks(prevSceneType); }
