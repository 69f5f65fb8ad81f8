/*
 * Ties the one record of each push to its key through always().
 */
#include "game/net/messages/pushes.h"

void S2CPushGameMessage::keys(Keys& key) { key.always()("gameMessage", gameMessage); }

void S2CPushIslandMessage::keys(Keys& key) { key.always()("islandMessage", islandMessage); }
