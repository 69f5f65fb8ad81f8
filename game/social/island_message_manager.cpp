#include "game/social/island_message_manager.h"

#include "game/core/not_built.h"

void IslandMessageManager::TestPushMessage(std::shared_ptr<IslandMessage>) { notBuilt(Feature::Social); }
