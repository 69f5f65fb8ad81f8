#pragma once

#include <cstdint>
#include <string>

#include "engine/motion/flow.h"
#include "game/activities/activity_manager.h"

struct Claim;

// What the claims of all events have in common. Their popups derive from `ClaimPopup`.
namespace ActivityClaim {

// The event's new record, for which the server is asked when the reply has none, and those of other events.
void takeRecords(int activityId, const Shared<ActivityData>& own, const ActivityManager::Records& others);

void correctTotals(std::int64_t coins, std::int32_t spins);  // by those of a refusal, where it has them

// Claims an event's next full section, with its boom's items, and takes the records and totals of any answer.
Flow<Claim> claimSection(int activityId);

// Enters the voyage that one of the items grants, and waits for the player's return. False: there is none.
Flow<bool> playVoyage();

}  // namespace ActivityClaim
