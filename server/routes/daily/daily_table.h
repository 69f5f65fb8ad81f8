#pragma once

#include <string_view>

#include "server/realm.h"
#include "server/routes/store/products.h"

// A section of assets/tables/daily_rewards.json.
inline const Json& dailyTable(const Realm& realm, std::string_view section) {
    return member(realm.table("daily_rewards"), section);
}

// A list of items of that table, whose coins count in first buildings of the player's island.
inline Items dailyPrizes(const Json& items, const Player& player, const Realm& realm) {
    return Products::atIslandPrices(as<Items>(items), realm.unitPrice(player));
}
