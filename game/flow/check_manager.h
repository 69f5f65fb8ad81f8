#pragma once

#include <memory>

#include "engine/base/signal.h"
#include "game/app/scenes/scene_base.h"
#include "game/core/singleton.h"

struct Reward;

// Shows the popups that are due at certain moments of the game.
class CheckManager : public Singleton<CheckManager> {
public:
    Signal<SceneType> returnChecks;  // what features look at when the player is back from that scene
    void showReturnMainScenePop(SceneType prevSceneType);

    void setNewIslandReward(std::shared_ptr<Reward> reward) { newIslandReward = std::move(reward); }

private:
    std::shared_ptr<Reward> newIslandReward;  // for the next check
};
