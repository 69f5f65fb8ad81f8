#pragma once

#include <cstdint>

class Realm;
struct Player;

// Counts a video of that slot of assets/tables/ad_slots.json, for any route that pays for one. False, and
// nothing is counted, when the player has had the day's limit.
bool countAdView(Player& player, Realm& realm, std::int32_t slotId);

// The slots that routes pay for themselves.
namespace AdSlotId {
enum : std::int32_t { MergeSpeedUp = 3, DailyWheel, PetFood, Revival, Repair, RaidCoins, CardChest, GemShop };
}
