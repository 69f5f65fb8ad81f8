#pragma once

#include <array>
#include <cstdint>

#include "engine/base/json.h"
#include "game/data/records/item_type.h"

class Realm;
struct Player;
struct Request;

// What the routes of the game tell the player's open events, of which they name none. Amounts are for one unit
// of the bet.

struct SpinOutcome {
    std::int64_t bet;
    std::array<int, 3> symbols;
    ItemType won;
    std::int64_t count;
};
struct AttackOutcome {
    std::int64_t bet;
    bool hit;  // else it was blocked
    std::int64_t coins;
};
struct RaidOutcome {
    std::int64_t bet;
    bool perfect;  // all its holes held coins
    std::int64_t coins;
};
struct BuildOutcome {
    std::int32_t buildingType;
    bool repair;
    std::int64_t cost;
    bool newIsland;  // the player is on it already
};

// After a success is booked, and before the reply names the player's totals: the events may add to both.
void eventsAtSpin(Request& request, const SpinOutcome& spin, Json& reply);
void eventsAtAttack(Request& request, const AttackOutcome& attack, Json& reply);
void eventsAtRaid(Request& request, RaidOutcome raid, Json& reply);
void eventsAtBuild(Request& request, const BuildOutcome& build, Json& reply);

std::int64_t priceWithEvents(Request& request, std::int32_t buildingType, std::int64_t price);
bool hasEventReels(Request& request);  // an event collects a symbol of its own
bool isEventOpen(Player& player, Realm& realm, std::int32_t activityType);  // and joined

// Adds to "activityData" the records that the client doesn't have yet: for any route that may move an event on.
void tellChangedEvents(Request& request, Json& reply);
