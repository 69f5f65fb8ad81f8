/*
 * Two server pushes, each with one shared record; they derive from Reply and so list their keys as
 * the answers to requests do.
 */
#pragma once

#include "game/data/records/island_message.h"
#include "game/data/records/player.h"
#include "game/net/messages/message.h"

// News that the server sends unasked.
struct S2CPushGameMessage : Reply<S2CPushGameMessage> {
    Shared<GameMessage> gameMessage;

    void keys(Keys& key) override;
};

struct S2CPushIslandMessage : Reply<S2CPushIslandMessage> {
    Shared<IslandMessage> islandMessage;

    void keys(Keys& key) override;
};
