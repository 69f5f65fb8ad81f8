#pragma once

#include <vector>

#include "game/core/singleton.h"

// The store. It knows where in the game the player stands, which every purchase reports.
class StoreManager : public Singleton<StoreManager> {
public:
    enum class LogicScene { spin, build, merge, shop, voyage, card, wheel, pet, quest, westrush };

    void pushLogicScene(LogicScene scene) { orderSceneStack.push_back(scene); }
    void popLogicScene();
    LogicScene getLogicScene() const { return orderSceneStack.back(); }

private:
    std::vector<LogicScene> orderSceneStack{LogicScene::spin};
};
