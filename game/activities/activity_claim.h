#pragma once

#include <cstdint>
#include <string>

#include "engine/motion/flow.h"
#include "game/activities/activity_manager.h"

// What the claims of all events have in common. A claim runs for the `ActivityManager`, not for its popup, so that
// what the server has paid arrives whatever becomes of that.
namespace ActivityClaim {

// The event's new record, for which the server is asked when the reply has none, and those of other events.
void takeRecords(int activityId, const Shared<ActivityData>& own, const ActivityManager::Records& others);

void correctTotals(std::int64_t coins, std::int32_t spins);  // by those of a refusal, where it has them

Later<bool> tell(std::string text);  // a notice, until it is gone

// Enters the voyage that one of the items grants, and waits for the player's return.
Flow<> playVoyage();

}  // namespace ActivityClaim
