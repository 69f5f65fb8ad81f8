#pragma once

#include <memory>

#include "game/core/singleton.h"

struct IslandMessage;

// What other players have done to the player's island.
class IslandMessageManager : public Singleton<IslandMessageManager> {
public:
    void TestPushMessage(std::shared_ptr<IslandMessage> msg);  // as if the server had pushed it
};
