#pragma once

#include "server/realm.h"

constexpr int damaged = 10;  // added to a building's level

// A hit takes a building its look, and a damaged one a level.
constexpr int afterHit(int building) { return building > damaged ? building - 1 : building + damaged; }
constexpr bool canBeHit(int building) { return building % damaged > 0 && building != damaged + 1; }

// Another player's island, as the client gets it to attack, raid or visit.
Json targetInfo(const Player& player, std::int64_t raidCoins = 0);

// Whom the player's next raid will hit; chosen anew after each raid.
Json nextRaidTarget(Player& player, Realm& realm);

// Who has attacked or raided the player, until they take revenge.
struct Enemies {
    static constexpr auto name = "enemies";
    List<Str> ids;
    void keys(Keys& key) { key("ids", ids); }
};
