#pragma once

#include "server/realm.h"

// The bag has one entry for each guid and none with the count 0: the game compares it with its board at every start.
// Ready pieces are a stack whose guid is their id; a piece that waits for its upgrade has a guid of its own.
void addReadyPieces(Player& player, int32_t equipId, int32_t count);
int32_t readyPieces(const Player& player, int32_t equipId);

const Json& equipRow(const Realm& realm, int32_t equipId);  // null for an unknown id

// The chest that the build just made drops, credited; none for most builds.
Shared<Item> chestOfBuild(Player& player, Realm& realm);
